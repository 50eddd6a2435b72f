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

template <class... A>
void LettersToWrite::WhileOpen(Event<A...>& event, std::type_identity_t<std::function<void(A...)>> handler) {
    event.Add(*this, [this, handler = std::move(handler)](A... arguments) {
        if (letters) handler(arguments...);
    });
}

void LettersToWrite::Created() {
    WhileOpen(Events::TracingStarted, [this] { OfferToContinue(); });
    WhileOpen(Events::FreehandWritingStarted, [this] { OfferToContinue(); });
    WhileOpen(Events::TracingLineCompleted, [this] { Play(traceLineCompleteClip); });
    WhileOpen(Events::TracingLetterCompleted, [this](Vector3) { Play(traceCompleteClip); });
    WhileOpen(Events::AllLettersTraced, [this] { OnAllTraced(); });
    WhileOpen(Events::UndoBecameImpossible, [this] { HideUndo(); });
    WhileOpen(Events::ClosingTracingAndWriting, [this] { Close(); });
    WhileOpen(Events::WritingModeChanged, [this](WritingMode mode) { ShowMode(mode); });
}

// --- The card ---

void LettersToWrite::Setup(Exercise newExercise) {
    exercise = std::move(newExercise);
    wordToWrite->text = exercise.letters;
    DrawExample();
}

void LettersToWrite::MarkDone() {
    isDone = true;
    completeObj->SetActive(true);
}

// Letters are measured in the same units as on the sheet where they're traced. Words that are too wide for
// the card become smaller.
void LettersToWrite::DrawExample() {
    constexpr float LetterWidth = 5.6f, MaxWidth = 13;
    constexpr float UnitSize = 92; // on the canvas
    const float count = float(exercise.letters.size());
    const float scale = std::min(1.f, MaxWidth / (LetterWidth * count)) * UnitSize;
    example->localScale = {scale, scale, 1};
    const float middle = (count - 1) / 2;
    for (size_t i = 0; i < exercise.letters.size(); ++i)
        DrawLetter(exercise.letters[i], LetterWidth * (float(i) - middle));
}

void LettersToWrite::DrawLetter(char letter, float x) {
    const auto path = fmt::format("UI/Tracing/New/Trace_{}_{}", isupper(letter) ? "uc" : "lc", letter);
    const Ref<Object> drawn = Object::New("Letter", example);
    drawn->localPosition = {x, 0};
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
    if (!exercise.isTraced) Events::NextButtonPressed(); // goes straight to writing
}

void LettersToWrite::Close() {
    if (!letters) return;
    letters->Destroy();
    reminder.Stop();
    UIHelpers::Show(sheet, false);
    Closed();
}

void LettersToWrite::ShowMode(WritingMode mode) {
    const bool isTracing = mode == WritingMode::Tracing;
    reminder.Stop();
    HideUndo();
    for (auto& button : {nextButton, completeButton})
        button->GetObject()->Get<UIButtonPulse>()->CancelPulse();
    nextButton->GetObject()->SetActive(isTracing);
    completeButton->GetObject()->SetActive(!isTracing);
    // The first time, the child has to start drawing before they can continue.
    nextButton->interactable = isDone;
    completeButton->interactable = isDone;
    prompt->Setup(isTracing ? exercise.tracePrompt : exercise.writePrompt);
    hint->Setup(isTracing ? exercise.traceHint : exercise.writeHint);
    wordToWrite->GetObject()->Parent()->SetActive(!isTracing && exercise.isWord);
}

void LettersToWrite::OfferToContinue() {
    undoButton->SetActive(true);
    nextButton->interactable = true;
    completeButton->interactable = true;
    reminder.Stop();
    if (completeButton->IsActive()) reminder = Start(RemindToContinue());
}

Routine LettersToWrite::RemindToContinue() {
    constexpr double CheckSeconds = 0.5;
    double inactiveSeconds = 0;
    while (true) {
        co_await Seconds(CheckSeconds);
        if (!Input::Touches().empty()) inactiveSeconds = 0;
        if (inactiveSeconds >= InactivitySeconds) {
            completeButton->GetObject()->Get<UIButtonPulse>()->Pulse(3, PulseSeconds);
            inactiveSeconds = 0;
        }
        inactiveSeconds += CheckSeconds;
    }
}

void LettersToWrite::OnAllTraced() {
    HideUndo();
    nextButton->GetObject()->Get<UIButtonPulse>()->Pulse(0, PulseSeconds); // 0: until it's canceled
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
