// Dialog: the only dialog of a page. A character can stand beside its text, and it tells how it was closed.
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
    explicit Dialog(Held<Element> templateContainer) : UIView(std::move(templateContainer), true) {}

    // Takes the place of a question that is open, whose model is told that it was closed by code.
    Task<> Open(DialogDataModel model);
    Task<> Close(DialogCloseSource source = DialogCloseSource::Programmatic);
    // Lays out the large dialogs of lessons once, unseen, so that the first one comes without delay.
    Task<> ConfigureDialogForLesson();

    // How the two buttons look until the next dialog opens.
    void ConfigureButtons(DialogVariant variant = DialogVariant::Basic,
                          DialogButtonType firstButtonType = DialogButtonType::Default,
                          DialogButtonType secondButtonType = DialogButtonType::Outline);

    void SetCloseButtonVisibility(bool hide);
    void SetMilestoneCompleted(bool completed); // with a star

    // For an answer of the first button that takes time. The dialog closes once it is done, and can be
    // answered again if it fails. Who has closed it meanwhile, or opened the next one, isn't disturbed.
    Task<> AwaitButtonOne(Task<bool> isDone);

    // A wheel turns in place of the button's text while the page works on the answer, and the other buttons
    // are off. The next dialog begins without any.
    void SetButtonOnePending(bool on) { SetPending("ButtonOne", on); }
    void SetButtonTwoPending(bool on) { SetPending("ButtonTwo", on); }
    void SetButtonOneCurriculumPending(bool on) { SetPending("ButtonOneCurriculum", on); }
    void SetButtonTwoCurriculumPending(bool on) { SetPending("ButtonTwoCurriculum", on); }
    void SetPrimaryButtonPending(bool on) { SetPending("ButtonPrimary", on); }

    // Raised by the open dialog, with the handlers of its model among others. The next one begins anew.
    Event<> FirstButtonPressed, SecondButtonPressed, PrimaryButtonPressed, CloseButtonPressed;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void Fill();
    void FillButton(const std::string& name, const std::string& text, const std::string& subtitle,
                    DialogButtonIconType icon);
    void ConfigureButton(std::string_view name, DialogButtonType type);
    void FillCurriculumUpdate();
    void SetText(std::string_view label, const std::string& text);
    void SetPending(std::string_view button, bool on);
    void Answer(const Event<>& pressed, DialogCloseSource source, bool closes);
    void HandleButtons(); // by the model alone
    Task<> HideAfterFade(int turn);

    enum class State { Closed, Opening, Open, Answered, Closing }; // Answered: it can still be dismissed
    State state = State::Closed;
    DialogDataModel model;
    Ref<Element> container;
};
