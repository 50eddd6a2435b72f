// ActivityWordPartsView: a word to sound out that turns into others, since other letters come to stand before
// it. The first page shows the root alone, each further one a whole word.
//
// Between two pages the word comes apart: the letters before it leave, others arrive, bump into the root and
// join it. A fake handle stands in for those of the sliders, which are swapped meanwhile.
#pragma once

#include "app/curriculum/ActivityDataWordParts.h"
#include "app/lessons/ActivityView.h"
#include "app/media/SoundSliderView.h"
#include "engine/motion/Tween.h"

class ActivityWordPartsView : public TypedActivityView<ActivityDataWordParts> {
public:
    using TypedActivityView::TypedActivityView;
    void HandleNextButtonPressed() override;
    void HandlePreviousButtonPressed() override;

private:
    void SetVisualElements() override;
    void OnDataUpdated() override;

    // --- From page to page ---

    void StartChange(int page);
    Task<> ChangePage(int page);
    Task<> PrepareForFirstTransition();
    Task<> PrepareForTransition(); // takes the word apart
    Task<> ExecuteTransition(int page);
    Task<> ExecuteReturnToFirstStepTransition();
    void PageChanged(int page);
    void ShowPrompt(int page);

    // --- Movements ---

    Task<> MoveContainerAsync(float toY);
    Task<> TweenSliderProgressAsync(Held<SoundSliderView> slider, float progress, double seconds);
    Task<> TweenFakeHandleAsync(Held<SoundSliderView> slider);
    Task<> ShakeRootWordAsync(float restX);
    void PlayLinesAnimation();
    void PlayInstructionsPulseAnimation();

    void MoveFakeHandleToSoundSliderHandle(const SoundSliderView& slider);
    void ShowFakeHandle(bool on) { fakeHandle->SetDisplayed(on); }
    static float WidthOfLetters(const SoundSliderView& slider);
    float ScreenHeight() const; // in points of the page

    Ref<Element> staticContainer, movingContainer, enterContainer, exitContainer, fullWordSliderContainer,
        fakeHandle, linesLeft, linesRight;
    Held<SoundSliderView> rootWordSlider;
    std::vector<Held<SoundSliderView>> prefixSliders, fullWordSliders; // one for each page but the first
    TaskHandle pageChange;
};
