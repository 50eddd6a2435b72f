// UILessonPhonemeSlider: a word over a friend that is pushed along below it. Each letter lights up when the
// friend reaches it.
#pragma once

#include "engine/canvas/CanvasSlider.h"
#include "engine/input/PointerHandler.h"
#include "older/lessons/UIGrapheme.h"

class UILessonPhonemeSlider : public Script, public PointerHandler {
public:
    void Setup(const GraphemeSet& graphemeSet, bool isInteractable);

    // Slides by itself, with a hand. After a change of speed it is slower.
    void StartAutoSlide(float slideTime, float startDelay, float changeSpeedAt);
    void StopAutoSlide();

    Ref<CanvasSlider> Slider() const { return GetObject()->Get<CanvasSlider>(); }
    Ref<Object> Handle() const { return Slider()->Handle()->GetObject(); }

    void Fields(Archive& archive) override;

private:
    void LayWordBar();
    void PointerDown(const WorldPointer&) override;
    void PointerUp(const WorldPointer&) override;
    void OnSliderValueChanged(float value);
    void ShowSinging(bool isSinging);

    Ref<Object> graphemeHolderObj, wordBar; // a bar joins the letters of a word that is read as a whole
    Ref<Object> sliderHandObj;
    std::string graphemeTemplate;
    Sprite sliderActiveSprite, sliderDefaultSprite; // of the friend

    GraphemeSet slidersGraphemeSet;
    std::vector<Ref<UIGrapheme>> graphemes;
};
