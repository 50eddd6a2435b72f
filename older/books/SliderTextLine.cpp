#include "older/books/SliderTextLine.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(SliderTextLine)

static bool IsPunctuation(const std::string& character) {
    return std::string_view("!\",.:;?`").find(character) != std::string_view::npos;
}

static bool HasSpaceBetween(const Grapheme& previous, const Grapheme& next) {
    return next.startIndex > previous.endIndex + 1;
}

void SliderTextLine::Fields(Archive& archive) {
    EACH_FIELD(archive, text, slider, tapLine, orthographyObjects, soundPills, graphicRules,
               soundPillTemplate, wordSpaceTemplate, highlightColor);
}

void SliderTextLine::Init(const std::string& line, int largestStringLength, Color pageColor) {
    textData = GraphemeTextData(line);
    text->text = textData.DecodedText;
    text->style.size = FontSizeFor(largestStringLength);

    const auto rect = GetObject()->Get<CanvasRect>();
    rect->SetWidth(WidthWithoutLastMark());
    tapLine->SetSize({rect->Size().x + CardMargin, CardHeight()});
    slider->GetObject()->localPosition.y = -CardHeight() / 2 - SliderGap;
    RenderGraphemeGraphics();
    SpawnWordSpaces(pageColor);
    SetSliderEnabled(false);
}

float SliderTextLine::FontSizeFor(int largestStringLength) {
    if (largestStringLength < 16) return 280;
    if (largestStringLength < 22) return 200;
    return DefaultFontSize;
}

float SliderTextLine::WidthWithoutLastMark() const {
    const float width = text->RenderedSize().x;
    if (textData.Graphemes.empty()) return width;
    const Grapheme& last = textData.Graphemes.back();
    if (!IsPunctuation(last.text)) return width;
    return width - text->CharacterBounds(size_t(last.endIndex)).width;
}

// --- Marks ---

Rect SliderTextLine::BoundsOf(const Grapheme& grapheme) const {
    Rect bounds = text->CharacterBounds(size_t(grapheme.startIndex))
                      .Union(text->CharacterBounds(size_t(grapheme.endIndex)));
    bounds.x -= GetObject()->Get<CanvasRect>()->Size().x / 2; // the text starts at the left edge of the line
    return bounds;
}

void SliderTextLine::RenderGraphemeGraphics() {
    for (auto& grapheme : textData.Graphemes) {
        const GraphemeGraphicRule* rule = graphicRules->GetRule(grapheme.type);
        if (!rule || grapheme.text.empty()) continue;
        const Rect bounds = BoundsOf(grapheme);
        if (rule->hasSoundPill) AddSoundPill(*rule, bounds);
        if (!rule->accentGraphic.empty()) AddAccent(*rule, bounds);
    }
}

void SliderTextLine::AddSoundPill(const GraphemeGraphicRule& rule, const Rect& bounds) {
    const Ref<Object> pill = soundPillTemplate->Instantiate(soundPills);
    pill->localPosition.x = bounds.Center().x;
    pill->Get<CanvasRect>()->SetWidth(bounds.width * 0.9f);
    pill->Get<CanvasImage>()->color = rule.soundPillColor;
}

void SliderTextLine::AddAccent(const GraphemeGraphicRule& rule, const Rect& bounds) {
    const PositioningRule& position = rule.accentPositiong;
    float pivotY = bounds.y;
    if (position.pivotPoint == GraphemePivotPoint::CENTER) pivotY += bounds.height / 2;
    if (position.pivotPoint == GraphemePivotPoint::CENTER_TOP) pivotY += bounds.height;
    const float scale = FontSize() / DefaultFontSize;
    const Ref<Object> accent =
        Resources::Load<ObjectTemplate>(rule.accentGraphic)->Instantiate(orthographyObjects);
    accent->localScale = {scale, scale, 1};
    accent->localPosition = Vector3(bounds.Center().x, pivotY) + position.Offset * scale;
}

// Adds gaps that divide the slider into words.
void SliderTextLine::SpawnWordSpaces(Color pageColor) {
    const float halfWidth = GetObject()->Get<CanvasRect>()->Size().x / 2;
    for (size_t i = 1; i < textData.Graphemes.size(); ++i) {
        const Grapheme& previous = textData.Graphemes[i - 1];
        const Grapheme& next = textData.Graphemes[i];
        if (!HasSpaceBetween(previous, next)) continue;
        const float spaceLeft = text->CharacterBounds(size_t(previous.endIndex)).Right();
        const float spaceRight = text->CharacterBounds(size_t(next.startIndex)).x;
        const Ref<Object> space = wordSpaceTemplate->Instantiate(soundPills);
        space->localPosition.x = (spaceLeft + spaceRight) / 2 - halfWidth;
        space->Get<CanvasImage>()->color = pageColor;
    }
}

