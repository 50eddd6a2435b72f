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

void LoadingScreenView::RenderLoadingScreenContent(LoadingScreenVariant wanted,
                                                   LoadingScreenLabelCategory labelCategory,
                                                   const std::string& tipText, const std::string& childName,
                                                   const std::string& gender) {
    variant = wanted;
    switch (variant) {
    case LoadingScreenVariant::Rewards:
        TopElement->AddClass(StyleClassConsts::LoadingRewards);
        rewardsFooter->SetText(ChildDataHelpers::InsertChildData(rewardsFooter->Text(), childName, gender));
        break;
    case LoadingScreenVariant::Blank:
    case LoadingScreenVariant::Rainbow:
        container->SetDisplayed(false);
        break;
    default:
        SetPillVisibility(labelCategory);
        defaultFooter->SetText(ChildDataHelpers::InsertChildData(tipText, childName, gender));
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
    if (!co_await Pause(turn, 10)) co_return; // it is laid out before it fades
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
