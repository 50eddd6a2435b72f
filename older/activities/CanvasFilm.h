// CanvasFilm: a film on a page of a canvas: a picture in its place that grows over the whole screen when it
// is tapped, with what leads it, and shrinks back again. Its template is UI/Lessons/Film.
//
// CanvasFilm only shows. The VideoPlayerManager below it plays, and both talk over VideoPlayerEvents.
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
    void SetCanSkip(bool can) { canSkip = can; }

    void Open(); // and plays
    void Play();
    void Pause();
    void Close();       // shrinks back, then Closed
    void CloseAtOnce(); // without another word
    bool IsOpen() const { return isOpen; }
    bool IsPaused() const { return isPaused; }

    Event<> Opened, Closed;
    Event<> Watched; // to its end, where it waits
    Event<> Skipped; // somebody wants to; nothing else happens
    Event<> Failed;  // it can't be played, and is closed

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double GrowthSeconds = 0.3, FadeSeconds = 0.2, ControlsSeconds = 1.6, BarSeconds = 2;

    void Created() override;
    void LateFrame() override { ShowGrowth(); }
    void Disabled() override { CloseAtOnce(); }

    void Grow(float to, std::function<void()> then);
    void ShowGrowth();
    void GoOn();
    void ShowPaused(bool isPausedNow);
    void ShowControls(); // for a moment, or as long as it waits
    void HideControlsAfter(double seconds);
    void FadeControls(bool isSeen);
    static void Fade(const Ref<CanvasGroup>& group, bool isSeen);
    void OnCloseButtonClicked();
    void OnSkipButtonClicked() { Skipped(); }
    void OnScrubSliderBeginDrag();
    void OnScrubSliderEndDrag();
    void ShowTime(float progress);

    Ref<CanvasRect> frame; // its place on the page
    Ref<CanvasImage> still, backing, picture;
    Ref<Object> screen, playButton, pauseButton, skipButton;
    Ref<CanvasGroup> controls, timeBar;
    Ref<CanvasSlider> scrubBar;
    Ref<CanvasText> lengthText, timeText;

    float length = 0; // in seconds
    float growth = 0; // from its place to the whole screen
    Tween growing;
    TaskHandle hiding;   // of the controls
    bool isOpen = false; // over the screen, or on its way there or back
    bool isPaused = true, wasPlayingBeforeScrub = false, canSkip = false;
};
