#include "app/onboarding/EntrySlides.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/TextFieldExtensions.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/device/Language.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"

// --- Typing ---

void FtuePageTextEntry::SetVisualElements() {
    field = TopElement->Q<TextField>();
    continueButton = TopElement->Q<Button>("SaveAndContinueButton");
    // The keyboard pushes up everything in the safe area, not just this slide. Otherwise, the bar above the
    // slides would stay where it is and cover a long name in a headline.
    keyboard = Make<KeyboardHandler>(TopElement->PanelRoot()->Q("SafeArea"), continueButton);
    HandleTyped("");
}

void FtuePageTextEntry::RegisterButtonCallbacks() {
    keyboard->RegisterTextField(field);
    field->On<ValueChanged<std::string>>(
        *this, [this](ValueChanged<std::string>& change) { HandleTyped(change.newValue); });
    WhenTappedEvenWhileTyping(continueButton, [this] { Submit(); });
    FtueEvents::ServerError.Add(*this, [this] { SetWaiting(false); });
}

void FtuePageTextEntry::ItemCameIntoView() {
    CarouselItemFtue::ItemCameIntoView();
    TextFieldExtensions::EnableCursorBlinkingAnimation(field,
                                                       /*stopCondition*/ [this] { return !InputEnabled; });
    const auto focus = [this] {
        if (InputEnabled && TakesFocus()) field->Focus();
    };
    field->Schedule(*this, focus, SlideInMilliseconds);
}

void FtuePageTextEntry::HandleDeviceRotated() {
    if (keyboard->IsKeyboardVisible()) field->Focus();
}

void FtuePageTextEntry::HandleTyped(const std::string& text) {
    const bool isEmpty = Language::Trim(text).empty();
    field->Parent()->Q("Placeholder")->SetDisplayed(isEmpty);
    continueButton->SetEnabled(!isEmpty);
}

void FtuePageTextEntry::SetWaiting(bool on) {
    field->SetEnabled(!on);
    ButtonExtensions::SetWaiting(continueButton, on);
    if (!on) HandleTyped(field->Text());
}

// --- Names ---

void FtuePageNameEntry::RegisterButtonCallbacks() {
    FtuePageTextEntry::RegisterButtonCallbacks();
    if (isGrownup) return;
    // A class code also provides the child's name.
    FtueEvents::NameEntered.Add(*this, [this](const std::string& name) { field->SetText(name); });
    FtueEvents::NameCleared.Add(*this, [this] { field->SetText(""); });
}

void FtuePageNameEntry::HideTipLabel() { TopElement->Q("TipLabel")->SetDisplayed(false); }

void FtuePageNameEntry::Submit() {
    field->Blur();
    // Keyboards add a space after suggested words.
    const std::string name = Language::Trim(field->Text());
    if (isGrownup)
        FtueEvents::GrownupNameEntered(name);
    else
        FtueEvents::NameEntered(name);
    FtueEvents::ContinueButtonPressed();
}

// --- The class code ---

void FtuePageClassJoinCodeEntry::RegisterButtonCallbacks() {
    FtuePageTextEntry::RegisterButtonCallbacks();
    WhenTappedEvenWhileTyping(TopElement->Q("ContinueWithoutCodeButton"), [] {
        FtueEvents::ClassJoinCodeSkipped();
        FtueEvents::ContinueButtonPressed();
    });
}

void FtuePageClassJoinCodeEntry::ItemCameIntoView() {
    SetWaiting(false); // the field is still waiting if someone went back while the code was being checked
    FtueEvents::ClassJoinCodePageOpened();
    FtuePageTextEntry::ItemCameIntoView();
}

void FtuePageClassJoinCodeEntry::Submit() {
    SetWaiting(true);
    FtueEvents::ClassJoinCodeEntered(field->Text());
}

void FtuePageClassJoinCodeEntry::SetWaiting(bool on) {
    FtuePageTextEntry::SetWaiting(on);
    TopElement->Q("ContinueWithoutCodeButton")->SetEnabled(!on);
}

// --- The email address ---

void FtuePageEmailEntry::SetVisualElements() {
    FtuePageTextEntry::SetVisualElements();
    skipButton = TopElement->Q<Button>("SkipEmailButton");
    SetSkipButtonVisible(false);
}

void FtuePageEmailEntry::RegisterButtonCallbacks() {
    FtuePageTextEntry::RegisterButtonCallbacks();
    // The login may already have asked for the address.
    FtueEvents::EmailEntered.Add(*this, [this](const std::string& email) { field->SetText(email); });
    WhenTapped(TopElement->Q("PrivacyPolicyButton"), [] { FtueEvents::OpenPrivacyPolicyUrl(); });
    WhenTappedEvenWhileTyping(skipButton, [this] {
        SetWaiting(true);
        FtueEvents::NoEmailSignupRequested();
    });
}

void FtuePageEmailEntry::ItemCameIntoView() {
    FtuePageTextEntry::ItemCameIntoView();
    FtueEvents::ShowExitButton();
}
void FtuePageEmailEntry::ItemLeftView() {
    FtuePageTextEntry::ItemLeftView();
    FtueEvents::HideExitButton();
}

void FtuePageEmailEntry::SetSkipButtonVisible(bool on) {
    for (const char* name : {"SkipEmailButton", "SkipEmailCaption"}) TopElement->Q(name)->SetDisplayed(on);
}

// Keeps the button enabled, since the sign-up checks the address.
void FtuePageEmailEntry::HandleTyped(const std::string& text) {
    FtuePageTextEntry::HandleTyped(text);
    continueButton->SetEnabled(true);
}

void FtuePageEmailEntry::Submit() {
    FtueEvents::EmailEntered(field->Text());
    SetWaiting(true);
    FtueEvents::EmailSubmitted();
}

// If there's a button that skips the question, the field doesn't take focus: the keyboard would cover the
// button.
bool FtuePageEmailEntry::TakesFocus() const { return skipButton->Style().display == DisplayStyle::None; }

void FtuePageEmailEntry::SetWaiting(bool on) {
    FtuePageTextEntry::SetWaiting(on);
    skipButton->SetEnabled(!on);
}

// --- Choices ---

void FtuePageAvatarSelect::SetVisualElements() {
    avatars = Make<AvatarChoiceView>(TopElement->Q("AvatarGroup"));
    avatars->Tapped.Add(*this, [this](int avatarNumber) {
        avatars->SetValue(avatarNumber);
        FtueEvents::AvatarSelected(avatarNumber);
        FtueEvents::HapticRequested(FtueHapticType::Selection);
        FtueEvents::ContinueButtonPressed();
    });
}

void FtuePageHowDidYouHear::SetVisualElements() {
    std::vector answers(HowDidYouHearAnswers.begin(), HowDidYouHearAnswers.end());
    CollectionExtensions::Shuffle(answers);
    for (auto& [answer, text] : answers) AddButton(EnumName(answer), text);
    AddButton("Other", "Other");
}

void FtuePageHowDidYouHear::AddButton(const std::string& response, const std::string& text) {
    const auto button = TopElement->Q({}, "answers")->Add<Button>(text);
    button->SetName("Button" + std::to_string(responseButtons.size()));
    button->AddClass("answer");
    responseButtons.push_back(button);
    WhenTapped(button, [this, button, response] {
        for (auto& other : responseButtons)
            other->SetClass(StyleClassConsts::ButtonSelected, other == button);
        FtueEvents::SelectedHowDidYouHearResponse({Asked(), StringExtensions::ToSnakeCase(response)});
        FtueEvents::HapticRequested(FtueHapticType::Selection);
        FtueEvents::ContinueButtonPressed();
    });
}
