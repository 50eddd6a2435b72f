// FormView: a page with fields, and a button below them that sends them. The button is off until there is
// something to send, and turns until the answer comes. Nobody has to wait for it: a page that is left and
// opened again meanwhile can be filled and sent anew. Over an open keyboard the page is as high as the room
// that is left.
#pragma once

#include "app/grownups/ChoiceView.h"
#include "app/qvui/PageView.h"

class Button;
class TextField;

class FormView : public PageView {
public:
    using PageView::PageView;

    // The number of what was sent last. Only its answer concerns what the page holds.
    int Sending() const { return sending; }
    virtual void TakeSuccess() {}
    virtual void TakeRefusal() {}
    // The page is still open: what it holds can be corrected and sent again. After a success it closes.
    void TakeFailure(bool isRefused);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    virtual bool CanBeSent() const = 0;
    virtual std::string Problem() const { return {}; } // why it is not sent after all
    virtual void Send() = 0;
    virtual void Unanswered() {}         // the server may have taken it after all
    void BeginAnew() { SetSent(false); } // whenever the page opens, with its fields filled
    void CheckSaveButton();
    void ExpectNoAnswer() { ++sending; }

    Ref<TextField> Field(const char* name) const;
    static std::string Typed(const Ref<TextField>& field);                    // without blanks around it
    static void Refill(const Ref<TextField>& field, const std::string& text); // if it shows another text
    Held<ChoiceView> Choice(const char* field, std::vector<std::string> choices,
                            std::string placeholder = {}) const;

private:
    void SetSent(bool on);
    void KeepAboveKeyboard();
    void ShowFocused();

    Ref<Button> saveButton;
    ScheduledStep following;
    bool isSent = false;
    int sending = 0;
};
