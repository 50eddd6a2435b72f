// LoginEvents: signing in.
#pragma once

#include "engine/base/Event.h"

#include <string>

enum class LoginAccountType : int32_t;

struct LoginEvents {
    static inline Event<LoginAccountType> LoginAccountTypeSelected;
    static inline Event<> LoginBackButtonPressed;
    static inline Event<std::string> LoginEmailEntered;
    static inline Event<> LoginEmailCheckPending, LoginEmailSent, EmailNotFound, EmailConnectionError;
    static inline Event<std::string> EmailIncorrectRole; // the message to show
    static inline Event<> GrownupWrongAccountType;       // someone wants to create a teacher account
    static inline Event<> TeacherLoginInvalidPin, DeeplinkLoginInvalidPin, LoginTeacherRequirePin,
        ResendLoginEmail, LoginDialogCancelled, PinCancelled, BackButtonHitOnFirstSlide, CloseRequested,
        SwitchToTeacher, SwitchToGrownup, ShowLogoutPrompt, ConfirmLogout, WelcomeBackContinue,
        WelcomeBackUseDifferentAccount;
    static inline Event<std::string> TeacherPinEntered;
    static inline Event<> TeacherPinValidated;
};
