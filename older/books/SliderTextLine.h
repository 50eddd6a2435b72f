// SliderTextLine: a line of a book with a slider below it. The letters light up that its handle has reached,
// those that make one sound together. Until it is the line's turn, it lies on a card that can be tapped.
#pragma once

#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/books/GraphemeTextData.h"

class SliderTextLine : public Script, public PointerHandler {
public:
    Event<> Tapped, SliderMoved;
    Event<> ReadToEnd; // the finger was lifted at the last letter

    // The shorter the longest line of the page is, the larger are the letters.
    void Init(const std::string& text, int largestStringLength, Color pageColor);
    void SetSliderEnabled(bool enabled); // before it goes, it runs back

    // The handle glides to the finger.
    void OnPointerDown(const WorldPointer& pointer);
    void OnDragEnd();

    bool AtLastGrapheme() const { return atLastGrapheme; }
    float FontSize() const { return text->style.size; }
    Ref<Object> SliderTooltipAnchor() const { return slider->Handle()->GetObject(); }

    void Fields(Archive& archive) override;

private:
    static constexpr float GlideSpeed = 4.5f, AutoSlideSpeed = 3; // in lengths of the slider a second
    static constexpr double AutoSlideDelay = 0.1, SliderFadeTime = 0.25;
    static constexpr float DefaultSize = 160; // for which marks are made

    void Frame() override;
    void PointerClicked(const WorldPointer&) override { Tapped(); }

    void RenderGraphemeGraphics();
    void SpawnWordSpaces(Color pageColor);
    Rect BoundsOf(const Grapheme& grapheme) const; // around the middle of the line
    float WidthWithoutLastMark() const;            // a full stop hangs out of the line
    void ShowSlider(bool isShown);
    void RetractSlider();
    void UpdateGraphemeHighlighting();
    bool HasSliderReached(const Grapheme& grapheme) const;
    void SetGraphemeColor(const Grapheme& grapheme, Color color);

    Ref<CanvasText> text;
    Ref<CanvasSlider> slider;
    Ref<CanvasRect> tapLine;
    Ref<Object> orthographyObjects, soundPills; // the marks above letters, and those on the slider
    Asset<GraphemeGraphicRulesSO> graphicRules;
    Asset<ObjectTemplate> soundPillTemplate, wordSpaceTemplate;
    Color highlightColor;

    GraphemeTextData textData;
    float target = 0, shown = -1; // of the slider's value
    bool atLastGrapheme = false;
};
