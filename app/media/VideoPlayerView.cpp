#include "app/media/VideoPlayerView.h"

#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/draw/Texture.h"
#include "engine/input/Input.h"
#include "engine/input/KeyTaps.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"

#include <fmt/core.h>

using Events = VideoPlayerEvents;

static constexpr const char *ClassPressed = "video-player--pressed", *ClassOpened = "video-player--opened",
                            *ClassClosing = "video-player--closing",
                            *ClassFullscreen = "video-player--fullscreen",
                            *ClassPaused = "video-player--paused",
                            *ClassHasSkipButton = "video-player--has-skip-button",
                            *ClassHideControls = "video-player--hide-controls",
                            *ClassNoScrub = "video-player--fake-video",
                            *ClassVideoBlackBackground = "video-player__video--bg-black",
                            *ClassCloseWithoutThumbnail = "video-player--close-without-thumbnail",
                            *ClassNoFullscreen = "video-player--no-fullscreen";

static std::string ReadableTime(float seconds) {
    return fmt::format("{}:{:02}", int(seconds) / 60, int(seconds) % 60);
}

Held<VideoPlayerView> VideoPlayerView::Instantiate(int managerId, bool hideOnAwake) {
    auto view = Make<VideoPlayerView>(
        Resources::Load<LayoutTemplate>("Layouts/Components/VideoPlayer")->Instantiate(), hideOnAwake);
    view->SetManagerId(managerId);
    return view;
}

// --- Appearance ---

void VideoPlayerView::SetVisualElements() {
    film = TopElement->Q({}, "video-player");
    video = film->Q("Video");
    thumbnail = film->Q("Thumbnail");
    scrubBar = film->Q<Slider>("Slider");
    durationLabel = film->Q<Label>("DurationLabel");
    SetGraphicsPaused(true);
}

void VideoPlayerView::SetVideoBackgroundStyle(const std::string& className) {
    video->RemoveClass(ClassVideoBlackBackground);
    video->AddClass(className);
}

void VideoPlayerView::SetHasSkipButton(bool on) { film->SetClass(ClassHasSkipButton, on); }

void VideoPlayerView::SetCanScrub(bool on) {
    film->SetClass(ClassNoScrub, !on);
    scrubBar->SetEnabled(on);
}

void VideoPlayerView::SetGraphicsPaused(bool paused) {
    film->SetClass(ClassPaused, paused);
    pausedByButton = paused;
}

void VideoPlayerView::UpdateTimeText() {
    durationLabel->SetText(ReadableTime(VideoProgress() * videoDuration) + "/" + ReadableTime(videoDuration));
}

// The controls disappear after a while, unless the film is paused.
void VideoPlayerView::ShowControls() {
    film->RemoveClass(ClassHideControls);
    hideTimer.Cancel();
    hideTimer = TopElement->Schedule(
        *this,
        [this] {
            if (!IsPaused()) HideControls();
        },
        HideControlsAfterMilliseconds);
}

void VideoPlayerView::HideControls() { film->AddClass(ClassHideControls); }

// --- Input and events ---

void VideoPlayerView::RegisterButtonCallbacks() {
    RegisterTaps();
    RegisterButtons();
    RegisterScrubBar();
    RegisterEvents();
}

void VideoPlayerView::RegisterTaps() {
    film->On<PointerDown>(
        *this,
        [this](PointerDown& event) {
            if (!opened && !openingOrClosing) film->AddClass(ClassPressed);
            // The scrub bar can't be dragged while it's hidden.
            if (opened && film->HasClass(ClassHideControls)) event.Stop();
        },
        Phase::Down);
    auto showReleased = [this](auto&) { film->RemoveClass(ClassPressed); };
    film->On<PointerUp>(*this, showReleased, Phase::Down);
    film->On<PointerCancel>(*this, showReleased, Phase::Down);
    film->On<PointerLeave>(*this, showReleased);
    film->On<PointerMove>(*this, [this](PointerMove& event) {
        const bool isHoveringMouse = event.pointer == Input::Mouse && !Input::IsMouseHeld();
        if (isHoveringMouse && opened && !openingOrClosing) ShowControls();
    });
    film->On<Click>(*this, [this](Click& event) { OnTapped(event); }, Phase::Down);
}

