#include "older/activities/CanvasFilm.h"

#include "app/films/VideoPlayerManager.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "app/shell/AudioManager.h"
#include "engine/draw/Texture.h"
#include "older/activities/LessonActivityVideoProgress.h"
#include "older/widgets/UIFades.h"
#include "older/widgets/UIHelpers.h"

#include <fmt/format.h>

COMPONENT(CanvasFilm)

using Events = VideoPlayerEvents;

static std::string ReadableTime(float seconds) {
    return fmt::format("{:02}:{:02}", int(seconds) / 60, int(seconds) % 60);
}

const Messages& CanvasFilm::Handlers() const {
    static const Messages all{
        {"Open", &CanvasFilm::Open},
        {"Play", &CanvasFilm::Play},
        {"Pause", &CanvasFilm::Pause},
        {"ShowControls", &CanvasFilm::ShowControls},
        {"OnCloseButtonClicked", &CanvasFilm::OnCloseButtonClicked},
        {"OnSkipButtonClicked", &CanvasFilm::OnSkipButtonClicked},
        {"OnScrubSliderBeginDrag", &CanvasFilm::OnScrubSliderBeginDrag},
        {"OnScrubSliderEndDrag", &CanvasFilm::OnScrubSliderEndDrag},
    };
    return all;
}

void CanvasFilm::Fields(Archive& archive) {
    EACH_FIELD(archive, frame, still, backing, picture, screen, playButton, pauseButton, skipButton, controls,
               timeBar, scrubBar, lengthText, timeText);
}

void CanvasFilm::Created() {
    // Events carry this id, so that each film and its player only hear from each other.
    static int lastId = 0;
    ++lastId;
    SetManagerId(lastId);
    scrubBar->GetObject()->Get<LessonActivityVideoProgress>()->SetManagerId(managerId);
    scrubBar->Changed.Add(*this, [this](float position) {
        Events::ScrubVideo(managerId, position);
        ShowTime(position);
    });
    On(Events::VideoTextureSet, [this](std::shared_ptr<RenderTexture> texture) {
        if (texture) picture->sprite = Sprite(texture);
    });
    On(Events::VideoDurationSet, [this](float seconds) {
        length = seconds;
        lengthText->text = ReadableTime(seconds);
        lengthText->GetObject()->Parent()->SetActive(true);
    });
    On(Events::VideoProgress, [this](float progress) { ShowTime(progress); });
    On(Events::VideoFinished, [this] {
        scrubBar->SetValueWithoutEvent(0);
        ShowPaused(true);
        Watched();
    });
    On(Events::VideoPlayerErrorReceived, [this] {
        CloseAtOnce();
        Failed();
    });
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (!isGained && IsOpen()) Pause();
    });
}

void CanvasFilm::Load(VideoNameKey name, VideoLocation location, bool isUnlocked,
                      std::optional<LessonLocation> lessonLocation) {
    const auto thumbnail = Resources::Load<Picture>("Videos/Thumbnails/" + EnumName(name));
    still->sprite = picture->sprite = Sprite(thumbnail.Shared());
    // If the previous film was missing, the player's objects are still inactive.
    const auto player = GetObject()->GetBelow<VideoPlayerManager>(Object::Among::All);
    player->Setup(managerId, location, isUnlocked, lessonLocation);
    Events::VideoNameKeySet(managerId, name);
}

void CanvasFilm::SetSpeed(float speed) { Events::VideoSpeedSet(managerId, speed); }

// --- Full screen and back ---

void CanvasFilm::Open() {
    if (isOpen) return;
    isOpen = true;
    screen->SetActive(true);
    FadeControls(false);
    ShowPaused(false);
    if (const auto audio = AudioManager::Instance()) audio->DuckMusicToMute();
    Opened();
    Grow(1, [this] {
        skipButton->SetActive(canSkip);
        // The film may have been paused while it was growing, for example because the app lost focus.
        if (isPaused)
            ShowControls();
        else
            Play();
    });
}

