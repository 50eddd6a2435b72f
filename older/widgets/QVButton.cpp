#include "older/widgets/QVButton.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/motion/ObjectTweens.h"
#include "older/widgets/InteractionSettings.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(QVButton)

const Messages& QVButton::Handlers() const {
    static const Messages all{{"ToggleLoading", &QVButton::ToggleLoading},
                              {"SetLoadingTrue", &QVButton::SetLoadingTrue},
                              {"SetCheckmarkEnabled", &QVButton::SetCheckmarkEnabled}};
    return all;
}

void QVButton::Fields(Archive& archive) {
    EACH_FIELD(archive, buttonID, textContainer, loadingText, primaryText, alternateTexts,
               activeCheckmarkImage, loadingCircle, buttonIcon, checkmarkIcon, scaleTarget,
               defaultStateSprite, pressedStateSprite, activeStateSprite, defaultStateColor, activeStateColor,
               disabledStateColor);
}

void QVButton::Created() {
    restScale = scaleTarget->localScale;
    restPosition = textContainer->AnchoredPosition();
    if (IsSwitchedOn())
        SetButtonEnabled();
    else
        SetButtonDisabled();
}

void QVButton::SetTextColor(Color color) {
    if (primaryText) primaryText->color = color;
    for (auto& text : alternateTexts) text->color = color;
}

void QVButton::SetButtonEnabled() {
    SetTextColor(defaultStateColor);
    Button()->interactable = true;
}

void QVButton::SetButtonDisabled() {
    SetTextColor(disabledStateColor);
    Button()->interactable = false;
}

void QVButton::SetButtonSelected() {
    if (CanBeSelected()) ShowSelection(true);
}

void QVButton::SetButtonDeselected() {
    if (IsSwitchedOn()) ShowSelection(false);
}

void QVButton::ShowSelection(bool on) {
    isSelected = on;
    UIHelpers::Show(activeCheckmarkImage, on);
    Button()->Background()->sprite = on ? activeStateSprite : defaultStateSprite;
    const Color color = on ? activeStateColor : defaultStateColor;
    SetTextColor(color);
    if (buttonIcon) buttonIcon->color = color;
}

void QVButton::SetLoading(bool isLoading, const std::string& loadingMessage) {
    isShowingLoading = isLoading;
    Button()->interactable = !isLoading;
    UIHelpers::Show(textContainer, !isLoading);
    UIHelpers::Show(loadingCircle, isLoading);
    UIHelpers::Show(loadingText, isLoading && !loadingMessage.empty());
    if (loadingText && !loadingMessage.empty()) loadingText->text = loadingMessage;
}

void QVButton::SetCheckmarkEnabled(bool on) { checkmarkIcon->SetActive(on); }

void QVButton::SetButtonText(const std::string& text) {
    if (!primaryText) return Log::Info("No text on this button");
    primaryText->text = text;
}

void QVButton::Frame() {
    if (!isShowingLoading) return;
    auto circle = loadingCircle->GetObject();
    circle->SetLocalRotation(circle->LocalRotation() + float(SpinnerDegreesPerSecond * Clock::FrameLength()));
}

Tween QVButton::ScaleTo(float share, double seconds) {
    Tweens::Stop(*scaleTarget);
    return ObjectTweens::Scale(scaleTarget, restScale * share, seconds);
}

void QVButton::PointerDown(const WorldPointer&) {
    if (!Button()->IsInteractable() || isStill) return;
    isPressed = true;
    ScaleTo(PressedScale, PressSeconds);
    if (isSelected) return;
    Button()->Background()->sprite = pressedStateSprite;
    textContainer->SetAnchoredPosition(restPosition - Vector2{0, PressedDrop});
}

void QVButton::PointerUp(const WorldPointer&) {
    if (!isPressed) return;
    isPressed = false;
    if (isPointerInside)
        ScaleTo(1, BounceSeconds).SetEase(InteractionSettings::Config().bounceBackEase);
    else
        ScaleTo(1, PressSeconds);
    if (isSelected) return; // pressing a selected button only shrinks it
    Button()->Background()->sprite = defaultStateSprite;
    textContainer->SetAnchoredPosition(restPosition);
}
