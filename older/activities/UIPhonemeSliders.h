// UIPhonemeSliders: a page's sound sliders, which can also move on their own, in sync with a voice.
#pragma once

#include "older/activities/ModelingStep.h"
#include "older/activities/UILessonPhonemeSlider.h"

class UIPhonemeSliders : public Script {
public:
    // Shows all sliders at once, or one at a time, starting with the first.
    void Fill(const std::vector<GraphemeSet>& sets, bool areInteractable, bool areShownSeparately);
    void Reset(); // restores the initial state

    // Moves one slider after another. If a word has its own timing, that replaces the page's.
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
