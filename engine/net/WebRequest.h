// WebRequest: an HTTP request that runs in the background. Network and server failures never throw, and
// without a network it fails right away.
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
    ConnectionError, // no connection, or no complete reply in time
    ProtocolError,   // an HTTP error status
    DataError,       // the reply could not be decoded or written, or is too large
};

using WebFields = std::vector<std::pair<std::string, std::string>>;

struct WebRequest {
    std::string url; // plain HTTP is only for this machine
    std::string method = "GET";
    WebFields headers = {};
    std::string body = {};
    // Seconds for the whole request. Downloads to a file can take longer, as long as bytes keep arriving.
    double timeLimit = 30;
    // In bytes, once decompressed. A small reply can expand to gigabytes, and some never end.
    int64_t maxReplySize = 16 << 20;
    // Where to save the reply. A file that's already there is only replaced once the reply is complete, and
    // DiskSpace's reserve stays free.
    std::filesystem::path file = {};
    std::function<void(double)> progress = {}; // from 0 to 1, every frame
    CancellationToken token = {};              // if cancelled, Send throws Cancelled

    // Set by tests and `play`, which have their own server: returns how many replies it's holding back. Each
    // frame waits for all others, so that every run gets them in the same frame.
    static inline std::function<int()> countHeldBack = {};
};

struct WebReply {
    // The value of a header, ignoring case in its name; empty if there is none.
    std::string Header(std::string_view name) const;

    WebOutcome outcome = WebOutcome::InProgress;
    int64_t code = 0; // HTTP status, 0 without a reply
    std::string error;
    WebFields headers;
    std::string text; // empty if the reply was saved to a file
};

Task<WebReply> Send(WebRequest request);

bool IsThisMachine(const std::string& url);

// Form fields as a body. A body without a Content-Type is sent as a form.
std::string FormBody(const WebFields& fields);
