#include "engine/net/WebRequest.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"
#include "engine/net/PartFile.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <optional>

using namespace std::chrono;

namespace {

struct Transfers {
    Transfers() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
    }
    ~Transfers() { curl_multi_cleanup(multi); }

    CURLM* multi;
};
int transferCount = 0;
bool isOffline = false; // updated by ReceiveReplies; while it's true, Send ends all requests

class Transfer {
public:
    explicit Transfer(const WebRequest& request);
    ~Transfer();

    void Finish(CURLcode result); // called once curl is done with it
    void Fail(CURLcode error);
    void End(WebOutcome outcome, const std::string& error);
    bool HasEnded() const { return reply.outcome != WebOutcome::InProgress; }
    double Progress() const;
    int64_t Received() const; // bytes

    WebReply reply;

private:
    void SetReceiver();
    void SetAddress(const std::string& url);
    void SetHeaders(const WebFields& fields);
    void SetMethodAndBody(const WebRequest& request);

    // curl calls these with each header line and with each part of the body.
    static size_t ReceiveHeader(const char* data, size_t one, size_t size, Transfer* transfer);
    static size_t ReceiveBody(const char* data, size_t one, size_t size, Transfer* transfer);
    int64_t StatusCode() const;
    std::string Details(CURLcode result) const { return *details ? details : curl_easy_strerror(result); }

    int64_t allowedBytes; // how many may still arrive; negative once the reply is too large
    std::optional<PartFile> file;
    std::string statusLine;
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    char details[CURL_ERROR_SIZE] = "";
};

Transfer::Transfer(const WebRequest& request) : allowedBytes(request.maxReplySize) {
    if (!request.file.empty()) file.emplace(request.file);
    SetReceiver();
    SetAddress(request.url);
    SetHeaders(request.headers);
    SetMethodAndBody(request);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // cancelling mustn't wait for a DNS lookup
    // With HTTP/2, a retry would reuse the connection that got no reply.
    curl_easy_setopt(curl, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);

    curl_multi_add_handle(Single<Transfers>().multi, curl);
    ++transferCount;
}

void Transfer::SetReceiver() {
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this); // for EndFinishedTransfers
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, details);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &ReceiveHeader);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &ReceiveBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    // Files are requested uncompressed: a reply that's compressed as it's sent has no Content-Length, which
    // Progress needs.
    constexpr const char* AnyCompression = "";
    if (!file) curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, AnyCompression);
}

void Transfer::SetAddress(const std::string& url) {
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    const bool isThisMachine = IsThisMachine(url);
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, isThisMachine ? "http,https" : "https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    if (isThisMachine) curl_easy_setopt(curl, CURLOPT_PROXY, ""); // none, even if the system has one
}

void Transfer::SetHeaders(const WebFields& fields) {
    for (auto& [name, value] : fields) {
        // With a colon but no value, curl would leave the header out.
        const std::string line = value.empty() ? name + ";" : name + ": " + value;
        headers = curl_slist_append(headers, line.c_str());
    }
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
}

void Transfer::SetMethodAndBody(const WebRequest& request) {
    if (request.method == "GET") {
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    } else {
        // curl doesn't copy the body, but Send keeps the request until the transfer is over.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
        curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
}

Transfer::~Transfer() {
    --transferCount;
    curl_multi_remove_handle(Single<Transfers>().multi, curl);
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
}

size_t Transfer::ReceiveHeader(const char* data, size_t, size_t size, Transfer* transfer) {
    std::string line(data, size);
    line.erase(line.find_last_not_of("\r\n ") + 1);
    if (line.starts_with("HTTP/")) { // a new reply begins; after a redirect, only the last one counts
        transfer->statusLine = line;
        transfer->reply.headers.clear();
        return size;
    }
    const size_t colon = line.find(':');
    if (colon == std::string::npos) return size;
    const size_t valueBegin = std::min(line.find_first_not_of(' ', colon + 1), line.size());
    transfer->reply.headers.emplace_back(line.substr(0, colon), line.substr(valueBegin));
    return size;
}

size_t Transfer::ReceiveBody(const char* data, size_t, size_t size, Transfer* transfer) {
    constexpr size_t Abort = 0; // curl then reports CURLE_WRITE_ERROR
    transfer->allowedBytes -= int64_t(size);
    if (transfer->allowedBytes < 0) return Abort;
    if (!transfer->file) {
        transfer->reply.text.append(data, size);
        return size;
    }
    const bool isErrorPage = transfer->StatusCode() >= 400;
    if (isErrorPage) return size; // accepts it without saving it, since it isn't the wanted file
    return transfer->file->Write({data, size}) ? size : Abort;
}

double Transfer::Progress() const {
    if (reply.outcome == WebOutcome::Success) return 1;
    curl_off_t total = 0;
    curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total); // -1 if the server didn't say
    return total > 0 ? double(Received()) / double(total) : 0;
}

int64_t Transfer::StatusCode() const {
    long code = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &code);
    return code;
}

int64_t Transfer::Received() const {
    curl_off_t bytes = 0;
    curl_easy_getinfo(curl, CURLINFO_SIZE_DOWNLOAD_T, &bytes);
    return bytes;
}

void Transfer::End(WebOutcome outcome, const std::string& error) {
    reply.outcome = outcome;
    reply.error = error;
    reply.code = StatusCode();
}

