#include "app/media/SoundSliderView.h"

#include "app/media/LineFit.h"
#include "app/media/SoundButtonData.h"
#include "app/media/SoundFileType.h"
#include "app/media/TutorialHand.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/Slider.h"

#include <set>

Held<SoundSliderView> SoundSliderView::Instantiate(bool hideOnAwake) {
    return Make<SoundSliderView>(
        Resources::Load<LayoutTemplate>("Layouts/Components/SoundSlider")->Instantiate(), hideOnAwake);
}

void SoundSliderView::SetVisualElements() {
    rootContainer = TopElement->Q("RootContainer");
    if (!rootContainer) rootContainer = TopElement;
    graphemeContainer = TopElement->Q("GraphemeContainer");
    prependGraphemeContainer = TopElement->Q("PrependGraphemeContainer");
    appendGraphemeContainer = TopElement->Q("AppendGraphemeContainer");
    slider = TopElement->Q<Slider>("Slider");
    extraHandleHitbox = Handle()->Add<Element>();
    extraHandleHitbox->AddClass("sound-slider__handle-extra-hitbox");
    tooltipAnchor = Handle()->Add<Element>();
    tooltipAnchor->AddClass("sound-slider__tooltip-anchor");
}

void SoundSliderView::RegisterButtonCallbacks() {
    slider->On<ValueChanged<float>>(
        *this, [this](ValueChanged<float>& event) { OnSliderValueChanged(event.newValue); });
}

void SoundSliderView::OnSliderValueChanged(float value) {
    SetGraphemeFadesBySliderValue(value);
    if (!dismissTooltipOnMove) return;
    dismissTooltipOnMove = false;
    LessonEvents::DismissCurrentTooltip();
}

// --- Letters ---

void SoundSliderView::SetSoundSliderStyles(const SoundSliderData& data) {
    DisposeGraphemeViews();
    fadeLetters = data.type == SoundSliderType::Normal;
    auto build = [&](const std::vector<GraphemeData>& graphemes, const Ref<Element>& container) {
        return BuildGraphemes(graphemes, data.type, container, data.VariableWidth);
    };
    graphemeViews = build(data.graphemeData, graphemeContainer);
    prependGraphemeViews = build(data.GraphemeDataPrepend, prependGraphemeContainer);
    appendGraphemeViews = build(data.GraphemeDataAppend, appendGraphemeContainer);
    if (data.HasTutorialHand && !tutorialHand) AddTutorialHand();
    SetGraphemeFadesBySliderValue(0);
}

void SoundSliderView::AddTutorialHand() {
    tutorialHand = TutorialHand::Instantiate();
    tutorialHand->Top()->AddClass("sound-slider__hand");
    Handle()->Add(tutorialHand->Top());
}

SoundSliderView::Row SoundSliderView::BuildGraphemes(const std::vector<GraphemeData>& graphemes,
                                                     SoundSliderType type, const Ref<Element>& container,
                                                     bool variableWidth) {
    Row views;
    for (size_t i = 0; i < graphemes.size(); ++i) {
        GraphemeData grapheme = graphemes[i];
        if (type == SoundSliderType::NoBottomMarkers) grapheme.bottomStyle = GraphemeBottomStyle::None;
        // Punctuation and spaces are covered up. All letters of a sight word share one bar.
        const bool isLetter = grapheme.bottomStyle != GraphemeBottomStyle::Coverup;
        if (type == SoundSliderType::SightWord && isLetter) {
            grapheme.bottomStyle = GraphemeBottomStyle::SightWord;
            const bool isFirst = i == 0, isLast = i + 1 == graphemes.size();
            grapheme.mergeBottomBarLeft = !isFirst;
            grapheme.mergeBottomBarRight = !isLast;
        }
        auto& view = views.emplace_back(GraphemeView::AddTo(container, grapheme, GraphemeTextSize::Medium));
        view->IgnoreInputOnRootElements();
        if (!variableWidth) view->SetMonoSpace();
    }
    return views;
}

void SoundSliderView::DisposeGraphemeViews() {
    for (Row* row : {&graphemeViews, &prependGraphemeViews, &appendGraphemeViews}) row->clear();
    for (auto& container : {graphemeContainer, prependGraphemeContainer, appendGraphemeContainer})
        container->Clear();
}

// The friend's mouth matches the child's: open, unless the sound is listed here.
void SoundSliderView::SetMouthFor(const GraphemeData& letter) {
    using enum SoundFileType;
    static const std::pair<const char*, std::set<SoundFileType>> mouths[] = {
        {"sound-slider--humming", {M, B, P}},
        {"sound-slider--hooting", {W, Wh, Q, Oo, Oa, OLong, ULong}},
        {"sound-slider--hissing", {S, Z, T, D, N, X, J, Ch, Sh, Ea, CLong, GLong, ELong}},
        {"sound-slider--biting", {F, V, Ph}},
        {"sound-slider--lisping", {Th}}};
    const auto sound = SoundButtonData::FindSoundFileType(letter);
    for (auto& [mouth, sounds] : mouths) TopElement->SetClass(mouth, sound && sounds.contains(*sound));
}

