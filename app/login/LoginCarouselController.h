// LoginCarouselController: the steps for logging in, as slides: the account type, the email address, and then
// the emailed link for parents or the PIN for teachers.
#pragma once

#include "app/login/LoginSlides.h"
#include "app/qvui/CarouselView.h"

class LoginCarouselController : public CarouselView<CarouselItem> {
public:
    using CarouselView::CarouselView;

    void SetEmail(const std::string& email) { emailSlide->SetEmail(email); }
    void SetAccountType(LoginAccountType type);
    // These two show their slide without animation. For teachers, the second one asks for the PIN.
    void SkipToEmailEntryScreen() { ShowSlide(EnterEmail, /*skipToSlide*/ true); }
    void SkipToEmailLoginPendingScreen() { ShowSlide(WaitForEmailTapped, /*skipToSlide*/ true); }
    void ReturnToEmailEntry(); // only if it's waiting for the emailed link

    void SetShouldLogoutOnBack() { shouldLogoutOnBack = true; } // instead of going back
    bool ShouldLogoutOnBack() const { return shouldLogoutOnBack; }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    // The last slide is different for parents and teachers.
    enum LoginCarouselScreen {
        ChooseAccountType,
        EnterEmail,
        WaitForEmailTapped,
        EnterPin = WaitForEmailTapped
    };

    void HandleBackButtonClicked();

    Held<LoginChoicesView> choicesSlide;
    Held<LoginEnterEmail> emailSlide;
    Held<LoginWaitEmailPressed> waitSlide;
    Held<LoginTeacherEnterPin> pinSlide;
    bool shouldLogoutOnBack = false;
};