struct KnownError {
    CURLcode result;
    const char* text;
    WebOutcome outcome = WebOutcome::ConnectionError;
};
constexpr KnownError knownErrors[] = {
    {CURLE_COULDNT_RESOLVE_HOST, "Cannot resolve destination host"},
    {CURLE_COULDNT_CONNECT, "Cannot connect to destination host"},
    {CURLE_OPERATION_TIMEDOUT, "Request timeout"},
    {CURLE_SSL_CONNECT_ERROR, "Unable to complete SSL connection"},
    {CURLE_PEER_FAILED_VERIFICATION, "Unable to complete SSL connection"},
    {CURLE_WRITE_ERROR, "Failure to write file to disk", WebOutcome::DataError},
    {CURLE_BAD_CONTENT_ENCODING, "Unable to decode the reply", WebOutcome::DataError},
};

void Transfer::Fail(CURLcode error) {
    for (const KnownError& known : knownErrors)
        if (known.result == error) return End(known.outcome, known.text + (": " + Details(error)));
    End(WebOutcome::ConnectionError, Details(error));
}

void Transfer::Finish(CURLcode result) {
    const bool isComplete = result == CURLE_OK;
    const bool isTooLarge = result == CURLE_WRITE_ERROR && allowedBytes < 0;
    const bool hasErrorStatus = StatusCode() >= 400;
    // The status says why, even if the server's error page is too large.
    if (hasErrorStatus && (isComplete || isTooLarge)) return End(WebOutcome::ProtocolError, statusLine);
    if (isTooLarge) return End(WebOutcome::DataError, "The reply is too large");
    if (!isComplete) return Fail(result);
    const bool isSaved = !file || file->Commit();
    if (isSaved)
        End(WebOutcome::Success, "");
    else
        Fail(CURLE_WRITE_ERROR);
}

void EndFinishedTransfers(CURLM* multi) {
    int messagesLeft = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &messagesLeft)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->Finish(message->data.result);
    }
}

bool HasOwnServer() { return WebRequest::countHeldBack != nullptr; }

// How long a frame may spend on replies.
double MaxSecondsPerFrame() {
    if (!Clock::IsStepped()) return 0.004; // the frame mustn't be late, and the next one takes the rest
    return HasOwnServer() ? 5 : Clock::SteppedFrameLength();
}

// How long to wait for data before checking all transfers again.
milliseconds PollTimeout(milliseconds remainingTime) {
    if (!Clock::IsStepped()) return 0ms; // only looks for data that's already there
    // Checks often: when the server starts holding back a reply, nothing arrives that would end the wait.
    if (HasOwnServer()) return 1ms;
    return remainingTime;
}

// In normal use, a frame takes the data that has arrived, and never waits for more. While the clock is
// stepped, it waits for replies: for the frame's length, or up to 5 seconds if the run has its own server.
void ReceiveReplies() {
    if (transferCount == 0) return;
    isOffline = Device::I().Network() == NetworkKind::None;
    if (isOffline) return;

    CURLM* multi = Single<Transfers>().multi;
    const auto end = steady_clock::now() + duration<double>(MaxSecondsPerFrame());
    while (true) {
        int unfinished = 0;
        curl_multi_perform(multi, &unfinished);
        EndFinishedTransfers(multi);

        const auto remainingTime = ceil<milliseconds>(end - steady_clock::now());
        if (unfinished == 0 || remainingTime <= 0ms) return;
        // Doesn't wait for replies that the run's own server delays on purpose.
        if (HasOwnServer() && unfinished <= WebRequest::countHeldBack()) return;

        int readyCount = 0;
        curl_multi_poll(multi, nullptr, 0, int(PollTimeout(remainingTime).count()), &readyCount);
        const bool hasNewData = readyCount > 0;
        if (!hasNewData && !Clock::IsStepped()) return; // the next frame takes what arrives later
    }
}
const StepHook receiveReplies(Step::Replies, ReceiveReplies);

} // namespace

bool IsThisMachine(const std::string& url) {
    char* host = nullptr;
    CURLU* parts = curl_url();
    curl_url_set(parts, CURLUPART_URL, url.c_str(), 0);
    curl_url_get(parts, CURLUPART_HOST, &host, 0);
    const std::string name = host ? host : "";
    curl_free(host);
    curl_url_cleanup(parts);
    return name == "127.0.0.1" || name == "localhost" || name == "[::1]";
}

Task<WebReply> Send(WebRequest request) {
    Transfer transfer(request);
    const bool isDownload = !request.file.empty();
    double deadline = Clock::RealTime() + request.timeLimit;
    int64_t received = 0;
    while (!transfer.HasEnded()) {
        co_await NextFrame(request.token);
        if (request.progress) request.progress(transfer.Progress());
        if (transfer.HasEnded()) break; // a reply that's already here counts, even if the time is up

        // A download may take longer, as long as bytes keep arriving.
        const bool hasNewBytes = transfer.Received() > received;
        received = transfer.Received();
        if (isDownload && hasNewBytes) deadline = Clock::RealTime() + request.timeLimit;

        if (isOffline)
            transfer.End(WebOutcome::ConnectionError, "No internet connection");
        else if (Clock::RealTime() >= deadline)
            transfer.Fail(CURLE_OPERATION_TIMEDOUT);
    }
    co_return std::move(transfer.reply);
}

std::string WebReply::Header(std::string_view name) const {
    for (auto& [given, value] : headers)
        if (given.size() == name.size() && strncasecmp(given.data(), name.data(), name.size()) == 0)
            return value;
    return "";
}

static std::string UrlEncoded(const std::string& text) {
    char* encoded = curl_easy_escape(nullptr, text.data(), int(text.size()));
    std::string result = encoded;
    curl_free(encoded);
    return result;
}

std::string FormBody(const WebFields& fields) {
    std::string body;
    for (auto& [name, value] : fields) {
        if (!body.empty()) body += '&';
        body += UrlEncoded(name) + "=" + UrlEncoded(value);
    }
    return body;
}
