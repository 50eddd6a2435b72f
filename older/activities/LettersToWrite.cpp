#include "older/activities/LettersToWrite.h"

#include "engine/draw/SortingGroup.h"
#include "engine/input/Input.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundSource.h"
#include "older/widgets/UIButtonPulse.h"
#include "older/widgets/UIHelpers.h"

#include <fmt/format.h>

COMPONENT(LettersToWrite)

using Events = LetterTracingEvents;

const Messages& LettersToWrite::Handlers() const {
    static const Messages all{
        {"OnBeginButtonClicked", &LettersToWrite::Open},
        {"OnPreviousButtonClicked", &LettersToWrite::OnPreviousButtonClicked},
        {"OnNextButtonClicked", &LettersToWrite::OnNextButtonClicked},
        {"OnUndoButtonClicked", &LettersToWrite::OnUndoButtonClicked},
        {"OnCompleteButtonClicked", &LettersToWrite::OnCompleteButtonClicked},
    };
    return all;
}

void LettersToWrite::Fields(Archive& archive) {
    EACH_FIELD(archive, example, completeObj, sheet, undoButton, nextButton, completeButton, prompt, hint,
               wordToWrite, traceCompleteClip, traceLineCompleteClip, letterColor);
}

template <class... A> void LettersToWrite::WhileOpen(Event<A...>& event, void (LettersToWrite::*handler)()) {
    event.Add(*this, [this, handler](A...) {
        if (letters) (this->*handler)();
    });
}

void LettersToWrite::Created() {
    WhileOpen(Events::TracingStarted, &LettersToWrite::OfferToGoOn);
    WhileOpen(Events::FreehandWritingStarted, &LettersToWrite::OfferToGoOn);
    WhileOpen(Events::TracingLineCompleted, &LettersToWrite::OnLineTraced);
    WhileOpen(Events::TracingLetterCompleted, &LettersToWrite::OnLetterTraced);
    WhileOpen(Events::AllLettersTraced, &LettersToWrite::OnAllTraced);
    WhileOpen(Events::UndoBecameImpossible, &LettersToWrite::HideUndo);
    WhileOpen(Events::ClosingTracingAndWriting, &LettersToWrite::Close);
    Events::WritingModeChanged.Add(*this, [this](WritingMode mode) {
        if (letters) ShowMode(mode);
    });
}

// --- The card ---

void LettersToWrite::Setup(Exercise wanted) {
    exercise = std::move(wanted);
    wordToWrite->text = exercise.letters;
    DrawExample();
}

void LettersToWrite::MarkDone() {
    isDone = true;
    completeObj->SetActive(true);
}

// The example uses the same units as the letters for tracing.
void LettersToWrite::DrawExample() {
    constexpr float Distance = 5.6f, Room = 13, Largest = 92;
    const float count = float(exercise.letters.size());
    const float size = std::min(1.f, Room / (Distance * count)) * Largest;
    example->localScale = {size, size, 1};
    for (size_t i = 0; i < exercise.letters.size(); ++i)
        DrawLetter(exercise.letters[i], Distance * (float(i) - (count - 1) / 2));
}

void LettersToWrite::DrawLetter(char letter, float place) {
    const auto path = fmt::format("UI/Tracing/New/Trace_{}_{}", isupper(letter) ? "uc" : "lc", letter);
    const Ref<Object> drawn = Object::New("Letter", example);
    drawn->localPosition = {place, 0};
    const auto look = drawn->Add<SpriteRenderer>();
    look->sprite = Sprite(Resources::Load<Picture>(path).Shared());
    look->size = {6.5f, 9};
    look->color = letterColor;
}

// --- While the letters are open ---

void LettersToWrite::Open() {
    if (letters) return;
    sheet->SetActive(true);
    letters = Resources::Load<ObjectTemplate>("Lessons/Tracing")->Instantiate();
    letters->Add<SortingGroup>()->order = SheetOrder + 1;
    Opened();
    ShowMode(WritingMode::Tracing);
    Events::TracingLettersSet(exercise.letters, exercise.isWord);
    Events::OpeningTracingAndWriting();
    if (!exercise.isTraced) Events::NextButtonPressed();
}

void LettersToWrite::Close() {
    if (!letters) return;
    letters->Destroy();
    reminder.Stop();
    UIHelpers::Show(sheet, false);
    Closed();
}

// The buttons to continue are disabled until a line has been drawn.
void LettersToWrite::ShowMode(WritingMode mode) {
    const bool isTracing = mode == WritingMode::Tracing;
    reminder.Stop();
    HideUndo();
    for (auto& button : {nextButton, completeButton}) {
        button->GetObject()->Get<UIButtonPulse>()->CancelPulse();
        button->GetObject()->SetActive((button == nextButton) == isTracing);
        button->interactable = isDone;
    }
    prompt->Setup(isTracing ? exercise.tracePrompt : exercise.writePrompt);
    hint->Setup(isTracing ? exercise.traceHint : exercise.writeHint);
    wordToWrite->GetObject()->Parent()->SetActive(!isTracing && exercise.isWord);
}

void LettersToWrite::OfferToGoOn() {
    undoButton->SetActive(true);
    nextButton->interactable = completeButton->interactable = true;
    reminder.Stop();
    if (completeButton->IsActive()) reminder = Start(RemindToGoOn());
}

Routine LettersToWrite::RemindToGoOn() {
    for (double rested = 0;; rested += 0.5) {
        co_await Seconds(0.5);
        if (!Input::Touches().empty()) rested = 0;
        if (rested < InactivitySeconds) continue;
        rested = 0;
        completeButton->GetObject()->Get<UIButtonPulse>()->Pulse(3, PulseSeconds);
    }
}

void LettersToWrite::OnAllTraced() {
    HideUndo();
    nextButton->GetObject()->Get<UIButtonPulse>()->Pulse(0, PulseSeconds);
}

void LettersToWrite::Play(const Asset<SoundClip>& clip) { GetObject()->Get<SoundSource>()->PlayOnce(clip); }

void LettersToWrite::OnPreviousButtonClicked() {
    if (exercise.isTraced)
        Events::PreviousButtonPressed();
    else
        Close();
}

void LettersToWrite::OnCompleteButtonClicked() {
    MarkDone();
    Close();
    Done();
}
