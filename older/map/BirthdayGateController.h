// BirthdayGateController: a grown-ups' gate that asks for the year of birth. Its four boxes show the text of
// a single field, which keeps the keyboard open.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasTextField.h"
#include "engine/motion/Tween.h"
#include "engine/sound/SoundSource.h"

class BirthdayGateController : public Script {
public:
    static constexpr int MinAgeCutoff = 18, MaxAgeCutoff = 110;
    using Callback = std::function<void()>;

    void Show(Callback successCallback); // called after an adult has passed and the panel has closed
    Task<> Hide(int delayMs);
    void OnCloseButtonClicked();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr const char* Disclaimer = "We do not store this information";
    static constexpr size_t Digits = 4;
    static constexpr double WarningSeconds = 3, FadeOutSeconds = 0.5;
    static constexpr int AcceptedMs = 1200; // how long the year stays visible

    void Created() override;
    void Enabled() override { ResetToDefaultState(); }

    void OnHiddenInputValueChanged(const std::string& text);
    void EvaluateInput(const std::string& text);
    void Accept();
    Task<> CloseAfterSuccess();
    void Refuse(const std::string& warning);
    void ShakeClearInput();

    void ResetToDefaultState();
    void RestoreDefaultDisclaimerText();
    void ResetDigitInput();
    void SelectDigitBox(size_t selected); // none if there's no such box
    void ColorBoxes(Color color);

    void FadeIn();
    Task<> FadeOut(double seconds);
    Tween Fade(const Ref<CanvasGroup>& group, float from, float to, double seconds);
    Tween FadeDisclaimer(Color to);

    Ref<Object> middleContentContainer;
    Ref<CanvasGroup> mainCanvasGroup, contentCanvasGroup;
    Ref<CanvasText> disclaimerText;
    Color defaultDisclaimerTextColor, disclaimerWarningTextColor;
    double disclaimerTextFadeTime = 0.5;
    double duration = 1; // duration of the shake
    float shakeStrength = 50, shakeRandomness = 5;
    int shakeVibrato = 10;
    Ref<CanvasTextField> hiddenInputField;
    Ref<Object> digitBoxesContainer;
    Color selectedBoxColor, deselectedBoxColor, validatedBoxColor;
    Asset<SoundClip> validYearSound, invalidYearSound;

    std::vector<Ref<CanvasText>> digitBoxTexts;
    size_t selectedDigitBoxIndex = 0;
    float initialMiddleContentX = 0;
    bool isAccepted = false;
    Callback onSuccessCallback;
    Tween disclaimerColorTween, shake;
    TaskHandle warning;
};
