#include "app/shell/LoadingScreenView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LoadingScreenEvents.h"

void LoadingScreenView::SetVisualElements() {
    container = TopElement->Q("Container");
    iconLoader = TopElement->Q("IconLoader");
    defaultFooter = TopElement->Q<Label>("DefaultVariantFooterLabel");
    rewardsFooter = TopElement->Q<Label>("RewardsVariantFooterLabel");
}

void LoadingScreenView::RenderLoadingScreenContent(const LoadingScreenContent& content) {
    variant = content.variant;
    const auto withChildData = [&](const std::string& text) {
        return ChildDataHelpers::InsertChildData(text, content.childName, content.gender);
    };
    switch (variant) {
    case LoadingScreenVariant::Rewards:
        TopElement->AddClass(StyleClassConsts::LoadingRewards);
        // The label still has its text from the layout, since each loading screen is shown only once.
        rewardsFooter->SetText(withChildData(rewardsFooter->Text()));
        break;
    case LoadingScreenVariant::Blank:
    case LoadingScreenVariant::Rainbow:
        container->SetDisplayed(false);
        break;
    case LoadingScreenVariant::Default:
    case LoadingScreenVariant::DefaultWithRainbowIntro:
    case LoadingScreenVariant::DefaultNoMinimumTime:
        SetPillVisibility(content.labelCategory);
        defaultFooter->SetText(withChildData(content.tipText));
    }
}

void LoadingScreenView::SetPillVisibility(LoadingScreenLabelCategory labelCategory) {
    for (auto& category : NamesOf(labelCategory).All())
        TopElement->Q("Pill" + std::string(category.name))
            ->SetDisplayed(category.value == int(labelCategory));
}

Task<> LoadingScreenView::FadeIn() {
    int turn = NextTurn();
    LoadingScreenEvents::OpeningLoadingScreen();
    UIView::Show();
    if (!co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;
    TopElement->RemoveClass(StyleClassConsts::FadeOut);
    if (variant == LoadingScreenVariant::Rewards) ButtonExtensions::EnableLoopingAnimation(iconLoader);
    if (co_await Transition(turn)) LoadingScreenEvents::OpenedLoadingScreen();
}

Task<> LoadingScreenView::FadeOut() {
    int turn = NextTurn();
    TopElement->AddClass(StyleClassConsts::FadeOut);
    if (!co_await Transition(turn)) co_return;
    UIView::Hide();
    LoadingScreenEvents::ClosedLoadingScreen();
}
