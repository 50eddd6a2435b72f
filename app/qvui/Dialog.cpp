#include "app/qvui/Dialog.h"

#include "app/base/ChildDataHelpers.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/DialogText.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

#include <fmt/core.h>

using Classes = StyleClassConsts;

void Dialog::SetVisualElements() { container = TopElement->Q("TemplateContainerDialog"); }

void Dialog::RegisterButtonCallbacks() {
    auto connect = [this](const char* button, const Event<>& pressed, DialogCloseSource source) {
        container->Q<Button>(button)->Clicked.Add(
            *this, [this, &pressed, source] { Answer(pressed, source, model.ShouldCloseAfterResponse); });
    };
    for (const char* name : {"ButtonOne", "ButtonOneCurriculum", "CurriculumUpdateButton"})
        connect(name, FirstButtonPressed, DialogCloseSource::FirstButton);
    for (const char* name : {"ButtonTwo", "ButtonTwoCurriculum"})
        connect(name, SecondButtonPressed, DialogCloseSource::SecondButton);
    connect("ButtonPrimary", PrimaryButtonPressed, DialogCloseSource::PrimaryButton);
    container->Q<Button>("CloseButton")->Clicked.Add(*this, [this] {
        Answer(CloseButtonPressed, DialogCloseSource::CloseButton, /*closes*/ true);
    });
    container->Q("Skrim")->On<Click>(*this, [this](Click& event) {
        if (!model.NonDismissable && event.IsBrief())
            Answer(CloseButtonPressed, DialogCloseSource::Skrim, /*closes*/ true);
    });
}

bool Dialog::Accepts(DialogCloseSource source) const {
    const bool isCloseButton = source == DialogCloseSource::CloseButton;
    switch (state) {
    case State::Opening:
        return isCloseButton; // nobody has had time to read the text
    case State::Open:
        return true;
    case State::Answered: // the page is acting on the answer, but nobody has to wait for that
        return isCloseButton || source == DialogCloseSource::Skrim;
    case State::Closing:
    case State::Closed:
        return false;
    }
    return false;
}

// The handler may open another dialog, close this one, or destroy the whole page.
void Dialog::Answer(const Event<>& pressed, DialogCloseSource source, bool closes) {
    if (!Accepts(source)) return;
    state = State::Answered;
    Use inUse(this);
    pressed();
    if (closes && IsAlive() && state == State::Answered) Close(source).Forget();
}

void Dialog::ResetHandlers() {
    const std::pair<Event<>&, const ButtonPressedHandler&> buttons[] = {
        {FirstButtonPressed, model.FirstButtonPressedHandler},
        {SecondButtonPressed, model.SecondButtonPressedHandler},
        {PrimaryButtonPressed, model.PrimaryButtonPressedHandler},
        {CloseButtonPressed, model.CloseButtonPressedHandler},
    };
    for (auto& [pressed, handler] : buttons) {
        pressed.Clear();
        if (handler) pressed.Add(handler);
    }
}

static void CallAfterClose(const DialogDataModel& closed, DialogCloseSource source) {
    if (!closed.AfterCloseCallback) return;
    const auto& sources = closed.AfterCloseTriggerSources;
    const bool isListed = std::find(sources.begin(), sources.end(), source) != sources.end();
    if (isListed || sources.empty()) Guarded([&] { closed.AfterCloseCallback(source); });
}

// If a dialog is already open, the new one replaces it at once, without a transition. If not, replacedDialog
// is empty.
Task<> Dialog::Open(DialogDataModel newModel) {
    int turn = NextTurn();
    state = State::Opening;
    const DialogDataModel replacedDialog = std::exchange(model, std::move(newModel));
    ResetHandlers();
    container->AddClass("dialog--no-transition");
    Fill();
    Show();
    // The replaced dialog's callback comes last, since it may close this dialog or open another.
    CallAfterClose(replacedDialog, DialogCloseSource::Programmatic);
    if (!co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;
    container->RemoveClass("dialog--no-transition");
    container->AddClass(Classes::DialogActive);
    if (!co_await Pause(turn, QvuiGlobalSettings::TransitionDurationInMilliseconds)) co_return;
    if (state == State::Opening) state = State::Open;
}

Task<> Dialog::Close(DialogCloseSource source) {
    if (state == State::Closed) co_return;
    if (state == State::Closing) {
        co_await Until([this] { return state != State::Closing || !IsAlive(); });
        co_return;
    }
    int turn = NextTurn();
    state = State::Closing;
    const DialogDataModel closed = std::exchange(model, {});
    ResetHandlers();
    container->RemoveClass("dialog--no-transition");
    container->RemoveClass(Classes::DialogActive);
    // The dialog has faded before the pause below ends, and mustn't block any taps once it's invisible.
    HideAfterFade(turn).Forget();
    const bool isStillClosing = co_await Pause(turn, QvuiGlobalSettings::TransitionDurationInMilliseconds);
    // If the next dialog has opened in the meantime, it has its own state.
    if (isStillClosing) state = State::Closed;
    if (IsAlive()) CallAfterClose(closed, source); // even if the next dialog is already open
}

Task<> Dialog::HideAfterFade(int turn) {
    if (co_await Transition(turn, container->TransitionsDone())) Hide();
}

Task<> Dialog::ConfigureDialogForLesson() {
    int turn = NextTurn();
    container->AddClass(Classes::DialogCurriculum);
    container->AddClass(Classes::DialogFullscreen);
    Show();
    if (co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds)) Hide();
}

