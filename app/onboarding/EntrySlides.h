// Slides of onboarding into which a grown-up types something, and those that are chosen from pictures.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/qvui/AvatarChoiceView.h"
#include "app/qvui/KeyboardHandler.h"

class Button;
class Label;
class TextField;

// A field that takes the focus when its slide comes into view, and a button that hands its text over.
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
    // While the server looks at what was typed. Any refusal ends it.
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

    void SetSkipButtonVisible(bool on); // the button is not there at first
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
    void SetVisualElements() override; // in any order, with "Other" at the end

private:
    void AddButton(const std::string& response, const std::string& text);
    std::vector<Ref<Button>> responseButtons;
};
