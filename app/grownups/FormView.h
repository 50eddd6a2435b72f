// FormView: a page with fields, and a button below them that sends them. The button is off until there is
// something to send, and turns until the answer comes. Over an open keyboard the page is as high as the room
// that is left.
#pragma once

#include "app/grownups/ChoiceView.h"
#include "app/qvui/PageView.h"

class Button;
class TextField;

class FormView : public PageView {
public:
    using PageView::PageView;

    // What the form holds can be sent, also once more: the page has just opened, or nobody has taken it.
    void EnableSaveButton() { SetSent(false); }
    // For good: another try needs something else.
    virtual void TakeRefusal() { EnableSaveButton(); }
    bool IsSent() const { return isSent; } // and waits for its answer

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    virtual bool CanBeSent() const = 0;
    virtual std::string Problem() const { return {}; } // why it is not sent after all
    virtual void Send() = 0;
    void CheckSaveButton();

    Ref<TextField> Field(const char* name) const;
    static std::string Typed(const Ref<TextField>& field); // without blanks around it
    Held<ChoiceView> Choice(const char* field, std::vector<std::string> choices,
                            std::string placeholder = {}) const;

private:
    void SetSent(bool on);
    void KeepAboveKeyboard();
    void ShowFocused();

    Ref<Button> saveButton;
    ScheduledStep following;
    bool isSent = false;
};
