// LoadingScreenView: a dancing letter beside a tip for the grown-up.
#pragma once

#include "app/qvui/QvColor.h"
#include "app/qvui/UIView.h"
#include "app/shell/LoadingScreenVariant.h"
#include "engine/ui/Label.h"

#include <variant>

enum class TaskType : int32_t;

// What lies between two scenes.
struct LoadingScreenContent {
    LoadingScreenVariant variant = LoadingScreenVariant::Default;
    LoadingScreenLabelCategory labelCategory = LoadingScreenLabelCategory::TryDoing;
    std::string tipText, childName, gender;                   // the tip speaks of the child
    std::variant<QvColor, TaskType> rainbow = QvColor::White; // its colour, or the task whose colour it has
};

class LoadingScreenView : public UIView {
public:
    using UIView::UIView;

    void RenderLoadingScreenContent(const LoadingScreenContent& content);
    // Fades in, and reports itself open when it covers the screen; fades out, and reports itself closed.
    void Show() override { FadeIn().Forget(); }
    void Hide() override { FadeOut().Forget(); }
    Task<> FadeOut();

protected:
    void SetVisualElements() override;

private:
    Task<> FadeIn();
    void SetPillVisibility(LoadingScreenLabelCategory labelCategory);

    Ref<Element> container, iconLoader;
    Ref<Label> defaultFooter, rewardsFooter;
    LoadingScreenVariant variant = LoadingScreenVariant::Default;
};
