#include "app/qvui/Toaster.h"

#include "engine/base/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

#include <algorithm>

static constexpr double StaysFor = 5; // seconds

void Toaster::RegisterButtonCallbacks() {
    for (auto& button : toast->QAll<Button>()) button->Clicked.Add(*this, [this] { Hide(); });
}

// What stays comes last: the next message would take its place at once.
void Toaster::Show(ToasterDataModel model) {
    if (waiting.empty() && CanBeRead()) return Present(model);
    const bool isFirst = waiting.empty();
    const auto place =
        model.Stays() ? waiting.end() : std::ranges::find_if(waiting, &ToasterDataModel::Stays);
    waiting.insert(place, std::move(model));
    if (isFirst) PresentWaiting().Forget();
}

Task<> Toaster::PresentWaiting() {
    while (!waiting.empty()) {
        co_await Until([this] { return !IsAlive() || (CanBeRead() && !leavesByItself); });
        if (!IsAlive() || waiting.empty()) co_return;
        const ToasterDataModel next = std::move(waiting.front());
        waiting.pop_front();
        Present(next);
    }
}

void Toaster::Present(const ToasterDataModel& model) {
    NextTurn();
    onClosed = model.OnClosedCallback;
    isOutdated = model.IsOutdated;
    leavesByItself = !model.Stays();
    toast->SetClass(StyleClassConsts::ToasterDismiss, model.IsDismissible);
    toast->SetClass(StyleClassConsts::ToasterBanner, model.HasBanner());
    for (auto variant : {ToasterVariant::Default, ToasterVariant::Error}) {
        const std::string kind = EnumName(variant);
        toast->Q("ToasterMessage" + kind)->SetDisplayed(variant == model.Variant);
        toast->Q<Label>("ToasterMessage" + kind + "Label")->SetText(model.Message);
        toast->Q<Label>("BannerButton" + kind + "Label")->SetText(model.BannerButtonText);
    }
    toast->AddClass(StyleClassConsts::ToasterActive);
    if (leavesByItself) HideLater().Forget();
}

// A message that was covered begins anew.
Task<> Toaster::HideLater() {
    const int turn = NextTurn();
    double since = Clock::UnscaledTime();
    co_await Until([this, turn, &since] {
        if (IsOver(turn)) return true;
        if (!CanBeRead()) since = Clock::UnscaledTime();
        return Clock::UnscaledTime() >= since + StaysFor;
    });
    if (!IsOver(turn)) Hide();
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
    leavesByItself = false;
    toast->RemoveClass(StyleClassConsts::ToasterActive);
}

void Toaster::DismissIfOutdated() {
    std::erase_if(waiting, [](auto& model) { return model.IsOutdated && model.IsOutdated(); });
    if (isOutdated && isOutdated()) Dismiss();
}
