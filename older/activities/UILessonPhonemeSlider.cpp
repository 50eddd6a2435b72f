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
    float all = 0, joined = 0;
    for (size_t i = 0; i < graphemes.size(); ++i) {
        const bool isJoined =
            joined == all && slidersGraphemeSet.graphemes[i].phonemeType == PhonemeType::NONE;
        const float width = graphemes[i]->GetObject()->Get<CanvasItem>()->preferredSize.x;
        all += width;
        if (isJoined) joined += width;
    }
    if (joined > 0) wordBar->Get<CanvasRect>()->SetAnchors({.min = {0, 0}, .max = {joined / all, 0}});
}

// --- Letters ---

void UILessonPhonemeSlider::OnSliderValueChanged(float value) {
    if (slidersGraphemeSet.graphemeSetType != GraphemeSetType::ISOLATED) return;
    float all = 0, start = 0;
    for (auto& grapheme : graphemes) all += float(grapheme->GetNumCharactersInPhoneme());
    for (auto& grapheme : graphemes) {
        grapheme->UpdatePhonemeActiveState(value >= start / all);
        start += float(grapheme->GetNumCharactersInPhoneme());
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
    Sequence way;
    way.Wait(startDelay);
    if (changeSpeedAt > 0 && changeSpeedAt < slideTime) {
        const float secondsAfterChange = 2 * (slideTime - changeSpeedAt); // for a full slide at the new speed
        const float change = changeSpeedAt / (secondsAfterChange + changeSpeedAt);
        way.Then(slideTo(change, changeSpeedAt)).Then(slideTo(1, secondsAfterChange * (1 - change)));
    } else {
        way.Then(slideTo(1, slideTime));
    }
    way.SetOwner(*this).SetId(UILessonTaskActivitySystemModeling::Moves).OnComplete([this] {
        StopAutoSlide();
    });
}

void UILessonPhonemeSlider::StopAutoSlide() {
    Tweens::Stop(*this);
    sliderHandObj->SetActive(false);
    ShowSinging(false);
    Slider()->SetValue(0);
}