void VideoPlayerView::RegisterButtons() {
    RegisterButton("PlayButton", [this] { Events::PlayVideo(managerId); });
    RegisterButton("PauseButton", [this] { Events::PauseVideo(managerId); });
    RegisterButton("CloseButton", [this] {
        Events::ClosingVideoPlayer(managerId);
        Events::CloseButtonPressed(managerId);
    });
    RegisterButton("SkipButton", [this] {
        Events::PauseVideo(managerId);
        Events::SkipVideo(managerId);
    });
}

// Taps get here first. Unless they're stopped, they go on to the button below the finger.
void VideoPlayerView::OnTapped(Click& event) {
    if (openingOrClosing) return;
    if (!opened) {
        event.Stop();
        Events::OpeningVideoPlayer(managerId);
        return;
    }
    // If the controls are hidden, a tap only shows them. A key on the keyboard always presses its button.
    const bool areControlsHidden = film->HasClass(ClassHideControls);
    const bool isFromKeyboard = event.pointer == KeyTaps::Finger;
    if (areControlsHidden && !isFromKeyboard) event.Stop();
    ShowControls();
}

void VideoPlayerView::RegisterButton(const char* name, std::function<void()> action) {
    const auto button = film->Q<Button>(name);
    if (!button) return;
    button->Clicked.Add(*this, [this, action = std::move(action)] {
        if (!openingOrClosing) action();
    });
}

void VideoPlayerView::RegisterScrubBar() {
    scrubBar->Grabbed.Add(*this, [this] { StartScrubbing(); });
    scrubBar->On<ValueChanged<float>>(*this, [this](ValueChanged<float>&) {
        UpdateTimeText();
        if (scrubbing) Events::ScrubVideo(managerId, VideoProgress());
    });
    scrubBar->LetGo.Add(*this, [this] { EndScrubbing(); });
}

void VideoPlayerView::StartScrubbing() {
    if (openingOrClosing) return;
    // The film pauses while a finger holds the scrub bar. Any other pause sets pausedByButton, but this one
    // mustn't: EndScrubbing only continues a film that was playing before.
    const bool wasPaused = pausedByButton;
    if (!wasPaused) Events::PauseVideo(managerId);
    pausedByButton = wasPaused;
    scrubbing = true;
    Events::ScrubVideo(managerId, VideoProgress());
}

void VideoPlayerView::EndScrubbing() {
    if (!scrubbing) return;
    scrubbing = false;
    if (!pausedByButton) Events::PlayVideo(managerId);
    Events::ScrubComplete(managerId, VideoProgress());
    ShowControls();
}

void VideoPlayerView::RegisterEvents() {
    On(Events::PlayVideo, [this] {
        SetGraphicsPaused(false);
        const bool areControlsVisible = !film->HasClass(ClassHideControls);
        if (areControlsVisible) ShowControls(); // keeps them visible for a while longer
    });
    On(Events::PauseVideo, [this] {
        SetGraphicsPaused(true);
        ShowControls(); // so that the play button is visible
    });
    On(Events::OpeningVideoPlayer, [this] { OpenVideo(); });
    On(Events::ClosingVideoPlayer, [this] { CloseVideo(); });
    On(Events::VideoPlayerErrorReceived, [this] { CloseVideo(); });
    On(Events::VideoTextureSet,
       [this](std::shared_ptr<RenderTexture> texture) { video->Style().backgroundImage = Sprite(texture); });
    On(Events::VideoDurationSet, [this](float seconds) {
        videoDuration = seconds;
        auto thumbnailLabel = film->Q<Label>("ThumbnailDurationLabel");
        thumbnailLabel->SetText(ReadableTime(seconds));
        thumbnailLabel->RemoveClass("hide");
        UpdateTimeText();
    });
    On(Events::VideoProgress, [this](float progress) { scrubBar->SetValue(progress); });
    On(Events::VideoFinished, [this] {
        CloseVideo();
        scrubBar->SetValue(0);
    });
}

// --- Opening and closing ---

void VideoPlayerView::SkipFullscreen() {
    TopElement->AddClass(ClassNoFullscreen);
    playsInPlace = true;
}

void VideoPlayerView::SetClosesWithPage() {
    LessonEvents::PageNavigated.Add(*this, [this] { CloseAtOnce(); });
    LessonEvents::TaskCompleted.Add(*this, [this](int) { CloseAtOnce(); });
    LessonEvents::ShowTaskTips.Add(*this, [this](const Ref<LessonTask>&) { CloseAtOnce(); });
}

