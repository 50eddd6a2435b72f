// FormView: a page with fields and a button that sends them. The button is disabled until there is something
// to send, and shows a spinner until the answer arrives. When the keyboard opens, the page shrinks to the
// remaining space.
#pragma once

#include "app/grownups/ChoiceView.h"
#include "app/qvui/PageView.h"

class Button;
class TextField;

class FormView : public PageView {
public:
    using PageView::PageView;

    // Ends the wait for an answer. The button is then enabled as soon as there's something to send.
    void EnableSaveButton() { SetAwaitingAnswer(false); }
    // The form was rejected, and retrying needs different input.
    virtual void HandleRefusal() { EnableSaveButton(); }
    bool IsAwaitingAnswer() const { return isAwaitingAnswer; } // true after sending, until the server answers

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    virtual bool CanBeSent() const = 0;                // enables the button
    virtual std::string Problem() const { return {}; } // if there is one, it's shown and nothing is sent
    virtual void Send() = 0;
    void UpdateSaveButton();

    Ref<TextField> Field(const char* name) const;
    static std::string TrimmedText(const Ref<TextField>& field); // without leading or trailing spaces
    Held<ChoiceView> Choice(const char* field, std::vector<std::string> choices,
                            std::string placeholder = {}) const;

private:
    void SetAwaitingAnswer(bool on);
    void FollowKeyboard();
    void StopFollowingKeyboard();
    void KeepAboveKeyboard();
    void ScrollToFocusedField();

    Ref<Button> saveButton;
    ScheduledStep keyboardTracking;
    bool isAwaitingAnswer = false;
};
