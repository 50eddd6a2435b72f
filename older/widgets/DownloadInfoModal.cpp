#include "older/widgets/DownloadInfoModal.h"

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "older/events/LessonsEvents.h"

COMPONENT(DownloadInfoModal)

void DownloadInfoModal::OnDownloadFinished(DownloadsManager::DownloadStatus status) {
    using enum DownloadsManager::DownloadStatus;
    auto alert = [this](const char* text) { alertDownloadErrorPopup->Show(GetObject(), text, 0); };
    switch (status) {
    case UnknownError:
        return alert(UnknownErrorText);
    case DiskWriteError:
        return alert(DiskFullErrorText);
    case ServerError:
        return alert(ServerErrorText);
    case ConnectionError:
    case ClientError:
        // Either the map or a lesson is open, and shows the dialog.
        LessonMapEvents::OpeningDialog(DialogDataModel::NoNetworkConnection());
        LessonsEvents::OpeningDialog(DialogDataModel::NoNetworkConnection());
        return;
    case InProgress:
    case Success:
    case Canceled:
        return;
    }
    throw std::out_of_range("There is no such download status: " + std::to_string(int(status)));
}
