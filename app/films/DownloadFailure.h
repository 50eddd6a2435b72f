// DownloadFailure: says why a film or game doesn't come, and what a family can do about it.
#pragma once

#include "app/films/DownloadsManager.h"

struct DownloadFailure {
    using Status = DownloadsManager::DownloadStatus;

    // On the map. The noun is "video" or "game". Nothing is said about what was cancelled.
    static void ShowToaster(Status status, const std::string& noun);
};
