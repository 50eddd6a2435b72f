#include "older/books/SliderTextLine.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(SliderTextLine)

static bool IsPunctuation(const std::string& character) {
    return std::string_view("!\",.:;?`").find(character) != std::string_view::npos;
}

void SliderTextLine::Fields(Archive& archive) {
    EACH_FIELD(archive, text, slider, tapLine, orthographyObjects, soundPills, graphicRules,
               soundPillTemplate, wordSpaceTemplate, highlightColor);
}

void SliderTextLine::Init(const std::string& line, int largestStringLength, Color pageColor) {
    textData = GraphemeTextData(line);
    text->text = textData.DecodedText;
    text->style.size = largestStringLength >= 22 ? DefaultSize : largestStringLength < 16 ? 280 : 200;

    const auto rect = GetObject()->Get<CanvasRect>();
    rect->SetWidth(WidthWithoutLastMark());
    tapLine->SetSize({rect->Size().x + 160, 1.5f * FontSize()});
    slider->GetObject()->localPosition.y = -0.75f * FontSize() - 70;
    RenderGraphemeGraphics();
    SpawnWordSpaces(pageColor);
    SetSliderEnabled(false);
}

float SliderTextLine::WidthWithoutLastMark() const {
    const Grapheme* last = textData.Graphemes.empty() ? nullptr : &textData.Graphemes.back();
    const float width = text->RenderedSize().x;
    return last && IsPunctuation(last->text) ? width - text->CharacterBounds(size_t(last->endIndex)).width
                                             : width;
}

// --- Marks ---

Rect SliderTextLine::BoundsOf(const Grapheme& grapheme) const {
    Rect bounds = text->CharacterBounds(size_t(grapheme.startIndex))
                      .Union(text->CharacterBounds(size_t(grapheme.endIndex)));
    bounds.x -= GetObject()->Get<CanvasRect>()->Size().x / 2; // the text starts at the left edge of the line
    return bounds;
}

void SliderTextLine::RenderGraphemeGraphics() {
    const float scale = FontSize() / DefaultSize;
    for (auto& grapheme : textData.Graphemes) {
        const GraphemeGraphicRule* rule = graphicRules->GetRule(grapheme.type);
        if (!rule || grapheme.text.empty()) continue;
        const Rect bounds = BoundsOf(grapheme);
        if (rule->hasSoundPill) {
            const Ref<Object> pill = soundPillTemplate->Instantiate(soundPills);
            pill->localPosition.x = bounds.Center().x;
            pill->Get<CanvasRect>()->SetWidth(bounds.width * 0.9f);
            pill->Get<CanvasImage>()->color = rule->soundPillColor;
        }
        if (rule->accentGraphic.empty()) continue;
        const Ref<Object> accent =
            Resources::Load<ObjectTemplate>(rule->accentGraphic)->Instantiate(orthographyObjects);
        const auto& [pivot, offset, type] = rule->accentPositiong;
        const float height = pivot == GraphemePivotPoint::CENTER       ? bounds.height / 2
                             : pivot == GraphemePivotPoint::CENTER_TOP ? bounds.height
                                                                       : 0;
        accent->localScale = {scale, scale, 1};
        accent->localPosition = Vector3(bounds.Center().x, bounds.y + height) + offset * scale;
    }
}

// Adds gaps that divide the slider into words.
void SliderTextLine::SpawnWordSpaces(Color pageColor) {
    const float middle = GetObject()->Get<CanvasRect>()->Size().x / 2;
    const auto& graphemes = textData.Graphemes;
    for (size_t i = 1; i < graphemes.size(); ++i) {
        const Rect before = text->CharacterBounds(size_t(graphemes[i - 1].endIndex));
        const Rect after = text->CharacterBounds(size_t(graphemes[i].startIndex));
        if (graphemes[i].startIndex <= graphemes[i - 1].endIndex + 1) continue;
        const Ref<Object> space = wordSpaceTemplate->Instantiate(soundPills);
        space->localPosition.x = (before.Right() + after.x) / 2 - middle;
        space->Get<CanvasImage>()->color = pageColor;
    }
}

// --- The slider ---

void SliderTextLine::SetSliderEnabled(bool enabled) {
    if (!enabled && slider->Share() > 0)
        RetractSlider();
    else
        ShowSlider(enabled);
}

void SliderTextLine::RetractSlider() {
    Tweens::Between(
        slider->Value(), slider->Low(), [this](float value) { target = value; },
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
    if (isShown) {
        const auto group = object->Get<CanvasGroup>();
        group->alpha = 0;
        ObjectTweens::Fade(group, 1, SliderFadeTime).SetOwner(*this);
        return;
    }
    slider->SetValueWithoutEvent(slider->Low());
    target = slider->Low();
    shown = -1;
    atLastGrapheme = false;
    for (auto& grapheme : textData.Graphemes) SetGraphemeColor(grapheme, text->color);
}

void SliderTextLine::OnPointerDown(const WorldPointer& pointer) {
    const Rect track = CanvasRect::BoundsOf(*slider->GetObject());
    const float x = slider->GetObject()->ToLocal(pointer.world).x;
    target = Lerp(slider->Low(), slider->High(), InverseLerp(track.x, track.Right(), x));
}

void SliderTextLine::OnDragEnd() {
    if (atLastGrapheme) ReadToEnd();
}

void SliderTextLine::Frame() {
    if (!slider->GetObject()->IsActiveSelf()) return;
    slider->SetValueWithoutEvent(
        MoveTowards(slider->Value(), target, GlideSpeed * float(Clock::FrameLength())));
    if (slider->Value() == shown) return;
    shown = slider->Value();
    UpdateGraphemeHighlighting();
    SliderMoved();
}

bool SliderTextLine::HasSliderReached(const Grapheme& grapheme) const {
    return BoundsOf(grapheme).x <= slider->Handle()->GetObject()->localPosition.x;
}

void SliderTextLine::SetGraphemeColor(const Grapheme& grapheme, Color color) {
    for (int i = grapheme.startIndex; i <= grapheme.endIndex; ++i) text->SetCharacterColor(size_t(i), color);
}

// Punctuation lights up with the word it belongs to: opening quotation marks with the next letter, all others
// with the previous one.
void SliderTextLine::UpdateGraphemeHighlighting() {
    const auto& all = textData.Graphemes;
    int last = -999;
    const Grapheme* openingQuote = nullptr;
    for (int i = 0; i < int(all.size()); ++i) {
        const Grapheme& grapheme = all[size_t(i)];
        if (grapheme.isChild || grapheme.text.empty()) continue;
        const bool isReached = HasSliderReached(grapheme) || (IsPunctuation(grapheme.text) && i == last + 1);
        SetGraphemeColor(grapheme, isReached ? highlightColor : text->color);
        if (!isReached) continue;
        last = i;
        const bool isOpening =
            grapheme.text == "\"" && (i == 0 || grapheme.startIndex > all[size_t(i - 1)].endIndex + 1);
        if (isOpening)
            SetGraphemeColor(grapheme, text->color);
        else if (openingQuote)
            SetGraphemeColor(*openingQuote, highlightColor);
        openingQuote = isOpening ? &grapheme : nullptr;
    }
    atLastGrapheme = last >= int(all.size()) - 1;
}