Task<> Dialog::CloseAfterSuccess(Task<bool> task) {
    const int turn = NextTurn();
    SetButtonOnePending(true);
    const bool hasSucceeded = co_await task;
    if (IsTurnOver(turn)) co_return;
    SetButtonOnePending(false);
    if (hasSucceeded) co_await Close();
}

static constexpr const char* ButtonsWithSpinner[] = {"ButtonOne", "ButtonTwo", "ButtonOneCurriculum",
                                                     "ButtonTwoCurriculum", "ButtonPrimary"};

// The pending button stays enabled, since a disabled one is gray. Pressing it again does nothing, because the
// dialog has been answered.
void Dialog::SetPending(std::string_view name, bool on) {
    if (!on && state == State::Answered) state = State::Open; // the dialog can be answered again
    for (const char* button : ButtonsWithSpinner) container->Q(button)->SetEnabled(!on || button == name);
    auto pendingButton = container->Q<Button>(name);
    if (on)
        ButtonExtensions::EnableLoopingAnimation(pendingButton);
    else
        ButtonExtensions::DisableLoopingAnimation(pendingButton);
}

void Dialog::Fill() {
    const DialogVariant variant = model.Variant;
    const bool isFullscreen = variant != DialogVariant::Basic && variant != DialogVariant::Drawer;
    container->SetClass(Classes::DialogFullscreen, isFullscreen);
    // In fullscreen dialogs, the frame extends far beyond the card. Taps beside the card are for the
    // background.
    container->Q("ContainerEncase")->SetTakesHits(!isFullscreen);
    container->SetClass(Classes::DialogCurriculum, variant == DialogVariant::Curriculum);
    container->SetClass(Classes::DialogMilestone, variant == DialogVariant::Milestone);
    container->SetClass(Classes::DialogDrawer, variant == DialogVariant::Drawer);
    container->SetClass(Classes::DialogCurriculumUpdate, variant == DialogVariant::CurriculumUpdate);
    const bool hidesCloseButton = model.HideCloseButton || model.NonDismissable;
    SetCloseButtonVisibility(hidesCloseButton);

    FillTexts();
    FillButtons();
    FillCharacter();
    if (model.AvatarIndex >= 0)
        container->Q("MilestoneBadge")->Q("Avatar")->Q("Image")->Style().backgroundImage =
            ChildDataHelpers::GetAvatar(model.AvatarIndex);
    SetMilestoneCompleted(model.IsMilestoneCompleted);
    if (variant == DialogVariant::CurriculumUpdate) FillCurriculumUpdate();
}

void Dialog::FillTexts() {
    SetText("HeaderText", model.Title);
    SetText("SubheaderText", model.Subtitle);
    SetText("MessageText", model.MessageText);
    container->Q<ScrollView>()->SetOffset({});
    SetText("CurriculumCtaSubtitleLabel", model.CurriculumCtaSubtitle);
    container->Q("HeaderText")
        ->SetClass(Classes::DialogTitleError, model.TitleType == DialogTitleType::Error);
}

// Curriculum dialogs have their own pair of buttons. The style sheets hide the other pair.
void Dialog::FillButtons() {
    for (const char* name : {"ButtonOne", "ButtonOneCurriculum"})
        FillButton(name, model.FirstButtonText, model.FirstButtonSubtitle, model.FirstButtonIconType);
    for (const char* name : {"ButtonTwo", "ButtonTwoCurriculum"})
        FillButton(name, model.SecondButtonText, model.SecondButtonSubtitle, model.SecondButtonIconType);
    // In a curriculum dialog, a second button of the type Detailed shows this label instead of its own.
    container->Q<Label>("ButtonTwoGrownupGuideLabel")->SetText(model.SecondButtonText);
    // If there are two buttons, both look like answers to a question.
    const bool isQuestion = !model.SecondButtonText.empty();
    for (const char* name : {"ButtonOne", "ButtonTwo", "ButtonOneCurriculum", "ButtonTwoCurriculum"})
        container->Q(name)->SetClass(Classes::ButtonAnswer, isQuestion);
    ConfigureButtons(model.Variant, model.FirstButtonType, model.SecondButtonType);
    SetText("ButtonPrimaryLabel", model.PrimaryButtonText);
    for (const char* name : ButtonsWithSpinner) SetPending(name, false);
}

