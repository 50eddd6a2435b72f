// The slides of a login. What happens on them, they tell over LoginEvents, and hear there how it went.
#pragma once

#include "app/base/DeeplinkParseResult.h"
#include "app/qvui/CarouselItem.h"
#include "app/qvui/KeyboardHandler.h"
#include "app/qvui/TeacherPin.h"

class Button;
class Label;
class TextField;

// Asks whether a parent or a teacher logs in.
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
    void SetAccountType(LoginAccountType type);

    void ItemCameIntoView() override;
    void ItemLeftView() override;
    void HandleDeviceRotated() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void CheckAddress();
    void SetWaiting(bool on);
    void ShowError(const std::string& message);
    void HideError();

    Ref<TextField> field;
    Ref<Button> loginButton;
    Ref<Label> error;
    Held<KeyboardHandler> keyboard;
};

// An email with a link is on its way.
class LoginWaitEmailPressed : public CarouselItem {
public:
    using CarouselItem::CarouselItem;

    void ItemCameIntoView() override;
    void ItemLeftView() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    void LetResendRest(); // so that nobody asks for one email after the other

    ScheduledStep rest;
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
