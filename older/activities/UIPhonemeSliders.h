// UIPhonemeSliders: the sound sliders of a page, which can also slide by themselves, in time with a voice.
#pragma once

#include "older/activities/ModelingStep.h"
#include "older/activities/UILessonPhonemeSlider.h"

class UIPhonemeSliders : public Script {
public:
    // Sliders can be moved all at once, or one at a time, beginning with the first.
    void Fill(const std::vector<GraphemeSet>& sets, bool areInteractable, bool areShownSeparately);
    void Reset(); // as they were at the beginning

    // Each slider in turn. What a word says about its times holds before what the page says.
    ModelingSteps Steps(float startDelay, float changeSpeedAt);

    const std::vector<Ref<UILessonPhonemeSlider>>& All() const { return sliders; }

    void Fields(Archive& archive) override;

private:
    void Show(size_t slider);

    Ref<Object> holder;
    std::string sliderTemplate;
    std::vector<GraphemeSet> graphemeSets;
    std::vector<Ref<UILessonPhonemeSlider>> sliders;
    bool displaySeparately = false;
};
