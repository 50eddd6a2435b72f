// LoadingScreenView: a dancing letter next to a tip for the grown-up.
#pragma once

#include "app/qvui/QvColor.h"
#include "app/qvui/UIView.h"
#include "app/shell/LoadingScreenVariant.h"
#include "engine/ui/Label.h"

#include <variant>

enum class TaskType : int32_t;

// What to show between two scenes.
struct LoadingScreenContent {
    LoadingScreenVariant variant = LoadingScreenVariant::Default;
    LoadingScreenLabelCategory labelCategory = LoadingScreenLabelCategory::TryDoing;
    std::string tipText, childName, gender; // the name and gender fill in the tip's placeholders
    // The color that fills the screen, or a task with that color. Only for variants with a rainbow.
    std::variant<QvColor, TaskType> rainbow = QvColor::White;
};

class LoadingScreenView : public UIView {
public:
    using UIView::UIView;

    void RenderLoadingScreenContent(const LoadingScreenContent& content);
    // These fade the page in or out, and raise an event in LoadingScreenEvents when they're done.
    void Show() override { FadeIn().Forget(); }
    void Hide() override { FadeOut().Forget(); }
    Task<> FadeOut();

protected:
    void SetVisualElements() override;

private:
    Task<> FadeIn();
    void SetPillVisibility(LoadingScreenLabelCategory labelCategory); // shows only this label above the tip

    Ref<Element> container, iconLoader;
    Ref<Label> defaultFooter, rewardsFooter;
    LoadingScreenVariant variant = LoadingScreenVariant::Default;
};
