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

    // All lines in a book are the same size, chosen so that the longest one fits.
    void CalculateSliderScale(const std::vector<SoundSliderData>& sliderData, bool allSingleLines);
    void BuildSliders(const std::vector<SoundSliderData>& sliderData, BookPageColor pageColor);

    void Show() override;
    void Hide() override;
    void NextSlider(); // on the last one, closes the sliders
    void PreviousSlider() { GoTo(curSliderIndex - 1); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void UpdateSafeArea();
    void MeasureLongestLine();
    void ScaleSlidersToFit();
    void GoTo(int index);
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
    float longestLine = 0; // the book's longest line, in line heights; 0 until measured
    bool useSingleLineScales = false;
};
