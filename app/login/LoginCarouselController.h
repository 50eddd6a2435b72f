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
    // Show the slide for the email address, or the last slide, without animation. For teachers, the last
    // slide asks for the PIN.
    void SkipToEmailEntryScreen() { ShowSlide(EnterEmail, /*skipToSlide*/ true); }
    void SkipToEmailLoginPendingScreen() { ShowSlide(WaitForEmailTapped, /*skipToSlide*/ true); }
    void ReturnToEmailEntry(); // does nothing unless the slide that waits for the emailed link is in view

    // Makes the back button ask whether to log out, instead of going back.
    void SetShouldLogoutOnBack() { shouldLogoutOnBack = true; }
    bool ShouldLogoutOnBack() const { return shouldLogoutOnBack; }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    // On the last slide, parents are asked to tap the link in their email, and teachers to enter a PIN.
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
