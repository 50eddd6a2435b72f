// WebRequest: one HTTP request, carried out beside the frames. A failure of network or server never throws,
// and where the device has no network, it fails at once.
//
//     WebReply reply = co_await Send({.url = address, .method = "POST", .body = json});
//     if (reply.outcome == WebOutcome::Success) ...
#pragma once

#include "engine/base/Task.h"

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

enum class WebOutcome {
    InProgress,
    Success,         // any reply without an HTTP error status
    ConnectionError, // no whole reply, also for lack of time
    ProtocolError,   // an HTTP error status
    DataError,       // the reply could not be decoded or written, or is too large
};

using WebFields = std::vector<std::pair<std::string, std::string>>;

struct WebRequest {
    std::string url; // plain HTTP reaches this machine only
    std::string method = "GET";
    WebFields headers = {};
    std::string body = {};
    // Seconds for the whole request. One into a file may take longer, as long as its bytes arrive.
    double timeLimit = 30;
    // Bytes of the reply, once it is unpacked. A few packed ones can hold gigabytes, and some never end.
    int64_t largestReply = 16 << 20;
    // The reply goes into this file, which is replaced only by a whole one, and leaves the reserve of
    // DiskSpace alone.
    std::filesystem::path file = {};
    std::function<void(double)> progress = {}; // from 0 to 1, in every frame
    CancellationToken token = {};

    // A stepped run beside a server of its own is always alike: each frame waits for all replies but those
    // that the server holds back. It tells how many these are.
    static inline std::function<int()> heldBack = {};
};

struct WebReply {
    // The value of a header, whose name may be spelled in any capitals; empty without it.
    std::string Header(std::string_view name) const;

    WebOutcome outcome = WebOutcome::InProgress;
    int64_t code = 0; // HTTP status, 0 without a reply
    std::string error;
    WebFields headers;
    std::string text; // stays empty if the reply goes into a file
};

Task<WebReply> Send(WebRequest request);

bool IsThisMachine(const std::string& url);

// The fields of a form as a body, which is what a body without a Content-Type is taken for.
std::string FormBody(const WebFields& fields);
