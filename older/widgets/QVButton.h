// QVButton: a button with looks for its states. It shrinks a little under the finger, and its label drops.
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

    // A button that is switched off keeps its selection, and can't get one.
    void SetButtonEnabled() override;
    void SetButtonDisabled() override;
    void SetButtonSelected() override;
    void SetButtonDeselected() override;

    // Whether it moves under the finger; a click depends on the button alone.
    void SetButtonInteractable() { isStill = false; }
    void SetButtonNonInteractable() { isStill = true; }

    void SetLoading(bool isLoading, const std::string& loadingMessage = {});
    void ToggleLoading() { SetLoading(!isShowingLoading); }
    void SetLoadingTrue() { SetLoading(true); }
    void SetCheckmarkEnabled(bool enabled);
    void SetButtonText(const std::string& text);

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

protected:
    void Created() override;
    bool CanBeSelected() const { return !isSelected && IsSwitchedOn(); }
    bool IsSwitchedOn() const { return Button()->interactable; } // whether it is shown or not

private:
    static constexpr float PressedScale = 0.99f, PressedDrop = 3; // the drop is in units of the canvas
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
    bool isPressed = false; // a button that is switched off meanwhile still comes up again
    Vector3 restScale;
    Vector2 restPosition; // of the label
};
