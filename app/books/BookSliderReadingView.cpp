#include "app/books/BookSliderReadingView.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/BookEvents.h"
#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/SafeArea.h"

static constexpr const char* NextButtonCompleteClassName = "activity__button-navigate--complete";
static constexpr const char* FadeOutClassName = "fade-out";
static constexpr float MinSliderScale = 0.3f, MaxSliderScaleSingleLine = 0.9f,
                       MaxSliderScaleMultiLine = 0.65f;
// How much of the height that a slider doesn't use at its scale goes to the sliders above and below.
static constexpr float NegativeMarginMultiplier = 0.8f;
static constexpr float MinHandleScale = 0.8f; // however small the letters are
static constexpr float PhoneHeight = 414;     // in points; the maximum scales are for a screen of this height

void BookSliderReadingView::SetVisualElements() {
    safeArea = TopElement->Q<SafeArea>("SafeArea");
    inputBlocker = TopElement->Q("InputBlocker");
    scrollContainer = TopElement->Q("ScrollContainer");
    sliderContainer = TopElement->Q("SliderContainer");
    previousButton = TopElement->Q<Button>("PreviousButton");
    nextButton = TopElement->Q<Button>("NextButton");
    UpdateSafeArea();
}

void BookSliderReadingView::RegisterButtonCallbacks() {
    previousButton->Clicked.Add(*this, [this] { PreviousSlider(); });
    nextButton->Clicked.Add(*this, [this] { NextSlider(); });
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [] {
        BookEvents::SliderReadingCloseButtonTapped();
    });
    TopElement->Q("ScrollHitboxTop")->On<Click>(*this, [this](Click& event) {
        if (event.IsBrief()) PreviousSlider();
    });
    TopElement->Q("ScrollHitboxBottom")->On<Click>(*this, [this](Click& event) {
        if (event.IsBrief()) GoTo(curSliderIndex + 1); // unlike NextSlider, never closes the sliders
    });
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { UpdateSafeArea(); });
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) {
        sliderContainer->Schedule(*this, [this] { ScaleSlidersToFit(); });
    });
}

// The buttons avoid the notch. On the other side, the lines can use the full width.
void BookSliderReadingView::UpdateSafeArea() {
    const bool isNotchOnLeft = Screen::Orientation() == ScreenOrientation::LandscapeLeft;
    safeArea->IgnoreRight(isNotchOnLeft);
    safeArea->IgnoreLeft(!isNotchOnLeft);
}

// --- Lines ---

void BookSliderReadingView::BuildSliders(const std::vector<SoundSliderData>& sliderData,
                                         BookPageColor pageColor) {
    FinishHide(); // if the previous lines were still fading out, the new ones would be removed with them
    UIView::Show();
    for (const SoundSliderData& data : sliderData) {
        auto& slider = sliders.emplace_back(SoundSliderView::Instantiate());
        slider->SetSoundSliderStyles(data);
        slider->IgnoreInputOnRootElements();
        sliderContainer->Add(slider->Top());
    }
    if (!curColorClassName.empty()) TopElement->RemoveClass(curColorClassName);
    curColorClassName = BookColors::ConvertPageColorEnumToClassName(pageColor);
    if (!curColorClassName.empty()) TopElement->AddClass(curColorClassName);
    TopElement->SetClass("book-sliders--several", sliders.size() > 1);
    // The sliders have no size until the layout is done.
    sliderContainer->Schedule(*this, [this] { ScaleSlidersToFit(); });
}

void BookSliderReadingView::CalculateSliderScale(const std::vector<SoundSliderData>& sliderData,
                                                 bool allSingleLines) {
    if (sliderData.empty()) return;
    useSingleLineScales = allSingleLines;
    // Once all lines have been laid out, ScaleSlidersToFit measures the longest one. They're invisible, so
    // their color doesn't matter.
    BuildSliders(sliderData, BookPageColor::PeachLight);
    // After that, the lines are removed, unless the child has opened the sliders in the meantime.
    sliderContainer->Schedule(*this, [this] {
        const bool isInvisible = TopElement->HasClass(FadeOutClassName);
        if (isInvisible) FinishHide();
    });
}

void BookSliderReadingView::MeasureLongestLine() {
    for (auto& slider : sliders) {
        const Vector2 size = slider->ResolvedRootSize();
        if (size.y > 0) longestLineInHeights = std::max(longestLineInHeights, size.x / size.y);
    }
}

