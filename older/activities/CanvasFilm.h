// CanvasFilm: a film on a canvas page: a picture that fills the screen when tapped, shows controls, and
// shrinks back again. Its template is UI/Lessons/Film.
//
// CanvasFilm only displays the film. The VideoPlayerManager below it does the playing. They communicate
// through VideoPlayerEvents.
#pragma once

#include "app/engagement/AnalyticsLocations.h"
#include "app/media/PagePlayer.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/motion/Tween.h"

class CanvasFilm : public PagePlayer {
public:
    void Load(VideoNameKey name, VideoLocation location, bool isUnlocked,
              std::optional<LessonLocation> lessonLocation);
    void SetSpeed(float speed);
    void SetCanSkip(bool on) { canSkip = on; }

    void Open(); // also starts playing
    void Play();
    void Pause();
    void Close();       // shrinks back, then raises Closed
    void CloseAtOnce(); // doesn't raise Closed
    bool IsOpen() const { return isOpen; }
    bool IsPaused() const { return isPaused; }

    Event<> Opened, Closed;
    Event<> Watched; // the film has reached its end, but stays open
    Event<> Skipped; // somebody wants to skip the film; the owner decides what happens
    Event<> Failed;  // the film can't be played, so it was closed

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double GrowthSeconds = 0.3, FadeSeconds = 0.2, ControlsSeconds = 1.6, BarSeconds = 2;

    void Created() override;
    void LateFrame() override { ShowGrowth(); }
    void Disabled() override { CloseAtOnce(); }

    void Grow(float to, std::function<void()> onComplete);
    void ShowGrowth();
    void ContinuePlaying();
    void ShowPaused(bool isPausedNow);
    void ShowControls(); // briefly, or for as long as the film is paused
    void HideControlsAfter(double seconds);
    void FadeControls(bool areVisible);
    static void Fade(const Ref<CanvasGroup>& group, bool isVisible);
    void OnCloseButtonClicked();
    void OnSkipButtonClicked() { Skipped(); }
    void OnScrubSliderBeginDrag();
    void OnScrubSliderEndDrag();
    void ShowTime(float progress);

    Ref<CanvasRect> frame; // where the film is on the page
    Ref<CanvasImage> still, backing, picture;
    Ref<Object> screen, playButton, pauseButton, skipButton;
    Ref<CanvasGroup> controls, timeBar;
    Ref<CanvasSlider> scrubBar;
    Ref<CanvasText> lengthText, timeText;

    float length = 0; // in seconds
    float growth = 0; // from 0 in its frame to 1 at full screen
    Tween growing;
    TaskHandle hiding;   // hides the controls
    bool isOpen = false; // at full screen, or on the way there or back
    bool isPaused = true, wasPlayingBeforeScrub = false, canSkip = false;
};
