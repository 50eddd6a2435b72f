#include "app/qvui/TeacherPin.h"

#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/KeyboardHandler.h"
#include "app/qvui/events/LoginEvents.h"
#include "engine/ui/TextField.h"

using Classes = StyleClassConsts;

void TeacherPin::SetVisualElements() {
    form = TopElement->Q("EnterCodeForm");
    error = TopElement->Q("FormSimpleError");
    input = TopElement->Q<TextField>("HiddenInput");
    boxes = form->QAll("PseudoInput");
    // The parent makes room for the keyboard, so that the text above the boxes moves along.
    keyboard = Make<KeyboardHandler>(TopElement->Parent(), form);
    keyboard->RegisterTextField(input);
}

void TeacherPin::RegisterButtonCallbacks() {
    input->On<ValueChanged<std::string>>(
        *this, [this](ValueChanged<std::string>& event) { UpdatePin(event.newValue); });
    form->On<PointerDown>(*this, [this](PointerDown&) {
        if (!isBlocked && pin.size() < boxes.size()) input->Focus();
    });
}

void TeacherPin::UpdatePin(const std::string& typed) {
    if (isBlocked) return;
    std::string digits;
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(digits),
                 [](char c) { return c >= '0' && c <= '9'; });
    if (digits.size() > boxes.size()) return input->SetText(pin); // a pasted PIN may be too long
    if (digits == pin) return;
    pin = digits;
    error->AddClass(Classes::FadeOut);
    ShowDigits();
    if (pin.size() < boxes.size()) return;
    input->Blur();
    SetWaiting(true);
    LoginEvents::TeacherPinEntered(pin);
}

void TeacherPin::ShowDigits() {
    for (size_t i = 0; i < boxes.size(); ++i) {
        boxes[i]->SetClass(Classes::EnterCodePseudoInputHasValue, i < pin.size());
        boxes[i]->SetClass(Classes::PseudoInputFocused, i == pin.size());
    }
}

void TeacherPin::SetWaiting(bool on) {
    const auto spinner = TopElement->Q("IconLoader");
    spinner->SetClass(Classes::FadeOut, !on);
    if (on)
        ButtonExtensions::EnableLoopingAnimation(spinner);
    else
        ButtonExtensions::DisableLoopingAnimation(spinner);
}

void TeacherPin::ResetAndFocus() {
    const int turn = NextTurn();
    SetWaiting(false);
    isBlocked = false;
    pin.clear();
    input->SetText("");
    form->RemoveClass(Classes::EnterCodeSuccess);
    form->RemoveClass(Classes::EnterCodeError);
    error->AddClass(Classes::FadeOut);
    ShowDigits();
    // The focus has to wait, since the page may still close during this frame.
    input->Schedule(*this, [this, turn] {
        if (!IsTurnOver(turn) && pin.empty() && input->IsDisplayed()) input->Focus();
    });
}

void TeacherPin::Blur() {
    NextTurn(); // cancels ResetAndFocus and ShowError, which would open the keyboard again
    input->Blur();
}

void TeacherPin::SetSuccessful() {
    SetWaiting(false);
    form->AddClass(Classes::EnterCodeSuccess);
}

void TeacherPin::SetInvalid() { ShowError().Forget(); }

Task<> TeacherPin::ShowError() {
    int turn = NextTurn();
    isBlocked = true;
    SetWaiting(false);
    input->Blur();
    pin.clear();
    for (auto& box : boxes) box->RemoveClass(Classes::EnterCodePseudoInputHasValue);
    form->AddClass(Classes::EnterCodeError);
    error->RemoveClass(Classes::FadeOut);
    if (co_await Pause(turn, 1000)) ResetAndFocus();
}