float BookSliderReadingView::LongestLineWidth() {
    if (longestLineInHeights == 0) MeasureLongestLine();
    return sliders.empty() ? 0 : longestLineInHeights * sliders.front()->ResolvedRootSize().y;
}

// The layout ignores a slider's scale. Negative margins keep the lines close together at any scale.
static void ScaleSlider(SoundSliderView& slider, float sliderScale, float handleScale) {
    const float unusedHeight = slider.ResolvedRootSize().y * (1 - sliderScale);
    const float overlap = NegativeMarginMultiplier * unusedHeight / 2;
    slider.SetScale(sliderScale);
    slider.SetVerticalMargins(-overlap, -overlap);
    slider.SetHandleScale(handleScale / sliderScale); // the slider's scale also applies to its handle
}

// All lines of the book get the same scale, at which the longest one fits.
void BookSliderReadingView::ScaleSlidersToFit() {
    const float longestWidth = LongestLineWidth();
    if (longestWidth == 0) return; // there are no sliders, or they have no size while the page is hidden

    const float maxScaleOnPhone = useSingleLineScales ? MaxSliderScaleSingleLine : MaxSliderScaleMultiLine;
    const float screenGrowth = std::max(1.f, TopElement->Box().height / PhoneHeight);
    const float maxScale = maxScaleOnPhone * screenGrowth;
    const float scaleThatFits = sliderContainer->ContentBox().width / longestWidth;
    const float sliderScale = std::clamp(scaleThatFits, MinSliderScale, maxScale);
    // The handle always has the same size, unless the sliders are larger than on any phone.
    const float handleScale = MinHandleScale * std::max(1.f, sliderScale / maxScaleOnPhone);
    for (auto& slider : sliders) ScaleSlider(*slider, sliderScale, handleScale);
    // The rows get their final height in the next layout.
    sliderContainer->Schedule(*this, [this] { ShowCurrentSlider(); });
}

void BookSliderReadingView::GoTo(int index) {
    if (index < 0 || index >= int(sliders.size())) return;
    curSliderIndex = index;
    ShowCurrentSlider();
}

void BookSliderReadingView::NextSlider() {
    if (curSliderIndex + 1 < int(sliders.size()))
        GoTo(curSliderIndex + 1);
    else
        BookEvents::SliderReadingCloseButtonTapped();
}

void BookSliderReadingView::ScrollToCurrentSlider() {
    const float lineHeight = sliders.front()->ResolvedFullSize().y;
    const float centeredY = (scrollContainer->Box().height - lineHeight) / 2;
    scrollContainer->Style().translate = Vector2{0, centeredY - lineHeight * float(curSliderIndex)};
}

void BookSliderReadingView::ShowCurrentSlider() {
    if (sliders.empty()) return;
    ScrollToCurrentSlider();
    for (int i = 0; i < int(sliders.size()); ++i) {
        const bool isCurrent = i == curSliderIndex;
        sliders[size_t(i)]->SetOnlyText(!isCurrent); // only the current slider has a handle
    }

    const bool isFirst = curSliderIndex == 0, isLast = curSliderIndex + 1 == int(sliders.size());
    previousButton->SetEnabled(!isFirst);
    EmphasizeNextButton(isLast);
}

void BookSliderReadingView::EmphasizeNextButton(bool on) {
    nextButton->SetClass(NextButtonCompleteClassName, on);
    ButtonExtensions::SetLastTapHint(nextButton, on);
}

// --- Showing and hiding ---

void BookSliderReadingView::Show() {
    UIView::Show();
    FadeIn().Forget();
}

void BookSliderReadingView::Hide() {
    const bool isFadingOut = TopElement->HasClass(FadeOutClassName);
    if (isFadingOut)
        FinishHide();
    else
        FadeOut().Forget();
}

Task<> BookSliderReadingView::FadeIn() {
    const int turn = NextTurn();
    TopElement->RemoveClass(FadeOutClassName);
    if (co_await Transition(turn)) inputBlocker->SetDisplayed(false);
}

Task<> BookSliderReadingView::FadeOut() {
    const int turn = NextTurn();
    inputBlocker->SetDisplayed(true);
    TopElement->AddClass(FadeOutClassName);
    if (co_await Transition(turn)) FinishHide();
}

void BookSliderReadingView::FinishHide() {
    NextTurn(); // ends any fade that's still in progress
    TopElement->AddClass(FadeOutClassName);
    UIView::Hide();
    ButtonExtensions::SetLastTapHint(nextButton, /*on*/ false); // stops the button's pulse
    curSliderIndex = 0;
    sliderContainer->Clear();
    sliders.clear();
}
