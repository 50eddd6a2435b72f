// UILessonPhonemeSlider: a word above a friend who can be pushed along. Each letter lights up when the friend
// reaches it.
#pragma once

#include "engine/canvas/CanvasSlider.h"
#include "engine/input/PointerHandler.h"
#include "older/lessons/UIGrapheme.h"

class UILessonPhonemeSlider : public Script, public PointerHandler {
public:
    void Setup(const GraphemeSet& graphemeSet, bool isInteractable);

    // Slides on its own, while a hand shows how it's done. If changeSpeedAt is above 0, the slide becomes
    // faster after that many seconds.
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

    Ref<Object> graphemeHolderObj, wordBar; // the bar joins the letters of a word that's read as a whole
    Ref<Object> sliderHandObj;
    std::string graphemeTemplate;
    Sprite sliderActiveSprite, sliderDefaultSprite; // pictures of the friend

    GraphemeSet slidersGraphemeSet;
    std::vector<Ref<UIGrapheme>> graphemes;
};
