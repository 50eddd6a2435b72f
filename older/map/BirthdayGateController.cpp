#include "older/map/BirthdayGateController.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/device/Calendar.h"
#include "engine/motion/ObjectTweens.h"
#include "older/widgets/InteractionSettings.h"

#include <fmt/core.h>

COMPONENT(BirthdayGateController)

const Messages& BirthdayGateController::Handlers() const {
    static const Messages all{{"Show", &BirthdayGateController::Show},
                              {"OnCloseButtonClicked", &BirthdayGateController::OnCloseButtonClicked}};
    return all;
}

void BirthdayGateController::Fields(Archive& archive) {
    EACH_FIELD(archive, middleContentContainer, mainCanvasGroup, contentCanvasGroup, disclaimerText,
               defaultDisclaimerTextColor, disclaimerWarningTextColor, disclaimerTextFadeTime, duration,
               shakeStrength, shakeVibrato, shakeRandomness, hiddenInputField, digitBoxesContainer,
               selectedBoxColor, deselectedBoxColor, validatedBoxColor, validYearSound, invalidYearSound);
}

void BirthdayGateController::Created() {
    digitBoxTexts = digitBoxesContainer->GetAllBelow<CanvasText>();
    initialMiddleContentX = middleContentContainer->localPosition.x;
    hiddenInputField->Changed.Add(*this,
                                  [this](const std::string& text) { OnHiddenInputValueChanged(text); });
    hiddenInputField->Focused.Add(*this,
                                  [this](const std::string&) { SelectDigitBox(selectedDigitBoxIndex); });
    hiddenInputField->Blurred.Add(*this, [this](const std::string&) {
        if (!isAccepted) ColorBoxes(deselectedBoxColor);
    });
}

// --- Opening and closing ---

void BirthdayGateController::Show(Callback successCallback) {
    onSuccessCallback = std::move(successCallback);
    FadeIn();
    hiddenInputField->Focus();
}

Task<> BirthdayGateController::Hide(int delayMs) {
    co_await Delay(delayMs);
    co_await FadeOut(FadeOutSeconds);
}

void BirthdayGateController::OnCloseButtonClicked() {
    onSuccessCallback = {};
    Hide(0).BindTo(*this).Forget();
}

Tween BirthdayGateController::Fade(const Ref<CanvasGroup>& group, float from, float to, double seconds) {
    group->alpha = from;
    return ObjectTweens::Fade(group, to, seconds)
        .SetEase(InteractionSettings::Config().easeEmphasizedDecelerate)
        .SetOwner(*this);
}

void BirthdayGateController::FadeIn() {
    const auto& config = InteractionSettings::Config();
    const double seconds = config.easeEmphasizedDecelerateLength;
    GetObject()->SetActive(true);
    GetObject()->localScale = {1.1f, 1.1f, 1};
    ObjectTweens::Scale(GetObject(), {1, 1, 1}, seconds).SetEase(config.easeEmphasizedDecelerate);
    Fade(mainCanvasGroup, 0, 1, seconds);
    Fade(contentCanvasGroup, 0, 1, seconds / 2).SetDelay(seconds / 2);
}

Task<> BirthdayGateController::FadeOut(double seconds) {
    Fade(contentCanvasGroup, 1, 0, seconds / 2.5);
    co_await Fade(mainCanvasGroup, 1, 0, seconds).Ended();
    GetObject()->SetActive(false);
}

// --- The year ---

void BirthdayGateController::OnHiddenInputValueChanged(const std::string& text) {
    if (isAccepted || shake.IsActive()) return; // the boxes keep showing the last year
    for (size_t i = 0; i < Digits; ++i) digitBoxTexts[i]->text = i < text.size() ? text.substr(i, 1) : "";
    SelectDigitBox(text.size());
    if (text.size() >= Digits) EvaluateInput(text.substr(0, Digits));
}

void BirthdayGateController::EvaluateInput(const std::string& text) {
    int year = 0;
    if (!ParseNumber(text, year)) {
        Log::Error("Somehow {} was entered in birthday gate", text);
        return ShakeClearInput();
    }
    const int age = int(Calendar::Today().year()) - year;
    if (age > MaxAgeCutoff) return Refuse(fmt::format("Were you really born in {}?", year));
    if (age < 0) return Refuse("Invalid birth year");
    if (age < MinAgeCutoff)
        Refuse("Too young");
    else
        Accept();
}

void BirthdayGateController::Accept() {
    isAccepted = true;
    hiddenInputField->Blur();
    ColorBoxes(validatedBoxColor);
    GetObject()->Get<SoundSource>()->PlayOnce(validYearSound);
    CloseAfterSuccess().BindTo(*this).Forget();
}

Task<> BirthdayGateController::CloseAfterSuccess() {
    co_await Hide(AcceptedMs);
    const Callback callback = std::exchange(onSuccessCallback, {});
    if (callback) callback();
}

void BirthdayGateController::Refuse(const std::string& text) {
    disclaimerColorTween.Stop();
    disclaimerText->text = text;
    disclaimerText->color = disclaimerWarningTextColor;
    warning.Stop();
    warning = After(WarningSeconds, [this] {
        FadeDisclaimer(disclaimerWarningTextColor.WithAlpha(0)).OnComplete([this] {
            RestoreDefaultDisclaimerText();
        });
    });
    ShakeClearInput();
}

void BirthdayGateController::ShakeClearInput() {
    GetObject()->Get<SoundSource>()->PlayOnce(invalidYearSound);
    const auto row = middleContentContainer;
    shake =
        Tweens::Shake([row] { return row->localPosition.x; }, [row](float x) { row->localPosition.x = x; },
                      shakeStrength, duration, shakeVibrato, shakeRandomness)
            .SetOwner(*this)
            .OnComplete([this] { ResetDigitInput(); });
}

// --- Appearance ---

void BirthdayGateController::ResetToDefaultState() {
    isAccepted = false;
    shake.Stop();
    warning.Stop();
    RestoreDefaultDisclaimerText();
    ResetDigitInput();
}

Tween BirthdayGateController::FadeDisclaimer(Color to) {
    disclaimerColorTween.Stop();
    disclaimerColorTween = ObjectTweens::Tint(disclaimerText, to, disclaimerTextFadeTime).SetOwner(*this);
    return disclaimerColorTween;
}

void BirthdayGateController::RestoreDefaultDisclaimerText() {
    disclaimerText->text = Disclaimer;
    FadeDisclaimer(defaultDisclaimerTextColor);
}

void BirthdayGateController::ResetDigitInput() {
    middleContentContainer->localPosition.x = initialMiddleContentX;
    hiddenInputField->SetTextWithoutEvent("");
    for (auto& digit : digitBoxTexts) digit->text = "";
    SelectDigitBox(0);
}

void BirthdayGateController::ColorBoxes(Color color) {
    for (auto& digit : digitBoxTexts) digit->GetObject()->Parent()->Get<CanvasImage>()->color = color;
}

void BirthdayGateController::SelectDigitBox(size_t selected) {
    selectedDigitBoxIndex = selected;
    ColorBoxes(deselectedBoxColor);
    if (selected < digitBoxTexts.size())
        digitBoxTexts[selected]->GetObject()->Parent()->Get<CanvasImage>()->color = selectedBoxColor;
}