void CanvasFilm::Close() {
    FadeControls(false);
    Events::ClosingVideoPlayer(managerId);
    Grow(0, [this] {
        CloseAtOnce();
        Closed();
    });
}

void CanvasFilm::CloseAtOnce() {
    if (!isOpen) return;
    isOpen = false;
    Events::ClosingVideoPlayer(managerId);
    growing.Stop();
    growth = 0;
    UIHelpers::Show(screen, false);
    if (const auto audio = AudioManager::Instance()) audio->UnDuckMusic();
}

void CanvasFilm::Grow(float to, std::function<void()> onComplete) {
    skipButton->SetActive(false);
    growing.Stop();
    growing =
        Tweens::To([this] { return growth; }, [this](float value) { growth = value; }, to, GrowthSeconds)
            .SetEase(Ease::OutCubic)
            .SetOwner(*this)
            .OnComplete(std::move(onComplete));
    ShowGrowth();
}

void CanvasFilm::ShowGrowth() {
    if (!IsOpen()) return;
    // The frame's center and width in the screen's own space.
    const Object& frameObject = *frame->GetObject();
    const Vector2 worldCenter = frameObject.ToWorld()(CanvasRect::BoundsOf(frameObject).Center());
    const Vector2 frameCenter = screen->ToLocal(worldCenter);
    const float frameWidth = frameObject.Scale().x / screen->Scale().x * frame->Size().x;

    const float scaleInFrame = frameWidth / screen->Get<CanvasRect>()->Size().x;
    const float scale = Lerp(scaleInFrame, 1.f, growth);
    picture->GetObject()->localPosition = frameCenter * (1 - growth);
    picture->GetObject()->localScale = {scale, scale, 1};
    backing->color = backing->color.WithAlpha(growth);
}

// --- Controls ---

void CanvasFilm::Play() {
    Events::OpeningVideoPlayer(managerId); // analytics count every start
    ContinuePlaying();
}

// The time bar appears briefly to show the film's length.
void CanvasFilm::ContinuePlaying() {
    ShowPaused(false);
    Events::PlayVideo(managerId);
    Fade(controls, false);
    Fade(timeBar, true);
    HideControlsAfter(BarSeconds);
}

void CanvasFilm::Pause() {
    ShowPaused(true);
    Events::PauseVideo(managerId);
    ShowControls();
}

void CanvasFilm::ShowPaused(bool isPausedNow) {
    isPaused = isPausedNow;
    playButton->SetActive(isPaused);
    pauseButton->SetActive(!isPaused);
}

void CanvasFilm::ShowControls() {
    if (growth < 1) return;
    FadeControls(true);
    HideControlsAfter(ControlsSeconds);
}

void CanvasFilm::HideControlsAfter(double seconds) {
    hiding.Stop();
    hiding = After(seconds, [this] {
        if (!isPaused) FadeControls(false);
    });
}

void CanvasFilm::FadeControls(bool areVisible) {
    Fade(controls, areVisible);
    Fade(timeBar, areVisible);
}

void CanvasFilm::Fade(const Ref<CanvasGroup>& group, bool isVisible) {
    group->interactable = isVisible;
    group->blocksHits = isVisible;
    UIFades::Fade(group, isVisible ? 1 : 0, FadeSeconds);
}

void CanvasFilm::OnCloseButtonClicked() {
    Events::CloseButtonPressed(managerId);
    Close();
}

void CanvasFilm::OnScrubSliderBeginDrag() {
    wasPlayingBeforeScrub = !isPaused;
    Pause();
}

void CanvasFilm::OnScrubSliderEndDrag() {
    Events::ScrubComplete(managerId, scrubBar->Value());
    if (wasPlayingBeforeScrub) ContinuePlaying();
}

void CanvasFilm::ShowTime(float progress) {
    timeText->text = ReadableTime(progress * length) + " / " + ReadableTime(length);
}
