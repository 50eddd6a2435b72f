#include "app/films/DownloadFailure.h"

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"

using Status = DownloadFailure::Status;

static std::string Message(Status status, const std::string& noun) {
    switch (status) {
    case Status::DiskWriteError:
        return "Your device is low on storage space. Please free up some space and try again.";
    case Status::ConnectionError:
        return "Please connect to the internet to download this " + noun + ".";
    case Status::ServerError:
        return "We're having trouble downloading this " + noun + ", please try again.";
    default:
        return "We ran into an issue downloading the " + noun + ", please try again.";
    }
}

void DownloadFailure::ShowToaster(Status status, const std::string& noun) {
    if (status != Status::Canceled)
        LessonMapEvents::ShowingToasterMessage(
            {.Message = Message(status, noun), .Variant = ToasterVariant::Error});
}
