// BookSliderReadingView: the text of a spread as sliders, a line each. The child slides one line after the
// other; those around it are there to see where one is.
#pragma once

#include "app/curriculum/BookColors.h"
#include "app/media/SoundSliderView.h"

class Button;
class SafeArea;

class BookSliderReadingView : public UIView {
public:
    using UIView::UIView;

    // All lines of a book get the same size, with which the longest one fits.
    void CalculateSliderScale(const std::vector<SoundSliderData>& sliderData, bool allSingleLines);
    void BuildSliders(const std::vector<SoundSliderData>& sliderData, BookPageColor pageColor);

    void Show() override;
    void Hide() override;
    void NextSlider(); // behind the last one the book goes on
    void PreviousSlider() { GoTo(curSliderIndex - 1); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void UpdateSafeArea();
    void Measure();
    void ScaleSlidersToFit();
    void GoTo(int index);
    void ScrollToCurrentSlider();
    void InviteToGoOn(bool on);
    Task<> FadeIn();
    Task<> FadeOut();
    void FinishHide();

    Ref<SafeArea> safeArea;
    Ref<Element> inputBlocker, scrollContainer, sliderContainer;
    Ref<Button> previousButton, nextButton;
    std::vector<Held<SoundSliderView>> sliders;
    int curSliderIndex = 0;
    std::string curColorClassName;
    float longestLine = 0; // of the book, in heights of a line; 0 until it is measured
    bool useSingleLineScales = false;
};
