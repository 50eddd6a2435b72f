// TeacherPin: a field for a six-digit PIN, which is never visible on the screen.
// LoginEvents::TeacherPinEntered is raised when the PIN is complete. A spinner then shows until the page that
// checks the PIN calls SetSuccessful or SetInvalid.
//
//     <Template name="Pin" layout="Layouts/Components/EnterCode"/>
#pragma once

#include "app/qvui/UIView.h"

class KeyboardHandler;
class TextField;

class TeacherPin : public UIView {
public:
    using UIView::UIView;

    void ResetAndFocus(); // call this when its page comes into view
    void Blur();          // call this when its page leaves
    void SetSuccessful();
    void SetInvalid(); // starts over after a second

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void UpdatePin(const std::string& typed);
    void ShowDigits();
    void SetWaiting(bool on);
    Task<> ShowError();

    std::string pin;
    bool isBlocked = false; // while the error for an invalid PIN shows
    Ref<Element> form, error;
    Ref<TextField> input; // not visible; it has the focus and opens the keyboard
    std::vector<Ref<Element>> boxes;
    Held<KeyboardHandler> keyboard;
};