void Dialog::FillCharacter() {
    auto character = container->Q("Character");
    const std::pair<DialogCharacter, const char*> characters[] = {
        {DialogCharacter::Min, Classes::DialogCharacterMin},
        {DialogCharacter::Mom, Classes::DialogCharacterMom},
        {DialogCharacter::Dad, Classes::DialogCharacterDad},
        {DialogCharacter::Duv, Classes::DialogCharacterDuv},
        {DialogCharacter::Zez, Classes::DialogCharacterZez},
    };
    for (auto& [dialogCharacter, styleClass] : characters)
        character->SetClass(styleClass, model.Character == dialogCharacter);
    container->SetClass("dialog--no-character", model.Character == DialogCharacter::None);
}

void Dialog::SetCloseButtonVisibility(bool hide) { container->SetClass(Classes::DialogNoCloseButton, hide); }
void Dialog::SetMilestoneCompleted(bool on) {
    container->Q("MilestoneStar")->SetClass("dialog__milestone-star--hidden", !on);
}

void Dialog::SetText(std::string_view name, const std::string& text) {
    auto label = container->Q<Label>(name);
    label->SetText(text);
    label->SetDisplayed(!text.empty());
}

void Dialog::FillButton(const std::string& name, const std::string& text, const std::string& subtitle,
                        DialogButtonIconType iconType) {
    auto button = container->Q(name);
    auto frame = container->Q(name + "Encase"); // only some buttons have one
    auto outermost = frame ? frame : button;
    outermost->SetDisplayed(!text.empty());
    button->Q<Label>(name + "Label")->SetText(text);
    if (button->Q(name + "Subtitle")) SetText(name + "Subtitle", subtitle);

    const std::pair<DialogButtonIconType, const char*> icons[] = {
        {DialogButtonIconType::Unlock, "icon--unlock"},
        {DialogButtonIconType::Play, "icon--play"},
        {DialogButtonIconType::SuggestedActivities, "icon--suggested-activities"},
        {DialogButtonIconType::Restart, "icon--restart"}};
    auto icon = button->Q(name + "Icon");
    for (auto& [type, styleClass] : icons) icon->SetClass(styleClass, type == iconType);
    icon->SetDisplayed(iconType != DialogButtonIconType::None);
}

void Dialog::ConfigureButtons(DialogVariant variant, DialogButtonType first, DialogButtonType second) {
    const bool isCurriculum = variant == DialogVariant::Curriculum;
    ConfigureButton(isCurriculum ? "ButtonOneCurriculum" : "ButtonOne", first);
    ConfigureButton(isCurriculum ? "ButtonTwoCurriculum" : "ButtonTwo", second);
}

void Dialog::ConfigureButton(std::string_view name, DialogButtonType type) {
    using enum DialogButtonType;
    auto button = container->Q(name);
    bool isLink = type == TextLink || type == TextLinkDark;
    button->SetClass(Classes::ButtonOutline, type == Outline || type == OutlineError);
    button->SetClass(Classes::ButtonOutlineError, type == OutlineError);
    button->SetClass(Classes::TextLink, isLink);
    button->SetClass(Classes::TextLinkUnderline, isLink);
    button->SetClass(Classes::TextLinkCoalSeventy, type == TextLinkDark);
    button->SetClass(Classes::ButtonDetailed, type == Detailed);
}

void Dialog::FillCurriculumUpdate() {
    const int newLesson = model.MigratedLessonNumber;
    if (newLesson < 1) { // the child stays at the same lesson
        SetText("CurriculumUpdateBody", TextOf(DialogText::CurriculumUpdate));
        SetText("CurriculumUpdateButtonLabel", "Continue");
    } else {
        const std::string text = TextOf(DialogText::CurriculumUpdateWithShift);
        SetText("CurriculumUpdateBody", Replace(text, "{num}", std::to_string(newLesson)));
        SetText("CurriculumUpdateButtonLabel", fmt::format("Continue to Lesson {}", newLesson));
    }
    SetText("CurriculumUpdateBadgeText", model.BadgeText);
}
