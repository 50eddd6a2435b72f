// Dialog: a page's only dialog. It can show a character next to its text, and reports how it was closed.
//
//     <Template name="Dialog" class="fullscreen" layout="Layouts/Components/Dialog"/>
//
//     dialog = Make<Dialog>(page->Q("Dialog"));
//     dialog->Open({.Title = "Time for a break?",
//                   .FirstButtonText = "Take a break",
//                   .FirstButtonPressedHandler = [this] { GoHome(); },
//                   .ShouldCloseAfterResponse = true}).Forget();
#pragma once

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/UIView.h"
#include "engine/base/Event.h"

class Dialog : public UIView {
public:
    explicit Dialog(Held<Element> topElement) : UIView(std::move(topElement), /*hideOnAwake*/ true) {}

    // Ends once the dialog is in view; the model's handlers tell what was pressed. Replaces any open dialog,
    // whose callback is told that it was closed programmatically.
    Task<> Open(DialogDataModel model);
    Task<> Close(DialogCloseSource source = DialogCloseSource::Programmatic);
    // Lays out the large lesson dialogs once while hidden, so that the first one opens without a delay.
    Task<> ConfigureDialogForLesson();

    // Sets how the open dialog's two buttons look. Open() does this itself, with the types from the model.
    void ConfigureButtons(DialogVariant variant = DialogVariant::Basic,
                          DialogButtonType firstButtonType = DialogButtonType::Default,
                          DialogButtonType secondButtonType = DialogButtonType::Outline);

    void SetCloseButtonVisibility(bool hide); // despite the name, true hides the button
    void SetMilestoneCompleted(bool on);      // shows a star if completed

    // For a first button that starts a longer task, during which the button shows a spinner. The dialog
    // closes if the task succeeds, and can be answered again if it fails. Nothing happens if the dialog was
    // closed or replaced in the meantime.
    Task<> CloseAfterSuccess(Task<bool> task);

    // Shows a spinner in place of the button's text and disables the other buttons while the page processes
    // the answer. The next dialog starts without the spinner. Curriculum dialogs have their own two buttons,
    // and milestones only have the primary one.
    void SetButtonOnePending(bool on) { SetPending("ButtonOne", on); }
    void SetButtonTwoPending(bool on) { SetPending("ButtonTwo", on); }
    void SetButtonOneCurriculumPending(bool on) { SetPending("ButtonOneCurriculum", on); }
    void SetButtonTwoCurriculumPending(bool on) { SetPending("ButtonTwoCurriculum", on); }
    void SetPrimaryButtonPending(bool on) { SetPending("ButtonPrimary", on); }

    // Raised by the open dialog. Opening the next one removes all handlers except those in its model.
    Event<> FirstButtonPressed, SecondButtonPressed, PrimaryButtonPressed, CloseButtonPressed;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Fill();
    void FillTexts();
    void FillButtons();
    void FillButton(const std::string& name, const std::string& text, const std::string& subtitle,
                    DialogButtonIconType icon);
    void FillCharacter();
    void ConfigureButton(std::string_view name, DialogButtonType type);
    void FillCurriculumUpdate();
    void SetText(std::string_view label, const std::string& text);
    void SetPending(std::string_view button, bool on);
    bool Accepts(DialogCloseSource source) const; // whether this way of answering or closing works now
    void Answer(const Event<>& pressed, DialogCloseSource source, bool closes);
    void ResetHandlers(); // removes all except the model's
    Task<> HideAfterFade(int turn);

    // Answered: the page is acting on the pressed button. The dialog can still be dismissed.
    enum class State { Closed, Opening, Open, Answered, Closing };
    State state = State::Closed;
    DialogDataModel model;
    Ref<Element> container;
};
