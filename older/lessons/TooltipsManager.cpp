#include "older/lessons/TooltipsManager.h"

#include "app/base/PrefsUtil.h"
#include "engine/base/Log.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(TooltipsManager)

void TooltipsManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, tooltipTemplate, blurPanel, dismissButton);
}

Ref<Tooltip> TooltipsManager::SpawnTooltip(const TooltipInfo& tooltipInfo, const Ref<Object>& searchRoot) {
    if (const Ref<Object> part = searchRoot->Find(tooltipInfo.parentName))
        return SpawnTooltipOnParent(tooltipInfo, part);
    Log::Error("'{}' has no part '{}' to explain", searchRoot->name, tooltipInfo.parentName);
    return {};
}

Ref<Tooltip> TooltipsManager::SpawnTooltipOnParent(const TooltipInfo& tooltipInfo,
                                                   const Ref<Object>& parent) {
    const auto tooltip =
        Resources::Load<ObjectTemplate>(tooltipTemplate)->Instantiate(parent)->Get<Tooltip>();
    tooltip->GetObject()->name = "Tooltip (" + tooltipInfo.parentName + ")";
    tooltip->Show(tooltipInfo);
    tooltips.push_back(tooltip);
    return tooltip;
}

bool TooltipsManager::HaveAllTooltipsInListBeenSeen(const std::vector<TooltipInfo>& list) {
    return std::ranges::all_of(
        list, [](auto& info) { return PrefsUtil::HasLessonTaskTooltipBeenSeen(info.tooltipText); });
}

void TooltipsManager::HideAllTooltips() {
    for (auto& tooltip : std::exchange(tooltips, {}))
        if (tooltip) tooltip->Hide(0.3f);
}

void TooltipsManager::Fade(const Ref<CanvasGroup>& group, float from, float to, double seconds) {
    Tweens::Stop(*group);
    group->GetObject()->SetActive(true);
    group->alpha = from;
    ObjectTweens::Fade(group, to, seconds).OnComplete([group, to] { group->GetObject()->SetActive(to > 0); });
}

void TooltipsManager::SetBlurPanelColor(Color color) {
    blurPanel->GetObject()->Get<CanvasImage>()->color = color.WithAlpha(0.4f); // the page shows through
}

void TooltipsManager::ShowBlurPanel() { Fade(blurPanel, 0, 0.7f, 0.3); }

void TooltipsManager::ShowDismissButton(const RectPosition& position, std::function<void()> onClick) {
    const Ref<Object> object = dismissButton->GetObject();
    position.Apply(object->Get<CanvasRect>());
    const auto button = object->Get<CanvasButton>();
    button->Clicked.Clear();
    button->Clicked.Add(*this, std::move(onClick));
    button->Clicked.Add(*this, [this] { DismissButtonClickedEvent(); });
    Fade(dismissButton, 0, 1, 0.5);
    const float finalY = object->localPosition.y;
    object->localPosition.y -= 50;
    ObjectTweens::LocalPosition(object, &Vector3::y, finalY, 0.6).SetEase(Ease::OutElastic);
}

void TooltipsManager::HideDismissPrompt() {
    for (auto& group : {dismissButton, blurPanel})
        if (group->GetObject()->IsActiveSelf()) Fade(group, group->alpha, 0, 0.3);
}
