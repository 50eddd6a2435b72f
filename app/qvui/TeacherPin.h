// TeacherPin: a PIN of six digits, which nobody can read from the screen. LoginEvents::TeacherPinEntered
// tells when it is complete. A wheel then turns, until the page that checks it answers with SetSuccessful or
// SetInvalid.
//
//     <Template name="Pin" layout="Layouts/Components/EnterCode"/>
#pragma once

#include "app/qvui/UIView.h"

class KeyboardHandler;
class TextField;

class TeacherPin : public UIView {
public:
    using UIView::UIView;

    void ResetAndFocus(); // when its page comes into view
    void Blur();          // when it leaves
    void SetSuccessful();
    void SetInvalid(); // begins anew after a second

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Follow(const std::string& typed);
    void ShowDigits();
    void SetWaiting(bool on);
    Task<> ShowError();

    std::string pin;
    bool isBlocked = false;
    Ref<Element> form, error;
    Ref<TextField> input; // out of sight; it has the focus and the keyboard
    std::vector<Ref<Element>> boxes;
    Held<KeyboardHandler> keyboard;
};
