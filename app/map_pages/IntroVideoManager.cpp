#include "app/map_pages/IntroVideoManager.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/films/DownloadsManager.h"
#include "app/films/VideoPlayerManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"

COMPONENT(IntroVideoManager)

using Player = VideoPlayerEvents;

static constexpr double DelayBeforePlaying = 0.65, MaxPreparationTime = 5; // in seconds

static KnownFamily Family() {
    const auto child = Child();
    const GrownupModel& grownup = Users().Grownup();
    return {.childsName = child->childsName,
            .childsAge = child->childsAge,
            .childsGender = child->childsGender,
            .email = grownup.emailAddr,
            .grownupName = grownup.grownupName,
            .grownupAge = grownup.grownupAge,
            .grownupRelation = grownup.grownupRelation};
}

static void Record(const char* step) {
    if (Child()) AnalyticsManager::I().RecordFtueProgress(step, Family());
}

void IntroVideoManager::ShowIntroVideo() {
    Record("video_play");
    cover = Make<MapCover>();
    GetObject()->SetActive(true);
}

void IntroVideoManager::Enabled() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    film = Make<VideoPlayerView>(mainDocument->Root()->Q("Film"));
    film->SetManagerId(ManagerId);
    film->SetHasSkipButton(true);
    film->SetFullscreenInstantly();
    film->On(Player::SkipVideo, [this] { SkipVideo(); });
    film->On(Player::VideoFinished, [] {
        Record("video_complete");
        Player::ClosingVideoPlayer(ManagerId);
    });
    film->On(Player::ClosedVideoPlayer, [this] { FinishClosingVideo(); });
    film->On(Player::VideoPlayerErrorReceived, [this] { FinishClosingVideo(); });
    LoadingScreenManager::I()->HoldOpen();
    Start(Play());
}

Routine IntroVideoManager::Play() {
    co_await NextFrame(); // the player, which is on a child object, has to start first
    if (!DownloadsManager::IsAvailable(VideoNameKey::IntroVideo)) {
        Log::Info("Intro video not downloaded, skipping intro video.");
        FinishClosingVideo();
        co_return;
    }
    GetObject()->GetBelow<VideoPlayerManager>()->Setup(ManagerId, VideoLocation::Library);
    Player::VideoNameKeySet(ManagerId, VideoNameKey::IntroVideo); // makes VideoPlayerManager load the film
    const auto player = GetObject()->GetBelow<VideoPlayer>();
    co_await Until([player] { return player->IsPrepared(); }, MaxPreparationTime);
    LoadingScreenManager::I()->ReleaseHold(); // Enabled has kept the loading screen open for the film
    co_await Until([] { return !LoadingScreenManager::I()->IsLoading(); });
    co_await Seconds(DelayBeforePlaying);
    // Opens the film. If it couldn't be loaded, VideoPlayerManager raises VideoPlayerErrorReceived, which
    // closes the page.
    Player::OpeningVideoPlayer(ManagerId);
    film->ShowControls();
}

void IntroVideoManager::SkipVideo() {
    AnalyticsManager::I().VideoSkip({VideoNameKey::IntroVideo, VideoLocation::Library});
    Player::ClosingVideoPlayer(ManagerId);
}

void IntroVideoManager::FinishClosingVideo() {
    const bool hasFinished = !GetObject()->IsActiveSelf();
    if (hasFinished) return; // a film that fails ends twice: at the error, and once its view has closed
    LoadingScreenManager::I()->ReleaseHold();
    Record("map_view");
    if (Child()) AnalyticsManager::I().RecordFtueComplete(Family());
    GetObject()->SetActive(false);
    cover = nullptr;
    LessonsMapEvents::IntroVideoComplete();
}
