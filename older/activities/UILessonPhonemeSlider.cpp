#include "older/activities/UILessonPhonemeSlider.h"

#include "engine/canvas/CanvasLayout.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/lessons/UILessonTaskActivitySystemModeling.h"

COMPONENT(UILessonPhonemeSlider)

void UILessonPhonemeSlider::Fields(Archive& archive) {
    EACH_FIELD(archive, graphemeHolderObj, wordBar, sliderHandObj, graphemeTemplate, sliderActiveSprite,
               sliderDefaultSprite);
}

void UILessonPhonemeSlider::Setup(const GraphemeSet& graphemeSet, bool isInteractable) {
    slidersGraphemeSet = graphemeSet;
    const auto tile = Resources::Load<ObjectTemplate>(graphemeTemplate);
    for (const GraphemeInfo& info : graphemeSet.graphemes) {
        graphemes.push_back(tile->Instantiate(graphemeHolderObj)->Get<UIGrapheme>());
        graphemes.back()->Setup(info, graphemeSet.graphemeSetType);
    }
    LayWordBar();
    ShowSinging(false);
    Slider()->interactable = isInteractable;
    Slider()->Changed.Add(*this, [this](float value) { OnSliderValueChanged(value); });
    OnSliderValueChanged(Slider()->Value());
}

// The bar joins the letters that are read as a whole, and stops before letters with their own sound:
// [friend]s.
void UILessonPhonemeSlider::LayWordBar() {
    wordBar->SetActive(slidersGraphemeSet.graphemeSetType == GraphemeSetType::SIGHT_WORD);
    float wordWidth = 0, barWidth = 0;
    bool isJoined = true;
    for (size_t i = 0; i < graphemes.size(); ++i) {
        const float width = graphemes[i]->GetObject()->Get<CanvasItem>()->preferredSize.x;
        if (slidersGraphemeSet.graphemes[i].phonemeType != PhonemeType::NONE) isJoined = false;
        if (isJoined) barWidth += width;
        wordWidth += width;
    }
    if (barWidth > 0)
        wordBar->Get<CanvasRect>()->SetAnchors({.min = {0, 0}, .max = {barWidth / wordWidth, 0}});
}

// --- Letters ---

void UILessonPhonemeSlider::OnSliderValueChanged(float value) {
    // Only letters that are sounded out one by one light up on the way. All others are always lit.
    if (slidersGraphemeSet.graphemeSetType != GraphemeSetType::ISOLATED) return;
    float characterCount = 0;
    for (auto& grapheme : graphemes) characterCount += float(grapheme->GetNumCharactersInPhoneme());
    float charactersBefore = 0;
    for (auto& grapheme : graphemes) {
        grapheme->UpdatePhonemeActiveState(value >= charactersBefore / characterCount);
        charactersBefore += float(grapheme->GetNumCharactersInPhoneme());
    }
}

// --- Dragging ---

void UILessonPhonemeSlider::PointerDown(const WorldPointer&) {
    if (Slider()->IsInteractable()) ShowSinging(true);
}

void UILessonPhonemeSlider::PointerUp(const WorldPointer&) { ShowSinging(false); }

void UILessonPhonemeSlider::ShowSinging(bool isSinging) {
    Handle()->Get<CanvasImage>()->sprite = isSinging ? sliderActiveSprite : sliderDefaultSprite;
}

// --- Sliding automatically ---

void UILessonPhonemeSlider::StartAutoSlide(float slideTime, float startDelay, float changeSpeedAt) {
    StopAutoSlide();
    if (slideTime <= 0) return;
    sliderHandObj->SetActive(true);
    ShowSinging(true);
    const auto slideTo = [this](float end, float seconds) {
        return Tweens::To([this] { return Slider()->Value(); },
                          [this](float value) { Slider()->SetValue(value); }, end, seconds)
            .SetEase(Ease::Linear);
    };
    Sequence slide;
    slide.Wait(startDelay);
    if (changeSpeedAt > 0 && changeSpeedAt < slideTime) {
        // At the new speed, the whole way from 0 to 1 would take twice the remaining time, so the slide can
        // end earlier or later than slideTime.
        const float fullSlideTime = 2 * (slideTime - changeSpeedAt);
        const float changePosition = changeSpeedAt / (fullSlideTime + changeSpeedAt);
        slide.Then(slideTo(changePosition, changeSpeedAt));
        slide.Then(slideTo(1, fullSlideTime * (1 - changePosition)));
    } else {
        slide.Then(slideTo(1, slideTime));
    }
    slide.SetOwner(*this).SetId(UILessonTaskActivitySystemModeling::DemonstrationTweens).OnComplete([this] {
        StopAutoSlide();
    });
}

void UILessonPhonemeSlider::StopAutoSlide() {
    Tweens::Stop(*this);
    sliderHandObj->SetActive(false);
    ShowSinging(false);
    Slider()->SetValue(0);
}
