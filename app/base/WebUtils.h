// WebUtils: requests whose failures are worth a report, and data that came with the app.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Json.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"

#include <optional>

struct WebUtils {
    // In seconds. That of a file begins anew with each byte that comes: a school's proxy may send none until
    // it has checked the whole file, but whoever tries again shall not wait for minutes on a dead line.
    static constexpr double kDefaultJsonTimeout = 25, kDefaultFileTimeout = 60;
    static constexpr int64_t kLargestFile = 256 << 20; // bytes; a film has a few million

    // None of the requests throws: the reply tells how it went. A negative timeout stands for the default.
    static Task<WebReply> PostJson(std::string url, std::string bodyJsonString, double timeout = -1);
    // Into a file, which only a whole download replaces; it may last as long as bytes arrive. Progress is
    // told in percent. None if it was cancelled.
    static Task<std::optional<WebReply>> DownloadFile(std::string fileUrl, std::filesystem::path filePath,
                                                      CancellationToken cancelToken = {},
                                                      std::function<void(int)> progress = {});
    // Only logs what comes.
    static Task<> GetRequest(std::string uri, double timeout = -1);

    // Reads a record from a JSON file of the app. Throws an error that says what is wrong with the file.
    template <class T> static T DeserializeFromPackagedData(const std::string& fileName) {
        return FromJson<T>(Files::Read(Resources::Folder() / fileName));
    }

    // Whether a downloaded file is as long as the server said. One that is not is deleted and reported.
    static bool IsWholeFile(const WebRequest& request, const WebReply& reply);
    // The error in words for people. A fault of the server is reported as well.
    static std::string BuildErrorString(const WebReply& reply);
    // Whether a server's error is known and harmless.
    static bool IsIgnoredError(const std::string& errorBodyText);
};
