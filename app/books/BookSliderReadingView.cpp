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
// How much of the space freed by a smaller slider goes to the others.
static constexpr float NegativeMarginMultiplier = 0.8f;
static constexpr float MinHandleScale = 0.8f; // however small the letters are
static constexpr float PhoneHeight = 414;     // the maximum scales assume this; tablets have more room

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
        if (event.IsBrief()) GoTo(curSliderIndex + 1);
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
    FinishHide(); // otherwise a fade in progress would remove the new lines too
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
    // All lines are laid out once, still invisible, so that ScaleSlidersToFit can measure the longest.
    BuildSliders(sliderData, BookPageColor::PeachLight);
    sliderContainer->Schedule(*this, [this] {
        if (TopElement->HasClass(FadeOutClassName)) FinishHide(); // nobody has reopened it
    });
}

void BookSliderReadingView::MeasureLongestLine() {
    for (auto& slider : sliders) {
        const Vector2 size = slider->ResolvedRootSize();
        if (size.y > 0) longestLine = std::max(longestLine, size.x / size.y);
    }
}

void BookSliderReadingView::ScaleSlidersToFit() {
    if (longestLine == 0) MeasureLongestLine();
    if (sliders.empty()) return;
    const float longestWidth = longestLine * sliders.front()->ResolvedRootSize().y;
    if (longestWidth == 0) return; // nothing has a size while the page is hidden

    const float maxScaleOnPhone = useSingleLineScales ? MaxSliderScaleSingleLine : MaxSliderScaleMultiLine;
    const float screenGrowth = std::max(1.f, TopElement->Box().height / PhoneHeight);
    const float maxScale = maxScaleOnPhone * screenGrowth;
    const float scaleThatFits = sliderContainer->ContentBox().width / longestWidth;
    const float sliderScale = std::clamp(scaleThatFits, MinSliderScale, maxScale);
    const float handleScale = MinHandleScale * std::max(1.f, sliderScale / maxScaleOnPhone);
    for (auto& slider : sliders) {
        const float freedHeight = slider->ResolvedRootSize().y * (1 - sliderScale);
        const float margin = -NegativeMarginMultiplier * freedHeight / 2; // above and below
        slider->SetScale(sliderScale);
        slider->SetVerticalMargins(margin, margin);
        slider->SetHandleScale(handleScale / sliderScale); // the slider's own scale applies to it too
    }
    // The rows get their final height in the next layout.
    sliderContainer->Schedule(*this, [this] { ScrollToCurrentSlider(); });
}

void BookSliderReadingView::GoTo(int index) {
    if (index < 0 || index >= int(sliders.size())) return;
    curSliderIndex = index;
    ScrollToCurrentSlider();
}

void BookSliderReadingView::NextSlider() {
    if (curSliderIndex + 1 < int(sliders.size()))
        GoTo(curSliderIndex + 1);
    else
        BookEvents::SliderReadingCloseButtonTapped();
}

void BookSliderReadingView::ScrollToCurrentSlider() {
    if (sliders.empty()) return;
    const float lineHeight = sliders.front()->ResolvedFullSize().y;
    const float centeredY = (scrollContainer->Box().height - lineHeight) / 2;
    scrollContainer->Style().translate = Vector2{0, centeredY - lineHeight * float(curSliderIndex)};
    for (int i = 0; i < int(sliders.size()); ++i) sliders[size_t(i)]->SetOnlyText(i != curSliderIndex);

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
    NextTurn();
    TopElement->AddClass(FadeOutClassName);
    UIView::Hide();
    ButtonExtensions::SetLastTapHint(nextButton, false);
    curSliderIndex = 0;
    sliderContainer->Clear();
    sliders.clear();
}
