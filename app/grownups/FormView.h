// FormView: a page with fields, and a button below them that sends them. The button is off until there is
// something to send, and turns until the answer comes, also if the page is left and opened again meanwhile:
// then the fields can be filled, but not sent yet. Over an open keyboard the page is as high as the room that
// is left.
#pragma once

#include "app/grownups/ChoiceView.h"
#include "app/qvui/PageView.h"

class Button;
class TextField;

class FormView : public PageView {
public:
    using PageView::PageView;

    // Whoever sends what the form holds tells how it went, also when the page has been left.
    void TakeSuccess(); // unless it was opened again, the form rests until then
    void TakeFailure(bool isRefused);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    virtual bool CanBeSent() const = 0;
    virtual std::string Problem() const { return {}; } // why it is not sent after all
    virtual void Send() = 0;                           // the form then waits for TakeSuccess or TakeFailure
    virtual void Sent() {}
    virtual void Refused() {} // unless somebody writes something else by then
    void BeginAnew();         // whenever the fields have been filled
    void CheckSaveButton();

    Ref<TextField> Field(const char* name) const;
    static std::string Typed(const Ref<TextField>& field); // without blanks around it
    Held<ChoiceView> Choice(const char* field, std::vector<std::string> choices,
                            std::string placeholder = {});

private:
    void ShowWaiting();
    void KeepAboveKeyboard();
    void ShowFocused();

    Ref<Button> saveButton;
    ScheduledStep following;
    bool isWaiting = false, hasBegunAnew = false;
};
