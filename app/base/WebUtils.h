// WebUtils: web requests that report their failures, and access to data packaged with the app.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Json.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"

#include <optional>

struct WebUtils {
    // In seconds. A file's timeout restarts with every byte received. School proxies may send nothing until
    // they've checked the whole file, but nobody should have to wait minutes on a dead connection.
    static constexpr double kDefaultJsonTimeout = 25, kDefaultFileTimeout = 60;
    static constexpr int64_t kMaxFileSize = 256 << 20; // in bytes; films have a few million

    // Requests never throw; the reply says whether they worked. A negative timeout means the default.
    static Task<WebReply> PostJson(std::string url, std::string bodyJsonString, double timeout = -1);
    // Downloads to a file, replacing it only once the download is complete. There's no time limit as long as
    // data keeps arriving. Progress is in percent. Returns nothing if `cancelToken` was cancelled.
    static Task<std::optional<WebReply>> DownloadFile(std::string fileUrl, std::filesystem::path filePath,
                                                      CancellationToken cancelToken = {},
                                                      std::function<void(int)> progress = {});
    // For requests whose reply doesn't matter: it's only logged.
    static Task<> GetRequest(std::string uri, double timeout = -1);

    // Reads a record from a JSON file packaged with the app. Errors explain what's wrong with the file.
    template <class T> static T DeserializeFromPackagedData(const std::string& fileName) {
        return FromJson<T>(Files::Read(Resources::Folder() / fileName));
    }

    // Deletes and reports a downloaded file that doesn't have the length given by the server. Returns whether
    // it did. If the length isn't known, the file stays.
    static bool DeleteIfIncomplete(const WebRequest& request, const WebReply& reply);
    // A readable description of the error. Server errors are also reported.
    static std::string BuildErrorString(const WebReply& reply);
    // Whether a server error is known and harmless.
    static bool IsIgnoredError(const std::string& errorBodyText);
};
