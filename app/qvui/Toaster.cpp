#include "app/qvui/Toaster.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

static constexpr double StaysFor = 5000;

void Toaster::RegisterButtonCallbacks() {
    for (auto& button : toast->QAll<Button>()) button->Clicked.Add(*this, [this] { Hide(); });
}

void Toaster::Show(ToasterDataModel model) {
    NextTurn();
    onClosed = std::move(model.OnClosedCallback);
    isOutdated = std::move(model.IsOutdated);
    bool isBanner = !model.IsDismissible && model.IsBanner && !model.BannerButtonText.empty();
    toast->SetClass(StyleClassConsts::ToasterDismiss, model.IsDismissible);
    toast->SetClass(StyleClassConsts::ToasterBanner, isBanner);
    for (auto variant : {ToasterVariant::Default, ToasterVariant::Error}) {
        const std::string kind = EnumName(variant);
        toast->Q("ToasterMessage" + kind)->SetDisplayed(variant == model.Variant);
        toast->Q<Label>("ToasterMessage" + kind + "Label")->SetText(model.Message);
        toast->Q<Label>("BannerButton" + kind + "Label")->SetText(model.BannerButtonText);
    }
    toast->AddClass(StyleClassConsts::ToasterActive);
    if (!model.IsDismissible && !isBanner) HideLater().Forget();
}

Task<> Toaster::HideLater() {
    if (co_await Pause(NextTurn(), StaysFor)) Hide();
}

void Toaster::Hide() {
    auto closed = std::move(onClosed);
    Dismiss();
    if (closed) closed(); // may show the next one
}

void Toaster::Dismiss() {
    NextTurn();
    onClosed = nullptr;
    isOutdated = nullptr;
    toast->RemoveClass(StyleClassConsts::ToasterActive);
}

void Toaster::DismissIfOutdated() {
    if (isOutdated && isOutdated()) Dismiss();
}
