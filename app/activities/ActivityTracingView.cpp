#include "app/activities/ActivityTracingView.h"

#include "app/lessons/ActivityViews.h"
#include "app/qvui/ButtonExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"

ACTIVITY_VIEW(ActivityTracingView, TracingAndWriting)

using Events = LetterTracingEvents;

static constexpr double PauseBetweenPulsesMs = 2000;

static constexpr float PhonePageHeight = 386; // on taller pages, the button and its letters are larger

// The letters on the button and their guidelines shrink with each letter so that a whole word fits.
static constexpr float ButtonHeight = 190;
static constexpr float FontSizeBase = 160, FontSizeSubtractPerLetter = 20;
static constexpr float GuidelinesSizeBase = 161, GuidelinesSizeSubtractPerLetter = 19;
static constexpr float GuidelinesTranslateBase = 22, GuidelinesTranslateSubtractPerLetter = 3;

void ActivityTracingView::SetVisualElements() {
    TopElement->AddClass("grow-1"); // fills the page, since its buttons are at the edges
    instructionsScreen = TopElement->Q("InstructionsScreenContainer");
    instructions = Make<Textbox>(TopElement->Q("InstructionsTextbox"));
    startButtonContainer = TopElement->Q("StartButtonContainer");
    startButton = TopElement->Q<Button>("StartButton");
    completeBadge = TopElement->Q("CompleteBadgeContainer");
    overlay = TopElement->Q("TracingAndWritingOverlayContainer");
    grownupPrompt = Make<Textbox>(TopElement->Q("GrownupPromptTextbox"));
    reference = TopElement->Q("ReferenceImageContainer");
    undoButton = TopElement->Q<Button>("UndoButton");
    nextButton = TopElement->Q<Button>("NextButton");
    previousButton = TopElement->Q<Button>("PreviousButton");
    completeButton = TopElement->Q<Button>("CompleteButton");
    overlay->SetDisplayed(false);
}

void ActivityTracingView::RegisterButtonCallbacks() {
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) { SizeStartButton(); });
    startButton->On<Click>(*this, [this](Click&) { OnStartButtonPressed().Forget(); });
    previousButton->On<Click>(*this, [](Click&) { Events::PreviousButtonPressed(); });
    nextButton->On<Click>(*this, [](Click&) { Events::NextButtonPressed(); });
    undoButton->On<Click>(*this, [](Click&) { Events::UndoPressed(); });
    completeButton->On<Click>(*this, [this](Click&) { OnCompleteButtonPressed(); });

    Events::OpeningTracingAndWriting.Add(*this, [this] { OnOpeningTracingAndWriting(); });
    Events::TracingStarted.Add(*this, [this] { OfferNextStep(nextButton); });
    Events::TracingLineCompleted.Add(*this, [this] { FinishTracingLine(); });
    Events::TracingLetterCompleted.Add(*this, [this](Vector3) { FinishTracingLetter(); });
    Events::UndoBecameImpossible.Add(*this, [this] { DisableUndoButton(); });
    Events::FreehandWritingStarted.Add(*this, [this] { OfferNextStep(completeButton); });
    Events::ClosingTracingAndWriting.Add(*this, [this] { OnClosingTracingAndWriting(); });
    Events::WritingModeChanged.Add(*this, [this](WritingMode mode) { OnWritingModeChanged(mode); });
}

void ActivityTracingView::OnDataUpdated() {
    instructions->BuildTextbox(Data().instructionsText);
    TopElement->Q<Label>("StartButtonTextLabel")->SetText(Data().letters);
    TopElement->Q<Label>("ReferenceImageLabel")->SetText(Data().letters);
    ButtonExtensions::EnablePulseAnimation(startButtonContainer, 2, /*shouldRepeatIndefinitely*/ true,
                                           PauseBetweenPulsesMs);
    completeBadge->SetDisplayed(false);
}

