#include "app/media/GraphemeView.h"

#include "app/qvui/ElementExtensions.h"
#include "engine/base/Log.h"
#include "engine/device/Language.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

namespace {

bool ContainsAny(const std::string& text, const char* characters) {
    return text.find_first_of(characters) != text.npos;
}

bool ContainsCapital(const std::string& text) {
    const std::u32string letters = Language::CodePoints(text);
    return std::any_of(letters.begin(), letters.end(), Language::IsCapital);
}

std::vector<std::string> StyleClassesFor(const GraphemeData& grapheme) {
    const std::string& letter = grapheme.letter;
    const bool isTall = ContainsCapital(letter) || ContainsAny(letter, "bdfhkl");
    const std::pair<bool, const char*> rules[] = {
        {isTall, "grapheme--tall"},
        {!isTall && ContainsAny(letter, "ijt"), "grapheme--semi-tall"},
        {ContainsAny(letter, "!,."), "grapheme--thin-punctuation"},
        {ContainsAny(letter, "\""), "grapheme--semi-thin-punctuation"},
        {ContainsAny(letter, " "), "grapheme--space"},
        {grapheme.topStyle == GraphemeTopStyle::SilentE, "grapheme--has-silent-e"},
        {grapheme.topStyle == GraphemeTopStyle::Long, "grapheme--has-long-sound"},
        {grapheme.topStyle == GraphemeTopStyle::Digraph, "grapheme--has-digraph"},
        {grapheme.topStyle == GraphemeTopStyle::Digraph && letter.size() >= 3, "grapheme--has-digraph--wide"},
        {grapheme.color == GraphemeTextColor::Red, "grapheme--red-text"},
        {grapheme.color == GraphemeTextColor::Blue, "grapheme--blue-text"},
        {grapheme.bottomStyle == GraphemeBottomStyle::Fast, "grapheme--fast"},
        {grapheme.bottomStyle == GraphemeBottomStyle::Slow, "grapheme--slow"},
        {grapheme.bottomStyle == GraphemeBottomStyle::SightWord, "grapheme--sight-word"},
        {grapheme.bottomStyle == GraphemeBottomStyle::Coverup, "grapheme--cover-up"},
        {grapheme.mergeBottomBarLeft, "grapheme--flat-left"},
        {grapheme.mergeBottomBarRight, "grapheme--flat-right"},
    };
    std::vector<std::string> styleClasses;
    for (auto& [applies, className] : rules)
        if (applies) styleClasses.push_back(className);
    return styleClasses;
}

} // namespace

Held<GraphemeView> GraphemeView::Instantiate(bool hideOnAwake) {
    return Make<GraphemeView>(Resources::Load<LayoutTemplate>("Layouts/Components/Grapheme")->Instantiate(),
                              hideOnAwake);
}

Held<GraphemeView> GraphemeView::AddTo(const Ref<Element>& container, const GraphemeData& grapheme,
                                       GraphemeTextSize size) {
    auto view = Instantiate();
    view->SetGraphemeStyles(grapheme);
    view->SetGraphemeSize(size);
    container->Add(view->Top());
    return view;
}

void GraphemeView::SetVisualElements() {
    widthLabel = TopElement->Q<Label>("LetterRoom");
    label = TopElement->Q<Label>("LetterLabel");
    marker = TopElement->Q("SliderMarker");
}

void GraphemeView::SetGraphemeStyles(const GraphemeData& grapheme) {
    data = grapheme;
    if (data.letter.empty()) {
        Log::Error("Grapheme initialized with null data or no letter");
        return;
    }
    const bool isApostrophe = ContainsAny(data.letter, "'");
    if (isApostrophe) data.mergeBottomBarRight = true; // an apostrophe shares the next letter's bar
    SetApostropheVisible(isApostrophe);
    // The labels don't draw an apostrophe. A zero-width space is as tall as a letter, which keeps the bar
    // below the word unbroken.
    widthLabel->SetText(isApostrophe ? "\u200b" : data.letter);
    label->SetText(isApostrophe ? "" : data.letter);
    UpdateStyleClasses();
}

void GraphemeView::SetApostropheVisible(bool on) {
    if (apostrophe) apostrophe->RemoveFromParent();
    if (!on) return;
    apostrophe = TopElement->Add<Element>();
    apostrophe->AddClass("grapheme__apostrophe");
}

void GraphemeView::UpdateStyleClasses() {
    for (auto& className : styleClasses) TopElement->RemoveClass(className);
    styleClasses = StyleClassesFor(data);
    for (auto& className : styleClasses) TopElement->AddClass(className);
}

void GraphemeView::SetGraphemeSize(GraphemeTextSize size) {
    static const std::pair<GraphemeTextSize, const char*> sizeClasses[] = {
        {GraphemeTextSize::Small, "grapheme--sm"},
        {GraphemeTextSize::Medium, "grapheme--md"},
        {GraphemeTextSize::Large, "grapheme--lg"},
        {GraphemeTextSize::ExtraLarge, "grapheme--xl"}};
    for (auto& [classSize, className] : sizeClasses)
        if (classSize == size) TopElement->AddClass(className);
}

void GraphemeView::SetMonoSpace() { TopElement->AddClass("grapheme--mono-space"); }

void GraphemeView::SetPartiallyFaded(bool faded) {
    isFaded = faded;
    TopElement->SetClass("grapheme--faded", faded);
}

void GraphemeView::SetScale(float scale) { TopElement->Style().scale = scale; }
float GraphemeView::Scale() const { return TopElement->Resolved().scale.x; }
float GraphemeView::Width() const { return TopElement->Box().width; }

void GraphemeView::ResetFadeAndScale() {
    if (!initialScale) initialScale = Scale();
    SetScale(*initialScale);
    SetPartiallyFaded(false);
}

void GraphemeView::IgnoreInputOnRootElements() { TopElement->SetTakesHitsInTree(false); }

void GraphemeView::PulseMarker(const TweenId& tweenId) {
    if (!marker || data.letter.empty() || data.bottomStyle == GraphemeBottomStyle::None) return;
    marker->Style().scale = 1;
    UIElementTweenExtensions::Swell(marker, 1.3f, 0.2).SetId(tweenId);
}
