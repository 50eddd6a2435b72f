// VideoPlayerView: a film on a page: a picture that grows over the whole screen when it is tapped, with what
// leads the film, and shrinks back to its place at the end.
//
//     <Template name="Film" layout="Layouts/Components/VideoPlayer"/>
//
//     film = Make<VideoPlayerView>(page->Q("Film"));
//     film->SetManagerId(id);
//
// The view only shows. Its player goes by the same id, and both talk over VideoPlayerEvents.
#pragma once

#include "app/qvui/UIView.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

class VideoPlayerView : public UIView {
public:
    using UIView::UIView;
    static Held<VideoPlayerView> Instantiate(int managerId, bool hideOnAwake = false);

    void SetManagerId(int id) { managerId = id; }
    float VideoProgress() const { return scrubBar->Value(); } // from 0 to 1
    // Handles an event that names this film, for as long as the view is there.
    template <class... A>
    void Heed(Event<int, A...>& event, std::type_identity_t<std::function<void(A...)>> handler) {
        event.Add(*this, [this, handler = std::move(handler)](int id, A... arguments) {
            if (id == managerId) handler(arguments...);
        });
    }

    // --- What it shows ---

    void SetThumbnail(const Asset<Picture>& picture) { thumbnail->Style().backgroundImage = picture; }
    void AddElementToThumbnail(Held<Element> element) { thumbnail->Insert(0, std::move(element)); }
    void AddStyleToThumbnail(const std::string& className) { thumbnail->AddClass(className); }
    void AddElementToVideo(Held<Element> element) { video->Add(std::move(element)); }
    void AddStyleToVideo(const std::string& className) { video->AddClass(className); }
    void SetVideoBackgroundStyle(const std::string& className); // in place of black
    void SetHasSkipButton(bool has);
    void SetCanScrub(bool can); // slide shows can't

    // --- How it opens ---

    void SetFullscreenInstantly(); // the film is open from the start
    void SkipFullscreen();         // the film plays in its place on the page
    void CloseWithPage();          // in lessons, where Next and Tips answer until the film fills the screen
    void OpenVideo();              // or plays it, if it is open
    void CloseVideo() { Close().Forget(); }
    bool IsOpen() const { return opened; }
    void ShowControls();
    void HideControls();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void Ended() override;

private:
    static constexpr int PlayDelayInMilliseconds = 300, ControlsStayInMilliseconds = 1600,
                         LongestMovementInMilliseconds = 1500;

    void RegisterTaps();
    void RegisterScrubBar();
    void RegisterEvents();

    Task<> Open();
    Task<> Close();
    Task<bool> Moved(int ofTurn);
    bool HasLeftPage() const { return film->Parent() && film->Parent() != TopElement.Get(); }
    void LeavePage();
    void ReturnToPage();
    void LieOver(const Ref<Element>& element);

    bool IsPaused() const { return pausedByButton || scrubbing; }
    void SetGraphicsPaused(bool paused);
    void UpdateTimeText();

    int managerId = 0;
    Held<Element> film; // all of it; it leaves the page while it is open
    Ref<Element> video, thumbnail;
    Ref<Slider> scrubBar;
    Ref<Label> durationLabel;
    float videoDuration = 0; // in seconds
    bool opened = false, openingOrClosing = false, playsInPlace = false;
    bool pausedByButton = false, scrubbing = false;
    ScheduledStep hideTimer;
};
