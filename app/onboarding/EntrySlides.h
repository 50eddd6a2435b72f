// Onboarding slides where a grown-up types, chooses an avatar or says how they heard about the app. They send
// the answers through FtueEvents.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/KeyboardHandler.h"

class Button;
class Label;
class TextField;

// A text field that gets focus when its slide appears, and a button that submits it.
class FtuePageTextEntry : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

    void ItemCameIntoView() override;
    void HandleDeviceRotated() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

    virtual void HandleTyped(const std::string& text);
    virtual void Submit() = 0;
    virtual bool TakesFocus() const { return true; }
    // On while the server checks the input. FtueEvents::ServerError turns it off.
    virtual void SetWaiting(bool on);

    Ref<TextField> field;
    Ref<Button> continueButton;

private:
    Held<KeyboardHandler> keyboard;
};

class FtuePageNameEntry : public FtuePageTextEntry {
public:
    FtuePageNameEntry(Held<Element> topElement, std::string analyticName, bool ofGrownup = false)
        : FtuePageTextEntry(std::move(topElement), std::move(analyticName)), isGrownup(ofGrownup) {}

    void HideTipLabel();

protected:
    void RegisterButtonCallbacks() override;
    void Submit() override;

private:
    const bool isGrownup;
};

class FtuePageClassJoinCodeEntry : public FtuePageTextEntry {
public:
    using FtuePageTextEntry::FtuePageTextEntry;
    void ItemCameIntoView() override;

protected:
    void RegisterButtonCallbacks() override;
    void Submit() override;
    void SetWaiting(bool on) override;
};

class FtuePageEmailEntry : public FtuePageTextEntry {
public:
    using FtuePageTextEntry::FtuePageTextEntry;

    void SetSkipButtonVisible(bool on); // hidden at first
    void ItemCameIntoView() override;
    void ItemLeftView() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void HandleTyped(const std::string& text) override;
    void Submit() override;
    bool TakesFocus() const override;
    void SetWaiting(bool on) override;

private:
    Ref<Button> skipButton;
};

class FtuePageAvatarSelect : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void SetVisualElements() override;

private:
    Held<AvatarChoiceView> avatars;
};

class FtuePageHowDidYouHear : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void SetVisualElements() override; // in random order, with "Other" last

private:
    void AddButton(const std::string& response, const std::string& text);
    std::vector<Ref<Button>> responseButtons;
};
