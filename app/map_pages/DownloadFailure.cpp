#include "app/map_pages/DownloadFailure.h"

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"

static std::string MessageFor(DownloadFailure::Status status, const std::string& noun) {
    using enum DownloadsManager::DownloadStatus;
    switch (status) {
    case ServerError:
        return "We're having trouble downloading this " + noun + ", please try again.";
    case DiskWriteError:
        return "Your device is low on storage space. Please free up some space and try again.";
    case ConnectionError:
        return "Please connect to the internet to download this " + noun + ".";
    default:
        return "We ran into an issue downloading the " + noun + ", please try again.";
    }
}

void DownloadFailure::ShowToaster(Status status, const std::string& noun) {
    if (status != Status::Canceled)
        LessonMapEvents::ShowingToasterMessage(
            {.Message = MessageFor(status, noun), .Variant = ToasterVariant::Error});
}
