// LoginCarouselController: the steps of a login, side by side: who it is, the email address, and then the
// link in the email for a parent or the PIN for a teacher.
#pragma once

#include "app/login/LoginSlides.h"
#include "app/qvui/UIController.h"

class LoginCarouselController : public UIController {
public:
    using UIController::UIController;

    void SetEmail(const std::string& email) { emailSlide->SetEmail(email); }
    // These two don't slide there.
    void SkipToEmailEntryScreen() { ShowSlide(EmailSlide, true); }
    void SkipToEmailLoginPendingScreen() { ShowSlide(LastSlide, true); } // a teacher's asks for the PIN

    void SetShouldLogoutOnBack() { shouldLogoutOnBack = true; } // in place of going back
    bool ShouldLogoutOnBack() const { return shouldLogoutOnBack; }
    void ForgetPin() { pinSlide->ItemCameIntoView(); }

protected:
    void InstantiateViews() override;

private:
    enum { AccountTypeSlide, EmailSlide, LastSlide };

    void RegisterEvents();
    void HandleAccountTypeSelected(LoginAccountType type);
    void HandleBackButtonClicked();
    void ShowSlide(int index, bool skipToSlide = false);
    Held<CarouselItem> SlideAt(int index) const;

    Ref<Element> container;
    Held<LoginChoicesView> choicesSlide;
    Held<LoginEnterEmail> emailSlide;
    Held<LoginWaitEmailPressed> waitSlide;
    Held<LoginTeacherEnterPin> pinSlide; // in the place of the one before
    int currentSlideIndex = AccountTypeSlide;
    bool shouldLogoutOnBack = false;
    LoginAccountType accountType = LoginAccountType::Parent;
};