void VideoPlayerView::CloseAtOnce() {
    if (opened) Events::ClosingVideoPlayer(managerId); // the film starts to shrink
    if (!IsAbovePage()) return;
    // Until it has shrunk, the film would be on top of everything and cover the next page.
    film->RemoveFromParent(); // stops shrinking
    ReturnToPage();
}

void VideoPlayerView::SetFullscreenInstantly() {
    TopElement->AddClass("fullscreen");
    for (const char* name : {ClassCloseWithoutThumbnail, ClassFullscreen, ClassOpened}) film->AddClass(name);
    opened = true;
    HideControls();
}

void VideoPlayerView::OpenVideo() {
    if (!film->HasClass(ClassFullscreen))
        Open().Forget();
    else if (!openingOrClosing)
        Events::PlayVideo(managerId);
}

Task<> VideoPlayerView::Open() {
    const int turn = NextTurn();
    opened = true;
    openingOrClosing = !playsInPlace; // a film that plays in place doesn't have to grow first
    SetGraphicsPaused(false); // so that the film plays once it's open, unless the page pauses it first
    HideControls();
    if (!playsInPlace) MoveAbovePage();
    if (!co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;
    film->RemoveClass(ClassClosing);
    film->AddClass(ClassOpened);
    if (!playsInPlace) {
        film->AddClass(ClassFullscreen);
        PlaceOver(film->Parent()); // the film grows until it fills the screen
    }
    if (!co_await TransitionEnded(turn)) co_return;
    ShowControls();
    Events::VideoPlayerOpenComplete(managerId);
    if (!co_await Pause(turn, PlayDelayInMilliseconds)) co_return;
    openingOrClosing = false;
    if (!IsPaused()) Events::PlayVideo(managerId);
}

Task<> VideoPlayerView::Close() {
    // A paused film doesn't play again when a finger lets go of the scrub bar.
    SetGraphicsPaused(true);
    if (!opened) co_return;
    opened = false;
    const int turn = NextTurn();
    openingOrClosing = !playsInPlace; // a film that plays in place doesn't have to shrink
    film->RemoveClass(ClassOpened);
    film->RemoveClass(ClassFullscreen);
    film->AddClass(ClassClosing);
    if (IsAbovePage()) PlaceOver(TopElement); // the film shrinks to its place on the page
    if (!co_await TransitionEnded(turn)) co_return;
    film->RemoveClass(ClassClosing);
    if (IsAbovePage()) ReturnToPage();
    openingOrClosing = false;
    Events::VideoPlayerCloseComplete(managerId);
    Events::ClosedVideoPlayer(managerId);
}

// Has a time limit, so that a child never has to wait for a transition that doesn't end.
Task<bool> VideoPlayerView::TransitionEnded(int ofTurn) {
    const Ref<Element> movingElement = playsInPlace ? thumbnail : Ref<Element>(film);
    return Transition(ofTurn, movingElement->TransitionsDone(MaxTransitionInMilliseconds));
}

// Places the film on top of the whole page, where nothing can cover or clip it.
void VideoPlayerView::MoveAbovePage() {
    if (IsAbovePage()) return;
    ElementExtensions::DisableTransitionForOneFrame(film);
    TopElement->PanelRoot()->Add(film);
    PlaceOver(TopElement);
}

void VideoPlayerView::ReturnToPage() {
    ElementExtensions::DisableTransitionForOneFrame(film);
    TopElement->Add(film);
    auto style = film->Style();
    style.left.Unset();
    style.top.Unset();
    style.right.Unset();
    style.bottom.Unset();
}

void VideoPlayerView::PlaceOver(const Ref<Element>& element) {
    const Rect area = element->PanelBox();
    const Rect parentArea = film->Parent()->PanelBox();
    auto style = film->Style();
    style.left = area.x - parentArea.x;
    style.top = area.y - parentArea.y;
    style.right = parentArea.x + parentArea.width - area.x - area.width;
    style.bottom = parentArea.y + parentArea.height - area.y - area.height;
}

void VideoPlayerView::Ended() {
    if (IsAbovePage()) film->RemoveFromParent();
    UIView::Ended();
}
