// FormView: a page with fields, and a button below them that sends them. The button is off until there is
// something to send, and turns while the answer is awaited. Over an open keyboard the page is as high as the
// room that is left.
#pragma once

#include "app/grownups/ChoiceView.h"
#include "app/qvui/PageView.h"

class Button;
class TextField;

class FormView : public PageView {
public:
    using PageView::PageView;

    // The form can be sent again if it still holds something new.
    void EnableSaveButton() { SetWaiting(false); }
    virtual void TakeFailure(bool /*isRefused*/) { EnableSaveButton(); }
    virtual void TakeSuccess() {} // also when the page has been left

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    virtual bool CanBeSent() const = 0;
    virtual std::string Problem() const { return {}; } // why it is not sent after all
    virtual void Send() = 0; // the page then waits until it closes or TakeFailure is called
    void CheckSaveButton();

    Ref<TextField> Field(const char* name) const;
    static std::string Typed(const Ref<TextField>& field); // without blanks around it
    Held<ChoiceView> Choice(const char* field, std::vector<std::string> choices,
                            std::string placeholder = {});

private:
    void SetWaiting(bool on);
    void KeepAboveKeyboard();
    void ShowFocused();

    Ref<Button> saveButton;
    ScheduledStep following;
    bool isWaiting = false;
};
