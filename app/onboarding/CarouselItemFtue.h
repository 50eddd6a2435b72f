// CarouselItemFtue: one slide of onboarding. It heeds taps only while it is in view, and a button named
// "ContinueButton" leads on to the next slide. What a slide learns, it tells over FtueEvents.
#pragma once

#include "app/qvui/CarouselItem.h"

class Button;

struct FtueWaiting {
    // A button whose request is under way: a wheel turns in it, and after a while a label named "SlowLabel"
    // beside it says that it takes long.
    static void Set(const Ref<Button>& button, bool on);
};

class CarouselItemFtue : public CarouselItem {
public:
    CarouselItemFtue(Held<Element> topElement, std::string analyticName)
        : CarouselItem(std::move(topElement)), AnalyticName(std::move(analyticName)) {}

    const std::string AnalyticName;
    bool InputEnabled = false; // while it is in view

    void ItemCameIntoView() override { InputEnabled = true; }
    void ItemLeftView() override { InputEnabled = false; }

protected:
    void RegisterButtonCallbacks() override;
    virtual void HandleContinueButtonClicked();

    void WhenTapped(const Ref<Element>& element, std::function<void()> action);
    // For buttons below a text field: they move when the keyboard closes, and stay under the finger.
    void WhenTappedWhileTyping(const Ref<Element>& element, std::function<void()> action);
    std::string Prompt() const; // the question as it is shown
};
