// QVButton: a button with a different look for each state. While pressed, it shrinks slightly, and its label
// moves down.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"
#include "engine/motion/Tween.h"

class IQVButton {
public:
    virtual ~IQVButton() = default;

    virtual void SetButtonEnabled() = 0;
    virtual void SetButtonDisabled() = 0;
    virtual void SetButtonSelected() = 0;
    virtual void SetButtonDeselected() = 0;
};

class QVButton : public Script, public PointerHandler, public IQVButton {
public:
    const std::string& ButtonIDText() const { return buttonID; }
    Ref<CanvasButton> Button() const { return GetObject()->Get<CanvasButton>(); }

    // Disabled buttons can't be selected or deselected.
    void SetButtonEnabled() override;
    void SetButtonDisabled() override;
    void SetButtonSelected() override;
    void SetButtonDeselected() override;

    // Whether the button moves when pressed. This doesn't affect whether it can be clicked.
    void SetButtonInteractable() { isStill = false; }
    void SetButtonNonInteractable() { isStill = true; }

    void SetLoading(bool isLoading, const std::string& loadingMessage = {});
    void ToggleLoading() { SetLoading(!isShowingLoading); }
    void SetLoadingTrue() { SetLoading(true); }
    void SetCheckmarkEnabled(bool on);
    void SetButtonText(const std::string& text);

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

protected:
    void Created() override;
    bool CanBeSelected() const { return !isSelected && IsSwitchedOn(); }
    bool IsSwitchedOn() const { return Button()->interactable; } // true even for a hidden button

private:
    static constexpr float PressedScale = 0.99f, PressedDrop = 3; // PressedDrop is in canvas units
    static constexpr double PressSeconds = 0.2, BounceSeconds = 0.4, SpinnerDegreesPerSecond = -250;

    void Frame() override;
    void PointerDown(const WorldPointer&) override;
    void PointerUp(const WorldPointer&) override;
    void PointerEntered(const WorldPointer&) override { isPointerInside = true; }
    void PointerLeft(const WorldPointer&) override { isPointerInside = false; }

    void SetTextColor(Color color);
    void ShowSelection(bool on);
    Tween ScaleTo(float share, double seconds);

    std::string buttonID;
    Ref<CanvasRect> textContainer;
    Ref<CanvasText> loadingText, primaryText;
    std::vector<Ref<CanvasText>> alternateTexts;
    Ref<CanvasImage> activeCheckmarkImage, loadingCircle, buttonIcon;
    Ref<Object> checkmarkIcon, scaleTarget;
    Sprite defaultStateSprite, pressedStateSprite, activeStateSprite;
    Color defaultStateColor, activeStateColor, disabledStateColor;

    bool isSelected = false, isShowingLoading = false, isPointerInside = false, isStill = false;
    bool isPressed = false; // stays true if the button is disabled while pressed, so that it comes up again
    Vector3 restScale;
    Vector2 restPosition; // the label's position
};