void ActivityTracingView::SizeStartButton() {
    const float scale = std::max(1.f, TopElement->Box().height / PhonePageHeight);
    const float letterCount = float(Data().letters.size());
    const float fontSize = FontSizeBase - FontSizeSubtractPerLetter * letterCount;
    const float guidelinesHeight = GuidelinesSizeBase - GuidelinesSizeSubtractPerLetter * letterCount;
    const float guidelinesY = GuidelinesTranslateBase - GuidelinesTranslateSubtractPerLetter * letterCount;

    startButton->Style().height = scale * ButtonHeight;
    TopElement->Q("StartButtonTextLabel")->Style().fontSize = scale * fontSize;
    auto guidelines = TopElement->Q("StartButtonGuidelines")->Style();
    guidelines.height = scale * guidelinesHeight;
    guidelines.translate = Translation(0, scale * guidelinesY);
}

// --- While the letters are open ---

Task<> ActivityTracingView::OnStartButtonPressed() {
    const int turn = NextTurn();
    SetNavigationBlocked(true); // otherwise, another finger could turn the page before the letters open
    LessonEvents::RequestInstantiateTracingAndWritingManager();
    co_await NextFrame(); // by then, the manager is ready to receive the events below
    // If the button was tapped twice, the second tap opens the letters and unblocks Next and Previous.
    if (IsTurnOver(turn)) co_return;
    Events::TracingLettersSet(Data().letters, Data().isWord);
    Events::OpeningTracingAndWriting();
    SetNavigationBlocked(false);
}

void ActivityTracingView::OnOpeningTracingAndWriting() {
    instructionsScreen->SetDisplayed(false);
    overlay->SetDisplayed(true);
    OnWritingModeChanged(WritingMode::Tracing);
}

void ActivityTracingView::OnWritingModeChanged(WritingMode mode) {
    const bool isTracing = mode == WritingMode::Tracing;
    ResetButton(nextButton, isTracing);
    ResetButton(completeButton, !isTracing);
    reference->SetDisplayed(!isTracing && Data().isWord);
    DisableUndoButton();
    ShowPrompts(mode);
}

void ActivityTracingView::ShowPrompts(WritingMode mode) {
    const bool isTracing = mode == WritingMode::Tracing;
    grownupPrompt->Clear();
    grownupPrompt->BuildTextbox(isTracing ? Data().tracingGrownupPrompt : Data().writingGrownupPrompt);
    const std::string& hint = isTracing ? Data().tracingHintPrompt : Data().writingHintPrompt;
    TopElement->Q<Label>("HintPromptLabel")->SetText(hint.empty() ? "" : Textbox::AsHint(hint));
}

// The button stays disabled until the first line is started.
void ActivityTracingView::ResetButton(const Ref<Button>& button, bool isShown) {
    ButtonExtensions::DisablePulseAnimation(button);
    button->SetEnabled(false);
    button->SetDisplayed(isShown);
}

void ActivityTracingView::OfferNextStep(const Ref<Button>& button) {
    undoButton->SetDisplayed(true);
    button->SetEnabled(true);
    ButtonExtensions::EnablePulseAnimation(button, 3, /*shouldRepeatIndefinitely*/ true,
                                           PauseBetweenPulsesMs);
}

void ActivityTracingView::FinishTracingLine() {
    LessonEvents::PlayOneShot(SoundFileType::SfxDing);
    LessonEvents::HapticRequested(LessonHapticType::LightTap);
}

void ActivityTracingView::FinishTracingLetter() {
    LessonEvents::PlayOneShot(SoundFileType::SfxCorrect);
    LessonEvents::HapticRequested(LessonHapticType::MediumTap);
}

void ActivityTracingView::OnCompleteButtonPressed() {
    Events::ClosingTracingAndWriting();
    MarkComplete();
    ButtonExtensions::DisablePulseAnimation(startButtonContainer);
    completeBadge->SetDisplayed(true);
}

void ActivityTracingView::OnClosingTracingAndWriting() {
    instructionsScreen->SetDisplayed(true);
    overlay->SetDisplayed(false);
    LessonEvents::RequestDestroyTracingAndWritingManager();
}
