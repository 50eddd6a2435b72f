// LoginCarouselController: the steps of a login, side by side: who it is, the email address, and then the
// link in the email for a parent or the PIN for a teacher.
#pragma once

#include "app/login/LoginSlides.h"
#include "app/qvui/UIController.h"

// The last two are one slide's place: parents wait for an email there, teachers type their PIN.
enum class LoginCarouselScreen { ChooseAccountType, EnterEmail, WaitForEmailTapped, EnterPin };

class LoginCarouselController : public UIController {
    using enum LoginCarouselScreen;

public:
    using UIController::UIController;

    void SetEmail(const std::string& email);
    void SetAccountType(LoginAccountType type);
    // These two show their slide at once, without sliding there.
    void SkipToEmailEntryScreen() { ShowSlide(EnterEmail, true); }
    void SkipToEmailLoginPendingScreen() { // for a teacher it asks for the PIN
        ShowSlide(pinSlide->IsHidden() ? WaitForEmailTapped : EnterPin, true);
    }
    void ReturnToEmailEntry(); // if it waits for a link that won't come

    void SetShouldLogoutOnBack() { shouldLogoutOnBack = true; } // in place of going back
    bool ShouldLogoutOnBack() const { return shouldLogoutOnBack; }
    void ForgetPin() { pinSlide->ItemCameIntoView(); }

protected:
    void InstantiateViews() override;

private:
    void RegisterEvents();
    void HandleBackButtonClicked();
    void ShowSlide(LoginCarouselScreen screen, bool skipToSlide = false);
    Held<CarouselItem> ActiveSlide() const;
    std::string PositionClass() const;

    Ref<Element> container;
    Held<LoginChoicesView> choicesSlide;
    Held<LoginEnterEmail> emailSlide;
    Held<LoginWaitEmailPressed> waitSlide;
    Held<LoginTeacherEnterPin> pinSlide;
    LoginCarouselScreen currentScreen = ChooseAccountType;
    bool shouldLogoutOnBack = false;
};
