// DownloadInfoModal: explains why a download failed, and what to do about it.
#pragma once

#include "app/films/DownloadsManager.h"
#include "older/widgets/UIPopups.h"

class DownloadInfoModal : public Script {
public:
    static constexpr const char* ServerErrorText = "Hmm, there seems to be a problem conencting to our "
                                                   "servers.\nPlease check the internet connection and "
                                                   "try again.";
    static constexpr const char* DiskFullErrorText =
        "There was a problem saving a file to your device.\nPlease ensure the device has free storage space.";
    static constexpr const char* UnknownErrorText = "An unknown error occurred while attempting to download "
                                                    "content.\nPlease try again and contact support "
                                                    "if the error persists.";

    void OnDownloadFinished(const DownloadsManager::Download& download) {
        OnDownloadFinished(download.status);
    }
    void OnDownloadFinished(DownloadsManager::DownloadStatus status);

    void Fields(Archive& archive) override { EACH_FIELD(archive, alertDownloadErrorPopup); }

private:
    Ref<UIAlertPopup> alertDownloadErrorPopup;
};
