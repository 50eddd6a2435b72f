// ChoiceView: a field whose value is chosen from a list, shown by PickerModalView.
#pragma once

#include "app/qvui/SheetModalView.h"
#include "app/qvui/events/GrownupZoneEvents.h"

class ChoiceView : public UIView {
public:
    ChoiceView(Held<Element> field, std::vector<std::string> choices, std::string placeholder)
        : UIView(std::move(field)), choices(std::move(choices)), placeholder(std::move(placeholder)) {}

    const std::string& Value() const { return value; } // empty if none is chosen
    void SetValue(const std::string& newValue);        // anything not in the list becomes ""
    Event<> Changed;

protected:
    void RegisterButtonCallbacks() override;

private:
    const std::vector<std::string> choices;
    const std::string placeholder;
    std::string value;
};

// The sheet with the list. It opens when a field requests it, and closes after the first choice.
class PickerModalView : public SheetModalView {
public:
    using SheetModalView::SheetModalView;

protected:
    void RegisterButtonCallbacks() override;

private:
    using SheetModalView::Show; // private, since there's nothing to show without a list
    void Show(const GrownupZoneEvents::Choice& choice);
    void Close() { HideAsync().Forget(); }

    bool isChosen = false; // the sheet is closing, and ignores more taps
};
