#include "older/activities/UIPhonemeSliders.h"

#include "engine/scene/ObjectTemplate.h"

COMPONENT(UIPhonemeSliders)

void UIPhonemeSliders::Fields(Archive& archive) { EACH_FIELD(archive, holder, sliderTemplate); }

void UIPhonemeSliders::Fill(const std::vector<GraphemeSet>& sets, bool areInteractable,
                            bool areShownSeparately) {
    graphemeSets = sets;
    displaySeparately = areShownSeparately;
    const auto slider = Resources::Load<ObjectTemplate>(sliderTemplate);
    for (const GraphemeSet& set : sets) {
        sliders.push_back(slider->Instantiate(holder)->Get<UILessonPhonemeSlider>());
        sliders.back()->Setup(set, areInteractable);
    }
    Show(0);
}

void UIPhonemeSliders::Reset() {
    for (auto& slider : sliders) slider->StopAutoSlide();
    Show(0);
}

void UIPhonemeSliders::Show(size_t slider) {
    if (!displaySeparately) return;
    for (size_t i = 0; i < sliders.size(); ++i) sliders[i]->GetObject()->SetActive(i == slider);
}

ModelingSteps UIPhonemeSliders::Steps(float startDelay, float changeSpeedAt) {
    ModelingSteps steps;
    for (size_t i = 0; i < sliders.size(); ++i) {
        const GraphemeSet& set = graphemeSets[i];
        if (!set.introClip.empty()) steps.push_back({set.introClip, [this, i](float) { Show(i); }});
        if (set.phonemeClip.empty()) continue;
        // Both times count from the beginning of the clip.
        const float delay =
            set.startGraphemeAnimationDelay > 0 ? set.startGraphemeAnimationDelay : startDelay;
        const float speedChange = set.animationSpeedChangeAt > 0 ? set.animationSpeedChangeAt : changeSpeedAt;
        steps.push_back({set.phonemeClip, [this, i, delay, speedChange](float clipLength) {
                             Show(i);
                             const float slideTime = clipLength - delay;
                             const float timeUntilChange = speedChange - delay; // from the slide's start
                             sliders[i]->StartAutoSlide(slideTime, delay, timeUntilChange);
                         }});
    }
    return steps;
}
