#include "app/grownups/ChoiceView.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

#include <algorithm>

void ChoiceView::RegisterButtonCallbacks() {
    TopElement->On<Click>(*this, [this](Click&) {
        auto choose = [this](const std::string& chosen) {
            SetValue(chosen);
            Changed();
        };
        GrownupZoneEvents::PickerRequested({choices, value, choose});
    });
}

void ChoiceView::SetValue(const std::string& newValue) {
    const bool isInList = std::ranges::find(choices, newValue) != choices.end();
    value = isInList ? newValue : "";
    auto label = TopElement->Q<Label>();
    label->SetText(value.empty() ? placeholder : value);
    label->SetClass("gz-choice__value--none", value.empty());
}

void PickerModalView::RegisterButtonCallbacks() {
    GrownupZoneEvents::PickerRequested.Add(*this, [this](const auto& choice) { Show(choice); });
    TopElement->Q<Button>("PickerModalCloseBtn")->Clicked.Add(*this, [this] { Close(); });
}

void PickerModalView::Show(const GrownupZoneEvents::Choice& choice) {
    isChosen = false;
    auto list = TopElement->Q("PickerModalOptions");
    list->Clear();
    for (const std::string& option : choice.options) {
        auto row = list->Add<Button>();
        row->AddClass("gz-row");
        row->Add<Label>(option)->AddClass("lead");
        auto check = row->Add<Element>();
        check->AddClass("gz-picker__check");
        check->SetDisplayed(option == choice.selected);
        row->Clicked.Add(*this, [this, option, check, choose = choice.choose] {
            if (isChosen) return;
            isChosen = true;
            for (auto& other : TopElement->QAll({}, "gz-picker__check")) other->SetDisplayed(other == check);
            choose(option);
            Close();
        });
    }
    SheetModalView::Show();
}
