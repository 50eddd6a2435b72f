// ActivityWordPartsView: a word to sound out that turns into other words as letters are added in front. The
// first page shows only the root, each later one a whole word.
//
// Between pages, the word comes apart: the letters before the root leave, and new ones arrive, bump into it
// and join it. A fake handle stands in for the sliders' own handles while the sliders are swapped.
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

    // --- Changing pages ---
    // Each change first prepares the current page and then executes the transition to the other one. The
    // first page, with only the root, has its own version of each.

    void StartChange(int page);
    Task<> ChangePage(int page);
    Task<> PrepareForFirstTransition();
    Task<> PrepareForTransition();
    Task<> ExecuteTransition(int page);
    void PlacePrefixOffScreen(SoundSliderView& prefix, float y);
    Task<> ReturnHandleToStart(Held<SoundSliderView> fullWord);
    void ReplacePartsByFullWord(SoundSliderView& prefix, SoundSliderView& fullWord);
    Task<> ExecuteReturnToFirstStepTransition();
    void SetCurrentPage(int page);
    void ShowPrompt(int page);

    // --- Movements ---

    Task<> MoveContainerAsync(float toY);
    Task<> TweenSliderProgressAsync(Held<SoundSliderView> slider, float progress, double seconds);
    Task<> TweenFakeHandleAsync(Held<SoundSliderView> slider);
    Task<> ShakeRootWordAsync(float restX);
    void PlayLinesAnimation(); // lines fly out on both sides of the word once its parts have joined
    void PlayInstructionsPulseAnimation();

    void MoveFakeHandleToSoundSliderHandle(const SoundSliderView& slider);
    void ShowFakeHandle(bool on) { fakeHandle->SetDisplayed(on); }
    static float WidthOfLetters(const SoundSliderView& slider);
    float ScreenHeight() const; // in page points

    Ref<Element> rootWordContainer, fullWordSliderContainer;
    Ref<Element> enterContainer, exitContainer; // for the prefix that arrives and the one that leaves
    Ref<Element> movingContainer;               // contains and moves both
    Ref<Element> fakeHandle, linesLeft, linesRight;
    Held<SoundSliderView> rootWordSlider;
    std::vector<Held<SoundSliderView>> prefixSliders, fullWordSliders; // one for each page except the first
    TaskHandle pageChange;
};
