// BookSliderReadingView: a spread's text as sliders, one for each line. The child slides along one line at a
// time; the lines around it show where she is.
#pragma once

#include "app/curriculum/BookColors.h"
#include "app/media/SoundSliderView.h"

class Button;
class SafeArea;

class BookSliderReadingView : public UIView {
public:
    using UIView::UIView;

    // Call this once with all lines in the book. They get the same size, chosen so that the longest one fits.
    // With allSingleLines, each spread has just one line, which can be larger.
    void CalculateSliderScale(const std::vector<SoundSliderData>& sliderData, bool allSingleLines);
    // Adds the lines of one spread, which stay invisible until Show is called.
    void BuildSliders(const std::vector<SoundSliderData>& sliderData, BookPageColor pageColor);

    void Show() override;
    void Hide() override;
    void NextSlider(); // on the last one, raises BookEvents::SliderReadingCloseButtonTapped
    void PreviousSlider() { GoTo(curSliderIndex - 1); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void UpdateSafeArea();
    void MeasureLongestLine();
    float LongestLineWidth(); // at the sliders' current size, but before scaling
    void ScaleSlidersToFit();
    void GoTo(int index);
    void ShowCurrentSlider();
    void ScrollToCurrentSlider();
    void EmphasizeNextButton(bool on);
    Task<> FadeIn();
    Task<> FadeOut();
    void FinishHide();

    Ref<SafeArea> safeArea;
    Ref<Element> inputBlocker, scrollContainer, sliderContainer;
    Ref<Button> previousButton, nextButton;
    std::vector<Held<SoundSliderView>> sliders;
    int curSliderIndex = 0;
    std::string curColorClassName;
    // The width of the book's longest line, measured in slider heights, since a slider's size depends on the
    // screen. 0 until measured.
    float longestLineInHeights = 0;
    bool useSingleLineScales = false;
};
