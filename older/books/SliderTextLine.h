// SliderTextLine: a line of a book above a slider. Letters light up as the handle reaches them, and those
// that make one sound light up together. Until it's the line's turn, it's on a card that can be tapped.
#pragma once

#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/books/GraphemeTextData.h"

class SliderTextLine : public Script, public PointerHandler {
public:
    Event<> Tapped, SliderMoved;
    Event<> ReadToEnd; // the finger was lifted at the last letter

    // The shorter the page's longest line, the larger the letters.
    void Init(const std::string& text, int largestStringLength, Color pageColor);
    void SetSliderEnabled(bool on); // when disabled, slides back and then disappears

    // The handle glides to the finger.
    void OnPointerDown(const WorldPointer& pointer);
    void OnDragEnd();

    bool AtLastGrapheme() const { return atLastGrapheme; }
    float FontSize() const { return text->style.size; }
    Ref<Object> SliderTooltipAnchor() const { return slider->Handle()->GetObject(); }

    void Fields(Archive& archive) override;

private:
    static constexpr float GlideSpeed = 4.5f, AutoSlideSpeed = 3; // in slider lengths per second
    static constexpr double AutoSlideDelay = 0.1, SliderFadeTime = 0.25;
    static constexpr float DefaultSize = 160; // the font size that the marks are designed for

    void Frame() override;
    void PointerClicked(const WorldPointer&) override { Tapped(); }

    static float FontSizeFor(int largestStringLength);
    void RenderGraphemeGraphics();
    void AddSoundPill(const GraphemeGraphicRule& rule, const Rect& bounds);
    void AddAccent(const GraphemeGraphicRule& rule, const Rect& bounds);
    void SpawnWordSpaces(Color pageColor);
    Rect BoundsOf(const Grapheme& grapheme) const; // relative to the center of the line
    float WidthWithoutLastMark() const;            // punctuation at the end sticks out of the line
    void ShowSlider(bool isShown);
    void ResetSlider();
    void RetractSlider();
    void UpdateGraphemeHighlighting();
    bool HasSliderReached(const Grapheme& grapheme) const;
    void SetGraphemeColor(const Grapheme& grapheme, Color color);

    Ref<CanvasText> text;
    Ref<CanvasSlider> slider;
    Ref<CanvasRect> tapLine;
    Ref<Object> orthographyObjects, soundPills; // the marks above the letters, and those on the slider
    Asset<GraphemeGraphicRulesSO> graphicRules;
    Asset<ObjectTemplate> soundPillTemplate, wordSpaceTemplate;
    Color highlightColor;

    GraphemeTextData textData;
    float targetValue = 0;       // the slider glides there
    float highlightedValue = -1; // the slider's value when the highlighting was last updated
    bool atLastGrapheme = false;
};
