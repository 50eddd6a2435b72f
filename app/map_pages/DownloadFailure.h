// DownloadFailure: tells a family what to do about a film or game that couldn't be fetched.
#pragma once

#include "app/films/DownloadsManager.h"

struct DownloadFailure {
    using Status = DownloadsManager::DownloadStatus;

    // The noun is "video" or "game". Nothing is said about what was cancelled.
    static void ShowToaster(Status status, const std::string& noun);
};
