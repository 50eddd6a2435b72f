#include "app/map_pages/VideosTab.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadFailure.h"
#include "app/films/VideoPlayerManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/user/UserManager.h"
#include "engine/base/WhileAlive.h"
#include "engine/device/Device.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Document.h"

#include <algorithm>
#include <fmt/core.h>

COMPONENT(VideosTab)

using Status = DownloadsManager::DownloadStatus;

static constexpr int VideoManagerId = 8472;

void VideosTab::Created() {
    section = Make<SectionView>(GetObject()->Get<Document>()->Root()->Q("VideosSection"), MapTab::Videos);
    for (auto& [lesson, film] : LessonDataManager::I()->VideosCurriculum()->All<VideoDataObjectSO>())
        if (film->displayedOnVideoListing &&
            Resources::Find(film->thumbnail, ".png")) // films without a thumbnail haven't been made yet
            films.push_back({lesson, film, Make<VideoView>(section->Shelf(), film)});
    RefreshCells();

    UserManager::UserUpdated.Add(*this, [this] { RefreshCells(); });
    // Opening any tab, through a tap or a link, closes the film that's playing on this tab's shelf.
    MapTabEvents::TabPressed.Add(*this, [this](MapTab) { CloseVideoPlayer(); });
    MapTabEvents::VideoCellTapped.Add(*this, [this](int videoId) { OnVideoCellTapped(Find(videoId)); });
    MapTabEvents::LockedVideoCellTapped.Add(*this,
                                            [this](int videoId) { OnLockedVideoCellTapped(Find(videoId)); });
    VideoPlayerEvents::VideoPlayerErrorReceived.Add(*this, [this](int managerId) {
        if (managerId == VideoManagerId) OnVideoFailed();
    });
    // Once the film has shrunk back into its television, its player can go.
    VideoPlayerEvents::ClosedVideoPlayer.Add(*this, [this](int managerId) {
        if (managerId == VideoManagerId) CloseVideoPlayer();
    });
}

void VideosTab::RefreshCells() {
    for (auto& film : films) {
        LessonLock lock = LessonDataManager::I()->GetLock(film.lesson);
        if (film.isUnlockedByGrownup) lock.IsLocked = false;
        film.cell->SetLock(lock);
    }
}

VideosTab::Film& VideosTab::Find(int videoId) {
    auto found = std::ranges::find(films, videoId, [](const Film& film) { return film.data->id; });
    if (found == films.end()) throw MissingError(fmt::format("There is no film with id {}", videoId));
    return *found;
}

void VideosTab::OnVideoCellTapped(Film& film) {
    const bool isInQueue = std::ranges::find(downloadQueue, &film) != downloadQueue.end();
    if (isInQueue) return;
    if (DownloadsManager::IsAvailable(film.Name())) return OpenVideoPlayer(film);
    if (Device::I().Network() == NetworkKind::None)
        return DownloadFailure::ShowToaster(Status::ConnectionError, "video");
    downloadQueue.push_back(&film);
    film.cell->SetDownload(0);
    if (downloadQueue.size() == 1) Start(ProcessDownloadQueue());
}

void VideosTab::OnLockedVideoCellTapped(Film& film) {
    // While a film opens, a second finger can still tap the shelf.
    if (videoPlayerView && videoPlayerView->IsOpen()) return;
    auto open = WhileAlive(*this, [this, &film] {
        film.isUnlockedByGrownup = true;
        RefreshCells();
        OnVideoCellTapped(film);
    });
    const int unlockLessonIndex = LessonDataManager::I()->GetLock(film.lesson).UnlockLessonNumber - 1;
    GrownupGateSpawner::I().SpawnGrownupGateWithVideoPreview(
        open, GrownupGateAnalyticsDestination::VideoUnlock, unlockLessonIndex,
        Resources::Load<Picture>(film.data->thumbnail), film.Title());
}

// "Sound Story M". The numbers in later films' names mean nothing to families.
std::string VideosTab::Film::Title() const {
    const std::string name = EnumName(Name());
    return HelpersAndExtensions::InsertSpacesInPascalCaseString(
        name.substr(0, name.find_first_of("0123456789")));
}

// Shows how far each download is. DownloadsManager does the work, and goes on even if the map closes.
Routine VideosTab::ProcessDownloadQueue() {
    while (!downloadQueue.empty()) {
        Film& film = *downloadQueue.front();
        auto status = Status::Success;
        // DownloadVideo returns null if the film has arrived in the meantime.
        if (auto download = DownloadsManager::I()->DownloadVideo(film.Name())) {
            while (!download->IsDone()) {
                film.cell->SetDownload(float(download->currentProgress) / 100);
                co_await Seconds(0.1);
            }
            status = download->status;
        }
        downloadQueue.pop_front();
        film.cell->SetDownload(std::nullopt);
        if (status == Status::Success)
            film.cell->PlayDownloadCompleteBounce();
        else
            DownloadFailure::ShowToaster(status, "video");
    }
}

// --- Playing ---

void VideosTab::OpenVideoPlayer(const Film& film) {
    CloseVideoPlayer();
    const bool isEarned = !film.isUnlockedByGrownup;
    AnalyticsManager::I().VideoOpen({film.Name(), VideoLocation::Library, isEarned});
    LessonMapEvents::OpeningVideoWatching();
    cover = Make<MapCover>(/*isAnimated*/ false);
    videoPlayerInstance = videoPlayerPrefab->Instantiate();
    videoPlayerInstance->Get<VideoPlayerManager>()->Setup(VideoManagerId, VideoLocation::Library, isEarned);
    videoPlayerView = VideoPlayerView::Instantiate(VideoManagerId);
    videoPlayerView->SetThumbnail(Resources::Load<Picture>(film.data->thumbnail));
    const auto player = videoPlayerView->Top();
    player->AddClass("fullscreen"); // fills the screen of the television on the shelf
    film.cell->Screen()->Add(player);
    VideoPlayerEvents::VideoNameKeySet(VideoManagerId, film.Name());
    // Once the layout is done, the film grows from its television to the whole screen.
    player->Schedule(*videoPlayerView, [] { VideoPlayerEvents::OpeningVideoPlayer(VideoManagerId); });
}

void VideosTab::OnVideoFailed() {
    CloseVideoPlayer();
    DownloadFailure::ShowToaster(Status::UnknownError, "video");
}

void VideosTab::CloseVideoPlayer() {
    if (!videoPlayerInstance) return;
    videoPlayerInstance->Destroy();
    videoPlayerView->Top()->RemoveFromParent();
    videoPlayerView = nullptr;
    LessonMapEvents::ClosingVideoWatching();
    cover = nullptr;
}
