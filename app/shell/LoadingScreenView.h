// LoadingScreenView: a dancing letter beside a tip for the grown-up.
#pragma once

#include "app/qvui/UIView.h"
#include "app/shell/LoadingScreenVariant.h"
#include "engine/ui/Label.h"

class LoadingScreenView : public UIView {
public:
    using UIView::UIView;

    void RenderLoadingScreenContent(LoadingScreenVariant variant, LoadingScreenLabelCategory labelCategory,
                                    const std::string& tipText, const std::string& childName,
                                    const std::string& gender);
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
