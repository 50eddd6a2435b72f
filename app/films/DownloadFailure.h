// DownloadFailure: tells a family why a film or game couldn't be downloaded, and what they can do.
#pragma once

#include "app/films/DownloadsManager.h"

struct DownloadFailure {
    using Status = DownloadsManager::DownloadStatus;

    // Shown only on the map, and not if the download was cancelled. The noun is "video" or "game".
    static void ShowToaster(Status status, const std::string& noun);
};
