#include "app/qvui/Toaster.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

void Toaster::RegisterButtonCallbacks() {
    for (auto& button : toast->QAll<Button>()) button->Clicked.Add(*this, [this] { Hide(); });
}

void Toaster::Show(ToasterDataModel model) {
    const int turn = NextTurn();
    onClosed = std::move(model.OnClosedCallback);
    toast->SetClass(StyleClassConsts::ToasterDismiss, model.IsDismissible);
    toast->SetClass(StyleClassConsts::ToasterBanner, model.HasBanner());
    for (auto variant : {ToasterVariant::Default, ToasterVariant::Error}) {
        const std::string kind = EnumName(variant);
        toast->Q("ToasterMessage" + kind)->SetDisplayed(variant == model.Variant);
        toast->Q<Label>("ToasterMessage" + kind + "Label")->SetText(model.Message);
        toast->Q<Label>("BannerButton" + kind + "Label")->SetText(model.BannerButtonText);
    }
    toast->AddClass(StyleClassConsts::ToasterActive);
    if (!model.StaysUntilClosed()) HideLater(turn).Forget();
}

Task<> Toaster::HideLater(int turn) {
    if (co_await Pause(turn, TimeoutInMilliseconds)) Hide();
}

void Toaster::Hide() {
    auto closed = std::move(onClosed);
    Dismiss();
    if (closed) closed(); // the callback comes last, since it may show the next message
}

void Toaster::Dismiss() {
    NextTurn();
    onClosed = nullptr;
    toast->RemoveClass(StyleClassConsts::ToasterActive);
}
