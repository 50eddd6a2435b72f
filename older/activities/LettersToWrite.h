// LettersToWrite: a card with letters on a page. A tap opens a sheet that fills the screen, where the child
// first traces the letters with a finger, then writes them freely. Its template is UI/Lessons/Letters to
// Write.
//
// TracingAndWritingManager places the letters in the world. They communicate through LetterTracingEvents.
#pragma once

#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/sound/SoundClip.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

class LettersToWrite : public Script {
public:
    struct Exercise {
        std::string letters;
        bool isWord = false;  // written as a whole word, without dots to follow
        bool isTraced = true; // traced before it's written
        std::string tracePrompt, traceHint, writePrompt, writeHint;
    };
    void Setup(Exercise exercise);
    void MarkDone(); // adds a star; from now on, the child can continue without drawing
    bool IsDone() const { return isDone; }
    void Close();

    Event<> Opened, Closed;
    Event<> Done; // something has been written

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr int SheetOrder = 20; // the canvas's order, same as in the template; letters are above it
    static constexpr double InactivitySeconds = 4;
    static constexpr float PulseSeconds = 0.3f;

    void Created() override;
    void Disabled() override { Close(); }
    void DrawExample();
    void DrawLetter(char letter, float x);

    // --- While the letters are open ---

    template <class... A>
    void WhileOpen(Event<A...>& event, std::type_identity_t<std::function<void(A...)>> handler);
    void Open();
    void ShowMode(WritingMode mode);
    void OfferToContinue();
    Routine RemindToContinue();
    void OnAllTraced();
    void HideUndo() { undoButton->SetActive(false); }
    void Play(const Asset<SoundClip>& clip);

    void OnPreviousButtonClicked();
    void OnNextButtonClicked() { LetterTracingEvents::NextButtonPressed(); }
    void OnUndoButtonClicked() { LetterTracingEvents::UndoPressed(); }
    void OnCompleteButtonClicked();

    Ref<Object> example, completeObj, sheet, undoButton;
    Ref<CanvasButton> nextButton, completeButton;
    Ref<UILessonTaskActivityGrownupDirection> prompt;
    Ref<UILessonTaskActivityHint> hint;
    Ref<CanvasText> wordToWrite;
    Asset<SoundClip> traceCompleteClip, traceLineCompleteClip;
    Color letterColor;

    Exercise exercise;
    Ref<Object> letters; // only while they're open
    TaskHandle reminder;
    bool isDone = false;
};
