#include "app/films/DownloadFailure.h"

#include "app/qvui/ToasterDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "engine/device/Device.h"

std::string DownloadFailure::Message(Status status, const std::string& noun) {
    if (status == Status::DiskWriteError)
        return "Your device is low on storage space. Please free up some space and try again.";
    if (Device::I().Network() == NetworkKind::None)
        return "Please connect to the internet to download this " + noun + ".";
    if (status == Status::ConnectionError || status == Status::ServerError)
        return "We're having trouble downloading this " + noun + ", please try again.";
    return "We ran into an issue downloading the " + noun + ", please try again.";
}

void DownloadFailure::ShowToaster(Status status, const std::string& noun) {
    if (status != Status::Canceled)
        LessonMapEvents::ShowingToasterMessage(
            {.Message = Message(status, noun), .Variant = ToasterVariant::Error});
}