// --- The slider ---

void SliderTextLine::SetSliderEnabled(bool on) {
    if (!on && slider->Share() > 0)
        RetractSlider();
    else
        ShowSlider(on);
}

void SliderTextLine::RetractSlider() {
    Tweens::Between(
        slider->Value(), slider->Low(), [this](float value) { targetValue = value; },
        slider->Share() / AutoSlideSpeed)
        .SetEase(Ease::Linear)
        .SetDelay(AutoSlideDelay)
        .SetOwner(*this)
        .OnComplete([this] { ShowSlider(false); });
}

void SliderTextLine::ShowSlider(bool isShown) {
    const Ref<Object> object = slider->GetObject();
    tapLine->GetObject()->SetActive(!isShown);
    orthographyObjects->SetActive(isShown);
    object->SetActive(isShown);
    if (!isShown) return ResetSlider();
    const auto group = object->Get<CanvasGroup>();
    group->alpha = 0;
    ObjectTweens::Fade(group, 1, SliderFadeTime).SetOwner(*this);
}

void SliderTextLine::ResetSlider() {
    slider->SetValueWithoutEvent(slider->Low());
    targetValue = slider->Low();
    highlightedValue = -1;
    atLastGrapheme = false;
    for (auto& grapheme : textData.Graphemes) SetGraphemeColor(grapheme, text->color);
}

void SliderTextLine::OnPointerDown(const WorldPointer& pointer) {
    const Rect track = CanvasRect::BoundsOf(*slider->GetObject());
    const float x = slider->GetObject()->ToLocal(pointer.world).x;
    targetValue = Lerp(slider->Low(), slider->High(), InverseLerp(track.x, track.Right(), x));
}

void SliderTextLine::OnDragEnd() {
    if (atLastGrapheme) ReadToEnd();
}

void SliderTextLine::Frame() {
    if (!slider->GetObject()->IsActiveSelf()) return;
    const float step = GlideSpeed * float(Clock::FrameLength());
    slider->SetValueWithoutEvent(MoveTowards(slider->Value(), targetValue, step));
    if (slider->Value() == highlightedValue) return;
    highlightedValue = slider->Value();
    UpdateGraphemeHighlighting();
    SliderMoved();
}

bool SliderTextLine::HasSliderReached(const Grapheme& grapheme) const {
    return BoundsOf(grapheme).x <= slider->Handle()->GetObject()->localPosition.x;
}

void SliderTextLine::SetGraphemeColor(const Grapheme& grapheme, Color color) {
    for (int i = grapheme.startIndex; i <= grapheme.endIndex; ++i) text->SetCharacterColor(size_t(i), color);
}

static bool IsOpeningQuote(const std::vector<Grapheme>& graphemes, size_t index) {
    if (graphemes[index].text != "\"") return false;
    return index == 0 || HasSpaceBetween(graphemes[index - 1], graphemes[index]);
}

// Punctuation lights up with the word it belongs to: opening quotation marks with the next letter, all others
// with the previous one.
void SliderTextLine::UpdateGraphemeHighlighting() {
    const auto& graphemes = textData.Graphemes;
    std::optional<size_t> lastReached;
    const Grapheme* waitingQuote = nullptr; // an opening quotation mark that the slider has reached
    for (size_t i = 0; i < graphemes.size(); ++i) {
        const Grapheme& grapheme = graphemes[i];
        if (grapheme.isChild || grapheme.text.empty()) continue; // letters light up with their group
        const bool followsReached = lastReached && i == *lastReached + 1;
        const bool isReached = HasSliderReached(grapheme) || (followsReached && IsPunctuation(grapheme.text));
        if (!isReached) {
            SetGraphemeColor(grapheme, text->color);
            continue;
        }
        lastReached = i;
        if (IsOpeningQuote(graphemes, i)) {
            SetGraphemeColor(grapheme, text->color);
            waitingQuote = &grapheme;
            continue;
        }
        SetGraphemeColor(grapheme, highlightColor);
        if (waitingQuote) SetGraphemeColor(*waitingQuote, highlightColor);
        waitingQuote = nullptr;
    }
    atLastGrapheme = lastReached && *lastReached + 1 == graphemes.size();
}