void SoundSliderView::SetGraphemeFadesBySliderValue(float value) {
    if (!fadeLetters || graphemeViews.empty()) return;
    const float handleX = std::clamp(value, 0.f, 1.f) * CalculateFullSliderWidth();
    float letterX = 0.001f; // above 0, so that no letter is lit while the handle is at the very start
    bool isPreviousLit = false, previousJoinsNext = false;
    const GraphemeView* lastLitLetter = nullptr;
    for (auto& view : graphemeViews) {
        // Letters that share a bar light up together. Sometimes only one of the two is marked as joined: in
        // "don't", that's the apostrophe, but not the t.
        const bool isJoined = previousJoinsNext || view->Data().mergeBottomBarLeft;
        const bool isLit = handleX >= letterX || (isJoined && isPreviousLit);
        view->SetPartiallyFaded(!isLit);
        if (isLit) lastLitLetter = view.Get();
        isPreviousLit = isLit;
        previousJoinsNext = view->Data().mergeBottomBarRight;
        letterX += view->Width();
    }
    // The mouth says the letter that the handle has just reached or, at the very start, is about to reach.
    SetMouthFor(lastLitLetter ? lastLitLetter->Data() : graphemeViews.front()->Data());
    // The text around the word lights up with the letter next to it.
    for (auto& view : prependGraphemeViews) view->SetPartiallyFaded(graphemeViews.front()->IsFaded());
    for (auto& view : appendGraphemeViews) view->SetPartiallyFaded(graphemeViews.back()->IsFaded());
}

float SoundSliderView::CalculateFullSliderWidth() const {
    float width = 0;
    for (auto& view : graphemeViews) width += view->Width();
    return width;
}

void SoundSliderView::FadeAllGraphemes() {
    for (Row* row : {&graphemeViews, &prependGraphemeViews, &appendGraphemeViews})
        for (auto& view : *row) view->SetPartiallyFaded(true);
}

// --- The handle ---

float SoundSliderView::Progress() const { return slider->Value(); }

void SoundSliderView::SetProgress(float value, bool revealFirstWhenZero) {
    slider->SetValue(value);
    if (value == 0 && !revealFirstWhenZero) FadeAllGraphemes();
}

Ref<Element> SoundSliderView::Handle() const { return slider->Handle(); }

void SoundSliderView::SetHandleVisible(bool on) { Handle()->SetDisplayed(on); }

void SoundSliderView::SetHandleScale(float scale) {
    if (!originalHandleHeight) {
        originalHandleHeight = Handle()->Box().height;
        originalHandleMarginTop = Handle()->Resolved().flex.margin.top.value;
    }
    // The handle grows from its center, so the margin makes up for the half that would go upwards.
    const float growth = (scale - 1) * *originalHandleHeight;
    auto style = Handle()->Style();
    style.scale = scale;
    style.marginTop = *originalHandleMarginTop + growth / 2;
    extraHandleHitbox->Style().scale = 1 / scale; // keeps its size on the screen
}

Vector2 SoundSliderView::GetHandlePositionInLocalSpace(const Ref<Element>& newParent) const {
    const Rect box = Handle()->PanelBox();
    return newParent->FromPanel({box.x, box.y});
}

// --- States and sizes ---

void SoundSliderView::SetAnimating(bool on) {
    TopElement->SetClass("sound-slider--animating", on);
    SetHandleVisible(on);
}

void SoundSliderView::SetInteractable(bool on) { slider->SetEnabled(on); }

void SoundSliderView::IgnoreInputOnRootElements() {
    TopElement->SetTakesHits(false);
    rootContainer->SetTakesHits(false);
}

float SoundSliderView::Scale() const { return rootContainer->Style().scale.Get().x; }
void SoundSliderView::SetScale(float scale) { rootContainer->Style().scale = scale; }

void SoundSliderView::SetVerticalMargins(float top, float bottom) {
    rootContainer->Style().marginTop = top;
    rootContainer->Style().marginBottom = bottom;
}

Vector2 SoundSliderView::ResolvedRootSize() const {
    return {rootContainer->Box().width, rootContainer->Box().height};
}
Vector2 SoundSliderView::ResolvedFullSize() const {
    return {TopElement->Box().width, TopElement->Box().height};
}

void SoundSliderView::FitInto(Vector2 space, const std::vector<Held<SoundSliderView>>& sliders) {
    static constexpr float Gap = 12;
    LineFit fit{.gap = Gap, .minScaleOnOneLine = 0.6f};
    for (auto& slider : sliders) fit.sizes.push_back(slider->ResolvedRootSize());
    const float scale = fit.ScaleFor(space);
    for (auto& slider : sliders) {
        // The layout ignores the scale, so the margins make up for it. They're negative if sliders shrink.
        const Vector2 margin = slider->ResolvedRootSize() * ((scale - 1) / 2);
        slider->SetScale(scale);
        slider->SetVerticalMargins(margin.y, margin.y);
        slider->rootContainer->Style().marginLeft = margin.x + Gap / 2;
        slider->rootContainer->Style().marginRight = margin.x + Gap / 2;
    }
}

// --- Animations ---

void SoundSliderView::PulseMarkers(GraphemeBottomStyle style, const TweenId& tweenId) {
    for (auto& view : graphemeViews)
        if (view->Data().bottomStyle == style) view->PulseMarker(tweenId);
}

void SoundSliderView::Pulse(const TweenId& tweenId, std::function<void()> onComplete) {
    TopElement->Style().scale = 1;
    UIElementTweenExtensions::Swell(TopElement, 1.3f, 0.3)
        .SetOwner(*this)
        .SetId(tweenId)
        .OnComplete(std::move(onComplete));
}

void SoundSliderView::FadeTo(float opacity, const TweenId& tweenId) {
    UIElementTweenExtensions::TweenFade(TopElement, opacity, 0.1).SetEase(Ease::Linear).SetId(tweenId);
}

void SoundSliderView::SetTutorialHandScale(float scale) {
    if (tutorialHand) tutorialHand->SetScale(scale);
}

void SoundSliderView::FadeOutTutorialHand(const TweenId& tweenId, double seconds) {
    if (tutorialHand) UIElementTweenExtensions::TweenFade(tutorialHand->Top(), 0, seconds).SetId(tweenId);
}

void SoundSliderView::ResetTutorialHand() {
    if (tutorialHand) tutorialHand->SetOpacity(1);
}
