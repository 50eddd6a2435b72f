// VideoPlayerView: a film on a page. Tapping its picture expands it to fill the screen, with the film's
// controls. It shrinks back into place at the end.
//
//     <Template name="Film" layout="Layouts/Components/VideoPlayer"/>
//
//     film = Make<VideoPlayerView>(page->Q("Film"));
//     film->SetManagerId(id);
//
// The view only displays the film. Its player has the same id, and they communicate through
// VideoPlayerEvents.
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
    // Handles events for this film's id as long as the view exists.
    template <class... A>
    void On(Event<int, A...>& event, std::type_identity_t<std::function<void(A...)>> handler) {
        event.Add(*this, [this, handler = std::move(handler)](int id, A... arguments) {
            if (id == managerId) handler(arguments...);
        });
    }

    // --- Appearance ---

    void SetThumbnail(const Asset<Picture>& picture) { thumbnail->Style().backgroundImage = picture; }
    void AddElementToThumbnail(Held<Element> element) { thumbnail->Insert(0, std::move(element)); }
    void AddStyleToThumbnail(const std::string& className) { thumbnail->AddClass(className); }
    void AddElementToVideo(Held<Element> element) { video->Add(std::move(element)); }
    void AddStyleToVideo(const std::string& className) { video->AddClass(className); }
    void SetVideoBackgroundStyle(const std::string& className); // instead of black
    void SetHasSkipButton(bool on);
    void SetCanScrub(bool on); // false for slide shows

    // --- Opening ---

    void SetFullscreenInstantly(); // the film starts out open
    void SkipFullscreen();         // the film plays in place on the page
    void SetClosesWithPage();      // leaving the page or opening Tips then closes the film
    void OpenVideo();              // starts playback if it's already open
    void CloseVideo() { Close().Forget(); }
    bool IsOpen() const { return opened; }
    void ShowControls();
    void HideControls();

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void Ended() override;

private:
    static constexpr int PlayDelayInMilliseconds = 300, HideControlsAfterMilliseconds = 1600,
                         MaxTransitionInMilliseconds = 1500;

    void RegisterTaps();
    void RegisterButtons();
    void RegisterButton(const char* name, std::function<void()> action);
    void RegisterScrubBar();
    void RegisterEvents();

    void OnTapped(Click& event);
    void StartScrubbing();
    void EndScrubbing();

    Task<> Open();
    Task<> Close();
    void CloseAtOnce();
    Task<bool> TransitionEnded(int ofTurn); // false if the turn is over; see UIView::NextTurn
    bool IsAbovePage() const { return film->Parent() && film->Parent() != TopElement.Get(); }
    void MoveAbovePage();
    void ReturnToPage();
    void PlaceOver(const Ref<Element>& element);

    bool IsPaused() const { return pausedByButton || scrubbing; }
    // Shows the play button instead of the pause button, and sets pausedByButton.
    void SetGraphicsPaused(bool paused);
    void UpdateTimeText();

    int managerId = 0;
    Held<Element> film; // the film and its controls; on top of the page while they fill the screen
    Ref<Element> video, thumbnail;
    Ref<Slider> scrubBar;
    Ref<Label> durationLabel;
    float videoDuration = 0;       // in seconds
    bool opened = false;           // from the moment it starts to open until it starts to close
    bool openingOrClosing = false; // growing to fill the screen, or shrinking; ignores taps meanwhile
    bool playsInPlace = false;     // without filling the screen
    bool pausedByButton = false;   // or by the page; also true while the film is closed
    bool scrubbing = false;        // a finger holds the scrub bar
    ScheduledStep hideTimer;
};
