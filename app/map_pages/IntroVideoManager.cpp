#include "app/map_pages/IntroVideoManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/VideoNameKey.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Button.h"

COMPONENT(IntroVideoManager)

static constexpr double DelayBeforePlaying = 0.65, FadeDuration = 0.3; // in seconds

static void Record(const char* step) {
    const GrownupModel& grownup = UserManager::Instance().Grownup();
    if (auto child = UserManager::Instance().CurrentChild())
        AnalyticsManager::I().RecordFtueProgress(step, child->childsName, child->childsAge,
                                                 child->childsGender, grownup.emailAddr, grownup.grownupName,
                                                 grownup.grownupAge, grownup.grownupRelation);
}

void IntroVideoManager::ShowIntroVideo() {
    Record("video_play");
    GetObject()->SetActive(true);
}

void IntroVideoManager::Created() {
    player = GetObject()->Get<VideoPlayer>();
    player->Prepared.Add(*this, [this] { Start(PlayOnceLoaded()); });
    player->Failed.Add(*this, [this](int, const std::string&) { FinishClosingVideo(); });
    player->Finished.Add(*this, [this] {
        Record("video_complete");
        Close();
    });
}

void IntroVideoManager::Enabled() {
    isClosing = false;
    ThemeManager::Follow(mainDocument);
    mainDocument->Root()->Q<Button>("SkipButton")->Clicked.Add(*this, [this] { SkipVideo(); });
    player->clip = Resources::Load<VideoClip>("Videos/" + EnumName(VideoNameKey::IntroVideo));
    if (!player->clip) {
        Log::Info("Intro video not downloaded, skipping intro video.");
        After(0, [this] { FinishClosingVideo(); });
        return;
    }
    LoadingScreenManager::I()->HoldOpen();
    player->Prepare();
}

Routine IntroVideoManager::PlayOnceLoaded() {
    const Vector2 size = player->Size();
    player->texture = std::make_shared<RenderTexture>(int(size.x), int(size.y));
    mainDocument->Root()->Q("Film")->Style().backgroundImage = Sprite(player->texture);
    LoadingScreenManager::I()->ReleaseHold();
    co_await Until([] { return !LoadingScreenManager::I()->IsLoading(); });
    co_await Seconds(DelayBeforePlaying);
    player->Play();
}

void IntroVideoManager::SkipVideo() {
    if (isClosing) return;
    AnalyticsManager::I().VideoSkip(VideoLocation::Library, float(player->Time() / player->Length()), true,
                                    EnumExtensions::ToSnakeCase(VideoNameKey::IntroVideo));
    Close();
}

void IntroVideoManager::Close() {
    if (std::exchange(isClosing, true)) return;
    UIElementTweenExtensions::TweenFade(mainDocument->Root(), 0, FadeDuration).OnComplete([this] {
        FinishClosingVideo();
    });
}

void IntroVideoManager::FinishClosingVideo() {
    if (!GetObject()->IsActiveSelf()) return; // a film can also fail while it fades out
    LoadingScreenManager::I()->ReleaseHold();
    Record("map_view");
    const GrownupModel& grownup = UserManager::Instance().Grownup();
    if (auto child = UserManager::Instance().CurrentChild())
        AnalyticsManager::I().RecordFtueComplete(child->childsName, child->childsAge, child->childsGender,
                                                 grownup.emailAddr, grownup.grownupName, grownup.grownupAge,
                                                 grownup.grownupRelation);
    GetObject()->SetActive(false);
    LessonsMapEvents::IntroVideoComplete();
}
