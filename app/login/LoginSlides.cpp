#include "app/login/LoginSlides.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/Website.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LoginEvents.h"
#include "engine/device/Device.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"

using enum LoginAccountType;
using Classes = StyleClassConsts;

// --- Account type ---

void LoginChoicesView::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("LoginChoiceParents"), [this] { SetAccountType(Parent); });
    WhenTapped(TopElement->Q("LoginChoiceTeachers"), [this] { SetAccountType(Teacher); });
    WhenTapped(TopElement->Q("ButtonContinueToLogin"),
               [this] { LoginEvents::LoginAccountTypeSelected(accountType); });
    WhenTapped(TopElement->Q("QuorvelLink"), [] {
        GrownupGateSpawner::I().SpawnGrownupGate([] { Device::I().OpenUrl(Website::ForTeachers); },
                                                 GrownupGateAnalyticsDestination::TeachersWebpageAccess,
                                                 /*fireCallbackEarly*/ false);
    });
}

void LoginChoicesView::SetAccountType(LoginAccountType type) {
    accountType = type;
    TopElement->Q("LoginChoiceParents")->SetClass(Classes::RadioButtonActive, type == Parent);
    TopElement->Q("LoginChoiceTeachers")->SetClass(Classes::RadioButtonActive, type == Teacher);
}

// --- The email address ---

void LoginEnterEmail::SetVisualElements() {
    field = TopElement->Q<TextField>("EmailTextField");
    loginButton = TopElement->Q<Button>("SendMeLoginButton");
    error = TopElement->Q<Label>("FormSimpleError");
    // The keyboard pushes up everything on the sheet, not just this slide. Otherwise, the back button would
    // stay where it is and cover the email address.
    keyboard = Make<KeyboardHandler>(TopElement->PanelRoot()->Q("SafeArea"), loginButton);
    keyboard->RegisterTextField(field);
    SetAccountType(Parent);
}

void LoginEnterEmail::RegisterButtonCallbacks() {
    field->On<ValueChanged<std::string>>(*this, [this](ValueChanged<std::string>&) { CheckAddress(); });
    WhenTappedEvenWhileTyping(loginButton, [this] {
        HideError();
        LoginEvents::LoginEmailEntered(field->Text());
    });

    LoginEvents::LoginEmailCheckPending.Add(*this, [this] { SetWaiting(true); });
    LoginEvents::EmailNotFound.Add(*this, [this] {
        FailWith("No account found. Please ensure your email was entered correctly.");
        loginButton->SetEnabled(false); // until the email address changes
    });
    LoginEvents::EmailConnectionError.Add(*this, [this] { FailWith(NoAnswer); });
    LoginEvents::EmailIncorrectRole.Add(*this, [this](const std::string& message) { FailWith(message); });
    LoginEvents::DeeplinkLoginInvalidPin.Add(*this, [this] { FailWith("Incorrect PIN. Try again."); });
    LoginEvents::GrownupWrongAccountType.Add(*this, [this] { SetWaiting(false); });
    LoginEvents::LoginDialogCancelled.Add(*this, [this] { SetWaiting(false); });
}

void LoginEnterEmail::SetEmail(const std::string& email) { field->SetText(email); }

void LoginEnterEmail::SetAccountType(LoginAccountType type) {
    TopElement->Q("LoginImageParent")->SetDisplayed(type == Parent);
    TopElement->Q("LoginImageTeacher")->SetDisplayed(type == Teacher);
    TopElement->Q<Label>("LoginLabel")
        ->SetText(type == Parent ? "Log in as a Parent" : "Log in as a Teacher");
    loginButton->Q<Label>()->SetText(type == Parent ? "Send me a login link" : "Log In");
}

void LoginEnterEmail::ItemCameIntoView() {
    CarouselItem::ItemCameIntoView();
    SetWaiting(false);
}

void LoginEnterEmail::ItemLeftView() {
    CarouselItem::ItemLeftView();
    field->Blur();
    HideError();
}

void LoginEnterEmail::HandleDeviceRotated() {
    if (keyboard->IsKeyboardVisible()) field->Focus();
}

void LoginEnterEmail::CheckAddress() {
    const std::string address = field->Text();
    field->Parent()->Q("EmailTextFieldPlaceholder")->SetDisplayed(address.empty());
    HideError();
    loginButton->SetEnabled(HelpersAndExtensions::IsValidEmail(address));
}

void LoginEnterEmail::SetWaiting(bool on) {
    field->SetEnabled(!on); // the address can't be changed while the server checks it
    ButtonExtensions::SetWaiting(loginButton, on);
    if (!on) CheckAddress();
}

void LoginEnterEmail::FailWith(const std::string& message) {
    SetWaiting(false);
    field->AddClass(Classes::TextFieldError);
    error->SetText(Literal(message));
    error->RemoveClass(Classes::FadeOut);
}

void LoginEnterEmail::HideError() {
    field->RemoveClass(Classes::TextFieldError);
    error->AddClass(Classes::FadeOut);
}

// --- The link in the email ---

void LoginWaitEmailPressed::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("ResendEmailLabel"), [this] {
        PauseResending();
        LoginEvents::ResendLoginEmail();
    });
}

void LoginWaitEmailPressed::ItemCameIntoView() {
    CarouselItem::ItemCameIntoView();
    ButtonExtensions::EnableLoopingAnimation(TopElement->Q("IconLoader"));
    PauseResending();
}

void LoginWaitEmailPressed::ItemLeftView() {
    CarouselItem::ItemLeftView();
    ButtonExtensions::DisableLoopingAnimation(TopElement->Q("IconLoader"));
}

void LoginWaitEmailPressed::PauseResending() {
    static constexpr double PauseInMilliseconds = 3000;
    const auto resendLabel = TopElement->Q("ResendEmailLabel");
    resendLabel->SetEnabled(false);
    resendLabel->AddClass(Classes::FadeOut);
    const auto resume = [resendLabel] {
        resendLabel->SetEnabled(true);
        resendLabel->RemoveClass(Classes::FadeOut);
    };
    resendingPause.Cancel();
    resendingPause = TopElement->Schedule(*this, resume, PauseInMilliseconds);
}

// --- The PIN ---

void LoginTeacherEnterPin::SetVisualElements() { pin = Make<TeacherPin>(TopElement->Q("EnterCode")); }

void LoginTeacherEnterPin::RegisterButtonCallbacks() {
    LoginEvents::TeacherPinValidated.Add(*this, [this] { pin->SetSuccessful(); });
    LoginEvents::TeacherLoginInvalidPin.Add(*this, [this] { pin->SetInvalid(); });
}

void LoginTeacherEnterPin::ItemCameIntoView() {
    CarouselItem::ItemCameIntoView();
    pin->ResetAndFocus();
}

void LoginTeacherEnterPin::ItemLeftView() {
    CarouselItem::ItemLeftView();
    pin->Blur();
}
