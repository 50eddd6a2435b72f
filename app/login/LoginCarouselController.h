// LoginCarouselController: the steps of a login, side by side: who it is, the email address, and then the
// link in the email for a parent or the PIN for a teacher.
#pragma once

#include "app/login/LoginSlides.h"
#include "app/qvui/CarouselView.h"

class LoginCarouselController : public CarouselView<CarouselItem> {
public:
    using CarouselView::CarouselView;

    void SetEmail(const std::string& email) { emailSlide->SetEmail(email); }
    void SetAccountType(LoginAccountType type);
    // These two show their slide at once, without sliding there.
    void SkipToEmailEntryScreen() { ShowSlide(EnterEmail, true); }
    void SkipToEmailLoginPendingScreen() { ShowSlide(WaitForEmailTapped, true); } // or to a teacher's PIN
    void ReturnToEmailEntry(); // if it waits for a link that won't come

    void SetShouldLogoutOnBack() { shouldLogoutOnBack = true; } // in place of going back
    bool ShouldLogoutOnBack() const { return shouldLogoutOnBack; }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    // The last slide is another one for parents than for teachers.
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
