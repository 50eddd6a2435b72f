// The login slides. They use LoginEvents to report what the user does and to find out the result.
#pragma once

#include "app/base/DeeplinkParseResult.h"
#include "app/qvui/CarouselItem.h"
#include "app/qvui/KeyboardHandler.h"
#include "app/qvui/TeacherPin.h"

class Button;
class Label;
class TextField;

// Asks whether a parent or a teacher is logging in.
class LoginChoicesView : public CarouselItem {
public:
    using CarouselItem::CarouselItem;
    void SetAccountType(LoginAccountType type);

protected:
    void RegisterButtonCallbacks() override;

private:
    LoginAccountType accountType = LoginAccountType::Parent;
};

class LoginEnterEmail : public CarouselItem {
public:
    using CarouselItem::CarouselItem;
    static constexpr const char* NoAnswer =
        "We're having trouble connecting. Please check your internet connection.";

    void SetEmail(const std::string& email);
    void SetAccountType(LoginAccountType type); // changes the picture and the texts

    void ItemCameIntoView() override;
    void ItemLeftView() override;
    void HandleDeviceRotated() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void CheckAddress();
    void SetWaiting(bool on);
    void FailWith(const std::string& message); // stops waiting and shows the error
    void HideError();

    Ref<TextField> field;
    Ref<Button> loginButton;
    Ref<Label> error;
    Held<KeyboardHandler> keyboard;
};

// Waits for the parent to open the link in the email.
class LoginWaitEmailPressed : public CarouselItem {
public:
    using CarouselItem::CarouselItem;

    void ItemCameIntoView() override;
    void ItemLeftView() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    void PauseResending(); // so that nobody keeps requesting emails

    ScheduledStep resendingPause;
};

class LoginTeacherEnterPin : public CarouselItem {
public:
    using CarouselItem::CarouselItem;

    void ItemCameIntoView() override;
    void ItemLeftView() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    Held<TeacherPin> pin;
};
