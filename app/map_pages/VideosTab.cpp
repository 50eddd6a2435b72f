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
            Resources::Find(film->thumbnail, ".png")) // otherwise, it hasn't been made yet
            films.push_back({lesson, film, Make<VideoView>(section->Shelf(), film)});
    RefreshCells();

    UserManager::UserUpdated.Add(*this, [this] { RefreshCells(); });
    // The player is part of the shelf.
    MapTabEvents::TabPressed.Add(*this, [this](MapTab) { CloseVideoPlayer(); });
    MapTabEvents::VideoCellTapped.Add(*this, [this](int videoId) { OnVideoCellTapped(Find(videoId)); });
    MapTabEvents::LockedVideoCellTapped.Add(*this,
                                            [this](int videoId) { OnLockedVideoCellTapped(Find(videoId)); });
    VideoPlayerEvents::VideoPlayerErrorReceived.Add(*this, [this](int managerId) {
        if (managerId == VideoManagerId) OnVideoFailed();
    });
    VideoPlayerEvents::ClosedVideoPlayer.Add(*this, [this](int managerId) {
        if (managerId == VideoManagerId) CloseVideoPlayer();
    });
}

void VideosTab::RefreshCells() {
    for (auto& film : films) {
        LessonLock lock = LessonDataManager::I()->GetLock(film.lesson);
        if (film.hasPassedGate) lock.IsLocked = false;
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
    if (videoPlayerView && videoPlayerView->IsOpen()) return; // a second finger, while the film opens
    auto open = WhileAlive(*this, [this, &film] {
        film.hasPassedGate = true;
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

// The download continues after the map closes, since a lesson may be waiting for the same film.
Routine VideosTab::ProcessDownloadQueue() {
    while (!downloadQueue.empty()) {
        Film& film = *downloadQueue.front();
        auto status = Status::Success; // the film may already have arrived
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
    const bool isUnlocked = !film.hasPassedGate; // if not, a grown-up opened it ahead of its lesson
    AnalyticsManager::I().VideoOpen({film.Name(), VideoLocation::Library, isUnlocked});
    LessonMapEvents::OpeningVideoWatching();
    cover = Make<MapCover>(/*isAnimated*/ false);
    videoPlayerInstance = videoPlayerPrefab->Instantiate();
    videoPlayerInstance->Get<VideoPlayerManager>()->Setup(VideoManagerId, VideoLocation::Library, isUnlocked);
    videoPlayerView = VideoPlayerView::Instantiate(VideoManagerId);
    videoPlayerView->SetThumbnail(Resources::Load<Picture>(film.data->thumbnail));
    const auto player = videoPlayerView->Top();
    player->AddClass("fullscreen"); // fills the television
    film.cell->Screen()->Add(player);
    VideoPlayerEvents::VideoNameKeySet(VideoManagerId, film.Name());
    // The film grows out of its television once the layout is done.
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
