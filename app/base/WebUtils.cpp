#include "app/base/WebUtils.h"

#include "app/base/BuildInfo.h"
#include "app/base/LogUtil.h"
#include "app/base/Masked.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

static double TimeLimit(double timeout) { return timeout < 0 ? WebUtils::kDefaultJsonTimeout : timeout; }

// BuildErrorString also reports server errors. Its text isn't needed here.
static void ReportServerError(const WebReply& reply) { WebUtils::BuildErrorString(reply); }

Task<WebReply> WebUtils::PostJson(std::string url, std::string bodyJsonString, double timeout) {
    WebReply reply = co_await Send({.url = url,
                                    .method = "POST",
                                    .headers = {{"Content-Type", "application/json"}},
                                    .body = bodyJsonString,
                                    .timeLimit = TimeLimit(timeout)});
    if (reply.code != 200) ReportServerError(reply);
    co_return reply;
}

Task<std::optional<WebReply>> WebUtils::DownloadFile(std::string fileUrl, std::filesystem::path filePath,
                                                     CancellationToken cancelToken,
                                                     std::function<void(int)> progress) {
    WebRequest request{.url = fileUrl,
                       .timeLimit = kDefaultFileTimeout,
                       .maxReplySize = kMaxFileSize,
                       .file = filePath,
                       .token = cancelToken};
    const bool hadFile = exists(filePath);
    if (progress) request.progress = [progress](double part) { progress(int(part * 100)); };
    try {
        WebReply reply = co_await Send(request);
        if (reply.outcome != WebOutcome::Success)
            ReportServerError(reply);
        else if (DeleteIfIncomplete(request, reply))
            co_return WebReply{.outcome = WebOutcome::ConnectionError}; // the rest never arrived
        co_return reply;
    } catch (const Cancelled&) {
        if (!cancelToken.IsCancelled()) throw; // the whole task was cancelled, not just the download
    }
    // A download may finish just before it's cancelled. Don't leave a file that wasn't there before.
    std::error_code ignored;
    if (!hadFile) remove(filePath, ignored);
    co_return std::nullopt; // cancelled
}

bool WebUtils::DeleteIfIncomplete(const WebRequest& request, const WebReply& reply) {
    const std::string encoding = LowerAscii(reply.Header("Content-Encoding"));
    const bool isEncoded = !encoding.empty() && encoding != "identity";
    int64_t expected = 0; // stays 0 if the header is missing
    ParseNumber(reply.Header("Content-Length"), expected);
    // If the reply was compressed, its length isn't the file's.
    const bool isLengthKnown = reply.code == 200 && !isEncoded && expected > 0;
    if (!isLengthKnown) return false;

    std::error_code error;
    const auto actual = int64_t(file_size(request.file, error));
    if (error) {
        Log::Warning("Failed to validate downloaded file size: {}", error.message());
        return false;
    }
    if (actual == expected) return false;

    Log::Warning("Download size mismatch for {}: expected {}, got {}. Deleting truncated file and signaling "
                 "failure for retry.",
                 request.file.string(), expected, actual);
    BuildInfo::ReportError(
        "Download Size Mismatch",
        fmt::format("Download reported HTTP success but file size doesn't match Content-Length.\nURL: {}\n"
                    "Expected: {} bytes\nActual: {} bytes\nDifference: {} bytes",
                    request.url, expected, actual, expected - actual));
    remove(request.file, error);
    return true;
}

Task<> WebUtils::GetRequest(std::string uri, double timeout) {
    const WebReply reply = co_await Send({.url = uri, .timeLimit = TimeLimit(timeout)});
    const std::string page = uri.substr(uri.rfind('/') + 1);
    if (reply.outcome == WebOutcome::Success)
        LogUtil::Log(page + ":\nReceived: " + Masked(reply.text), LogContext::WebRequests);
    else if (reply.outcome == WebOutcome::ProtocolError)
        LogUtil::Error(page + ": HTTP Error: " + reply.error, LogContext::WebRequests);
    else
        LogUtil::Error(page + ": Error: " + reply.error, LogContext::WebRequests);
}

// isIgnored: the error is known to be harmless.
static std::string Describe(const WebReply& reply, bool isIgnored) {
    // With 200, the connection broke off during the reply.
    static constexpr int64_t connectionErrorCodes[] = {0, 200, 408, 503, 504, 522};
    const bool isConnectionError = std::ranges::count(connectionErrorCodes, reply.code) > 0;
    std::string text;
    const auto add = [&text](const std::string& line) {
        if (!line.empty()) text += line + "\n";
    };
    if (isConnectionError) {
        if (!isIgnored) add(reply.error);
        add(Masked(reply.text));
    }
    // Codes such as 503 are in both groups, which only repeats their lines.
    if (reply.code >= 400) {
        add(reply.error);
        add(Masked(reply.text));
    }
    return text;
}

std::string WebUtils::BuildErrorString(const WebReply& reply) {
    const bool isIgnored = IsIgnoredError(reply.text);
    const std::string text = Describe(reply, isIgnored);
    if (reply.code >= 500 && !isIgnored) BuildInfo::ReportError("Server error", text);
    return text;
}

bool WebUtils::IsIgnoredError(const std::string& errorBodyText) {
    static constexpr const char* harmless[] = {"no-account", "newguidexistingemail", "email looks misspelled",
                                               "sync\":\"incomplete"};
    const std::string text = LowerAscii(errorBodyText);
    return std::ranges::any_of(harmless,
                               [&](const char* part) { return text.find(part) != std::string::npos; });
}
