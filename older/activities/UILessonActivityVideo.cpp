#include "older/activities/UILessonActivityVideo.h"

#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/DialogDataModel.h"
#include "app/user/TemporaryDataPersistence.h"
#include "older/events/LessonsEvents.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/LessonsManager.h"

COMPONENT(UILessonActivityVideo)

using Older::LessonsManager;

const Messages& UILessonActivityVideo::Handlers() const {
    static const Messages all{
        {"InterstitialShowingMsg", &UILessonActivityVideo::Pause},
        {"ConfirmPopupConfirmedMsg", &UILessonActivityVideo::LetChildContinue},
    };
    return all;
}

void UILessonActivityVideo::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, film, uiLoadingIndicator);
}

void UILessonActivityVideo::Created() {
    film->Opened.Add(*this, [this] { OnOpened(); });
    film->Closed.Add(*this, [this] { OnClosed(); });
    film->Watched.Add(*this, [this] { OnWatched(); });
    film->Skipped.Add(*this, [this] { OnSkipButtonClicked(); });
    film->Failed.Add(*this, [this] { OnFailed(); });
}

// --- On a page or over the map ---

void UILessonActivityVideo::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    const auto& info = Info<LessonActivityVideo>();
    LoadForPage(info.VideoName, true);
    film->SetSpeed(info.VideoSpeedModifier);
    film->SetCanSkip(info.VideoName == VideoNameKey::AbcSong);
}

void UILessonActivityVideo::Setup(Ref<Object> activityOwner, VideoNameKey name, bool isUnlocked) {
    UILessonActivity::Setup(activityOwner, {});
    LoadForPage(name, isUnlocked);
}

void UILessonActivityVideo::ShowVideoOnDemand(Ref<Object> owner, VideoNameKey name, bool isUnlocked) {
    onDemandOwner = owner;
    if (Load(name, isUnlocked))
        film->Open();
    else
        OnClosed(); // closes this page, which would otherwise cover the map without showing a film
}

void UILessonActivityVideo::LoadForPage(VideoNameKey name, bool isUnlocked) {
    if (!Load(name, isUnlocked))
        LogUtil::Error("No video file available for " + EnumName(name), LogContext::LessonContent);
}

bool UILessonActivityVideo::Load(VideoNameKey name, bool isUnlocked) {
    videoName = name;
    isVideoUnlocked = isUnlocked;
    if (const auto lesson = LessonsManager::I()) {
        location = lesson->IsGrownupGuideLesson() ? VideoLocation::GrownupGuide : VideoLocation::Lesson;
        lessonLocation = TemporaryData().OpenedFrom(LessonLocation::Lesson);
    }
    film->Load(name, location, isUnlocked, lessonLocation);
    const bool isOnDevice = DownloadsManager::IsAvailable(name);
    film->GetObject()->SetActive(isOnDevice);
    if (uiLoadingIndicator) uiLoadingIndicator->Hide();
    return isOnDevice;
}

Asset<VideoClip> UILessonActivityVideo::LoadClip() {
    videoBundle = PackageFile::Open("Film.tar");
    return videoBundle ? videoBundle->Load<VideoClip>("Film") : nullptr;
}

void UILessonActivityVideo::ShowIndicator() {
    if (!uiLoadingIndicator->GetObject()->IsActiveSelf())
        uiLoadingIndicator->Show(UILoadingIndicator::Downloads());
}
void UILessonActivityVideo::OnContentDownloadProgress(float percent) {
    if (!uiLoadingIndicator) return;
    ShowIndicator();
    uiLoadingIndicator->UpdateIndicator(int(std::lrint(percent)));
}
void UILessonActivityVideo::OnContentDownloading() {
    if (!uiLoadingIndicator) return;
    ShowIndicator();
    uiLoadingIndicator->NotifyDownloadInProgress();
}

// --- Film events ---

void UILessonActivityVideo::Activate(bool isAlreadyCompleted) {
    UILessonActivity::Activate(isAlreadyCompleted);
    if (!isAlreadyCompleted) SendToPanel("DisableGotoNextActivityMsg");
}

void UILessonActivityVideo::Deactivate() {
    UILessonActivity::Deactivate();
    film->CloseAtOnce();
}

void UILessonActivityVideo::Cleanup() {
    UILessonActivity::Cleanup();
    film->CloseAtOnce();
}

void UILessonActivityVideo::Pause() {
    if (film->IsOpen()) film->Pause();
}

void UILessonActivityVideo::OnClosed() {
    if (onDemandOwner) return onDemandOwner->Send("ExitRequestedMsg");
    LetChildContinue();
    SendToPanel("VideoDismissedMsg");
}

// If opened from the map, the film stays open, so that the child can watch it again.
void UILessonActivityVideo::OnWatched() {
    if (onDemandOwner) return film->Pause();
    SendToPanel("VideoWatchedEntiretyMsg");
    film->Close();
}

void UILessonActivityVideo::OnFailed() {
    OnClosed();
    if (const auto lesson = LessonsManager::I()) {
        lesson->ShowUnknownDownloadError();
        lesson->ExitTaskRequested();
    }
}

void UILessonActivityVideo::LetChildContinue() {
    SendToPanel("EnableGotoNextActivityMsg");
    SendToPanel("ActivityGivingUpFullscreenMsg");
}

// --- Skipping ---

void UILessonActivityVideo::OnSkipButtonClicked() {
    const bool wasPlaying = !film->IsPaused();
    film->Pause();
    const auto lesson = LessonsManager::I();
    const bool isLessonComplete = lesson && lesson->IsLessonComplete();
    if (!isLessonComplete && !PrefsUtil::HasAbcSkipWarningBeenSeen()) return AskWhetherToSkip(wasPlaying);
    AnalyticsManager::I().VideoSkip({.name = videoName,
                                     .location = location,
                                     .isUnlocked = isVideoUnlocked,
                                     .lessonLocation = lessonLocation});
    Skip();
}

void UILessonActivityVideo::AskWhetherToSkip(bool wasPlaying) {
    static const std::string modal = "skip_abc";
    const WarnedTask task{.lessonIndex = LessonsManager::I() ? LessonsManager::I()->OpenedLessonIndex() : -1,
                          .taskName = "alphabet_song",
                          .location = lessonLocation.value_or(LessonLocation::Lesson)};
    const auto reportAnswer = [task](const char* button) {
        AnalyticsManager::I().WarningModalButtonClicked(button, modal, task);
    };
    AnalyticsManager::I().WarningModalDisplayed(modal, task);
    PrefsUtil::RecordAbcSkipWarningSeen();
    LessonsEvents::OpeningDialog({
        .Variant = DialogVariant::Curriculum,
        .Title = "Skip the alphabet song?",
        .MessageText = "Learning through song is very helpful! We recommend watching this video at the start "
                       "of each lesson as an important warmup.",
        .FirstButtonText = "Skip and continue",
        .FirstButtonPressedHandler =
            [page = Ref(this), reportAnswer] {
                reportAnswer("continue");
                if (page) page->Skip();
            },
        .SecondButtonText = "Play song",
        .SecondButtonIconType = DialogButtonIconType::Play,
        .SecondButtonPressedHandler =
            [page = Ref(this), reportAnswer, wasPlaying] {
                reportAnswer("cancel");
                if (page && page->film->IsOpen() && wasPlaying) page->film->Play();
            },
        .ShouldCloseAfterResponse = true,
    });
}

void UILessonActivityVideo::Skip() {
    film->CloseAtOnce();
    LetChildContinue();
    SendToPanel("ActivityCompleteMsg");
    SendToPanel("VideoDismissedMsg");
}
