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

namespace {

struct Transfers {
    Transfers() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
    }
    ~Transfers() { curl_multi_cleanup(multi); }

    CURLM* multi;
};
int underWay = 0;
bool isOffline = false; // in this frame

class Transfer {
public:
    explicit Transfer(const WebRequest& request);
    ~Transfer();

    void End(CURLcode result);
    void End(WebOutcome outcome, const std::string& error);
    double Progress() const;
    int64_t Received() const; // bytes

    WebReply reply;

private:
    static size_t TakeHeader(const char* data, size_t one, size_t size, Transfer* transfer);
    static size_t TakeBody(const char* data, size_t one, size_t size, Transfer* transfer);
    int64_t Code() const;
    std::string Details(CURLcode result) const { return *details ? details : curl_easy_strerror(result); }

    int64_t room; // in bytes, for the rest of the reply
    std::optional<PartFile> file;
    std::string statusLine;
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    char details[CURL_ERROR_SIZE] = "";
};

Transfer::Transfer(const WebRequest& request) : room(request.largestReply) {
    if (!request.file.empty()) file.emplace(request.file);

    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, details);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &TakeHeader);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &TakeBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // cancelling mustn't wait for a DNS lookup

    if (!file) curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, ""); // all supported ones
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "https");
    // With HTTP/2, a retry would reuse the connection that got no reply.
    curl_easy_setopt(curl, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
    if (IsThisMachine(request.url)) {
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_PROXY, "");
    }
    for (auto& [name, value] : request.headers)
        headers = curl_slist_append(headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    if (request.method == "GET") {
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    } else {
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
        curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    curl_multi_add_handle(Single<Transfers>().multi, curl);
    ++underWay;
}

Transfer::~Transfer() {
    --underWay;
    curl_multi_remove_handle(Single<Transfers>().multi, curl);
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
}

size_t Transfer::TakeHeader(const char* data, size_t, size_t size, Transfer* transfer) {
    std::string line(data, size);
    line.erase(line.find_last_not_of("\r\n ") + 1);
    const size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) { // keep only the last reply's headers
        transfer->statusLine = line;
        transfer->reply.headers.clear();
    } else if (colon != std::string::npos) {
        const size_t value = std::min(line.find_first_not_of(' ', colon + 1), line.size());
        transfer->reply.headers.emplace_back(line.substr(0, colon), line.substr(value));
    }
    return size;
}

size_t Transfer::TakeBody(const char* data, size_t, size_t size, Transfer* transfer) {
    transfer->room -= int64_t(size);
    if (transfer->room < 0) return 0;
    if (!transfer->file)
        transfer->reply.text.append(data, size);
    else if (transfer->Code() < 400 && !transfer->file->Write({data, size}))
        return 0;
    return size;
}

double Transfer::Progress() const {
    if (reply.outcome == WebOutcome::Success) return 1;
    curl_off_t all = 0;
    curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &all); // -1 if the server didn't say
    return all > 0 ? double(Received()) / double(all) : 0;
}

int64_t Transfer::Code() const {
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
    reply.code = Code();
}

void Transfer::End(CURLcode result) {
    static const struct {
        CURLcode result;
        const char* text;
        WebOutcome outcome = WebOutcome::ConnectionError;
    } known[] = {
        {CURLE_COULDNT_RESOLVE_HOST, "Cannot resolve destination host"},
        {CURLE_COULDNT_CONNECT, "Cannot connect to destination host"},
        {CURLE_OPERATION_TIMEDOUT, "Request timeout"},
        {CURLE_SSL_CONNECT_ERROR, "Unable to complete SSL connection"},
        {CURLE_PEER_FAILED_VERIFICATION, "Unable to complete SSL connection"},
        {CURLE_WRITE_ERROR, "Failure to write file to disk", WebOutcome::DataError},
        {CURLE_BAD_CONTENT_ENCODING, "Unable to decode the reply", WebOutcome::DataError},
    };
    if (result == CURLE_OK) {
        End(WebOutcome::Success, "");
        if (reply.code >= 400) return End(WebOutcome::ProtocolError, statusLine);
        if (!file || file->Commit()) return;
        result = CURLE_WRITE_ERROR;
    }
    if (result == CURLE_WRITE_ERROR && room < 0) {
        End(WebOutcome::DataError, "The reply is too large");
        if (reply.code >= 400) End(WebOutcome::ProtocolError, statusLine); // with a long error page
        return;
    }
    for (auto& error : known)
        if (error.result == result) return End(error.outcome, error.text + (": " + Details(result)));
    End(WebOutcome::ConnectionError, Details(result));
}

// While the clock is stepped, each frame waits for replies: for the frame's length, or up to 5 seconds if the
// run has its own server. Otherwise, it only takes those that have arrived.
void CarryOn() {
    if (underWay == 0) return;
    isOffline = Device::I().Network() == NetworkKind::None;
    if (isOffline) return;
    using namespace std::chrono;
    CURLM* multi = Single<Transfers>().multi;
    const bool waits = Clock::IsStepped();
    const auto& heldBack = WebRequest::heldBack;
    const double longest = !waits ? 0.004 : heldBack ? 5 : Clock::SteppedFrame();
    const auto end = steady_clock::now() + duration<double>(longest);
    int running = 0, ready = 0;
    do {
        curl_multi_perform(multi, &running);
        int left = 0;
        while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            transfer->End(message->data.result);
        }
        const auto time = ceil<milliseconds>(end - steady_clock::now()).count();
        if (running == 0 || time <= 0 || (heldBack && running <= heldBack())) break;
        curl_multi_poll(multi, nullptr, 0, !waits ? 0 : heldBack ? 1 : int(time), &ready);
    } while (waits || ready > 0);
}
const StepHook carryingOn(Step::Replies, CarryOn);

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
    double end = Clock::RealTime() + request.timeLimit;
    int64_t received = 0;
    while (transfer.reply.outcome == WebOutcome::InProgress) {
        co_await NextFrame(request.token);
        if (request.progress) request.progress(transfer.Progress());
        if (transfer.reply.outcome != WebOutcome::InProgress) break;
        if (!request.file.empty() && std::exchange(received, transfer.Received()) < transfer.Received())
            end = Clock::RealTime() + request.timeLimit;
        if (isOffline)
            transfer.End(WebOutcome::ConnectionError, "No internet connection");
        else if (Clock::RealTime() >= end)
            transfer.End(CURLE_OPERATION_TIMEDOUT);
    }
    co_return std::move(transfer.reply);
}

std::string WebReply::Header(std::string_view name) const {
    for (auto& [given, value] : headers)
        if (given.size() == name.size() && strncasecmp(given.data(), name.data(), name.size()) == 0)
            return value;
    return "";
}

std::string FormBody(const WebFields& fields) {
    std::string body;
    for (auto& [name, value] : fields) {
        if (!body.empty()) body += '&';
        for (const std::string* text : {&name, &value}) {
            char* encoded = curl_easy_escape(nullptr, text->data(), int(text->size()));
            body += encoded;
            curl_free(encoded);
            if (text == &name) body += '=';
        }
    }
    return body;
}
