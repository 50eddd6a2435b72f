#include "older/activities/UILessonActivitySoundsSlider.h"

#include "older/activities/UIPhonemeSliders.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/TooltipsManager.h"

COMPONENT(UILessonActivitySoundsSlider)
COMPONENT(UILessonActivitySoundsSliderOnboard)

void UILessonActivitySoundsSlider::Fields(Archive& archive) {
    UILessonActivityModeled::Fields(archive);
    EACH_FIELD(archive, sliders);
}

void UILessonActivitySoundsSlider::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivityModeled::Setup(activityOwner, activityInfo);
    // For a demonstration, the page shows one slider at a time, and moves it without the child.
    const bool isDemonstrated = IsSystemModeled();
    sliders->Fill(Info<LessonActivitySoundsSlider>().GraphemeSets, /*areInteractable*/ !isDemonstrated,
                  /*areShownSeparately*/ isDemonstrated);
    for (size_t i = 0; i < sliders->All().size(); ++i)
        sliders->All()[i]->Slider()->Changed.Add(*this, [this, i](float value) {
            if (i == explainedSlider) HideTooltip();
            if (value > 0.95f) ShowTooltip(i + 1);
        });
}

void UILessonActivitySoundsSlider::Activate(bool isAlreadyCompleted) {
    UILessonActivityModeled::Activate(isAlreadyCompleted);
    // The page's own bubbles come first, with a button to close them, unless the child has seen them all.
    const auto& info = Info<LessonActivitySoundsSlider>();
    if (info.ShowTooltipsDismissPrompt && !TooltipsManager::HaveAllTooltipsInListBeenSeen(info.Tooltips))
        TooltipsManager::I()->DismissButtonClickedEvent.Add(*this, [this] { ShowTooltip(0); });
    else
        tooltipWait = After(TooltipDelay, [this] { ShowTooltip(0); });
}

void UILessonActivitySoundsSlider::Deactivate() {
    UILessonActivityModeled::Deactivate();
    TooltipsManager::I()->DismissButtonClickedEvent.RemoveAllOf(*this);
    tooltipWait.Stop();
    HideTooltip();
    sliders->Reset();
}

void UILessonActivitySoundsSlider::ShowTooltip(size_t slider) {
    const auto& tooltips = Info<LessonActivitySoundsSlider>().SliderTooltips;
    if (slider >= tooltips.size() || slider >= sliders->All().size()) return;
    if (TooltipsManager::HaveAllTooltipsInListBeenSeen({tooltips[slider]})) return;
    HideTooltip();
    explainedSlider = slider;
    const Ref<Object> handle = sliders->All()[slider]->Handle();
    tooltip = TooltipsManager::I()->SpawnTooltipOnParent(tooltips[slider], handle);
    // All tooltips have the same size, no matter how large the slider is.
    const float scale = GetObject()->Scale().x / handle->Scale().x;
    tooltip->GetObject()->localScale = {scale, scale, 1};
}

void UILessonActivitySoundsSlider::HideTooltip() {
    if (tooltip) tooltip->Hide(0.3f);
    tooltip = {};
}

ModelingSteps UILessonActivitySoundsSlider::Steps() {
    const auto& info = Info<LessonActivitySoundsSlider>();
    ModelingSteps steps;
    for (const std::string& clip : info.IntroClips) steps.push_back({clip});
    for (auto& step : sliders->Steps(info.StartSliderAnimationDelay, info.AnimationSpeedChangeAt))
        steps.push_back(step);
    return steps;
}

void UILessonActivitySoundsSlider::ShowStart() { sliders->Reset(); }

ModelingSteps UILessonActivitySoundsSliderOnboard::Steps() {
    ModelingSteps steps = UILessonActivitySoundsSlider::Steps();
    for (const std::string& clip : Info<LessonActivitySoundsSliderOnboard>().OutroClips)
        steps.push_back({clip});
    return steps;
}
