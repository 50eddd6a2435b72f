// SliderTextLine: a line of a book above a slider. Letters light up as the handle reaches them, and those
// that make one sound light up together. Until it's the line's turn, it's on a card that can be tapped.
#pragma once

#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/books/GraphemeTextData.h"

class SliderTextLine : public Script, public PointerHandler {
public:
    static constexpr float DefaultFontSize = 160; // the size that the marks above the letters are drawn for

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
    float CardHeight() const { return 1.5f * FontSize(); }
    Ref<Object> SliderTooltipAnchor() const { return slider->Handle()->GetObject(); }

    void Fields(Archive& archive) override;

private:
    static constexpr float GlideSpeed = 4.5f, AutoSlideSpeed = 3; // in slider lengths per second
    static constexpr double AutoSlideDelay = 0.1, SliderFadeTime = 0.25;
    static constexpr float CardMargin = 160; // how much wider than its text the card is
    static constexpr float SliderGap = 70;   // between the card's lower edge and the middle of the slider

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
    Ref<CanvasRect> tapLine;                    // the card
    Ref<Object> orthographyObjects, soundPills; // the marks above the letters, and those on the slider
    Asset<GraphemeGraphicRulesSO> graphicRules;
    Asset<ObjectTemplate> soundPillTemplate, wordSpaceTemplate;
    Color highlightColor;

    GraphemeTextData textData;
    float targetValue = 0;       // the value that the slider glides to
    float highlightedValue = -1; // the slider's value when the highlighting was last updated
    bool atLastGrapheme = false;
};
