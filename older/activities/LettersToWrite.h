// LettersToWrite: a card with letters on a page. Tapped, it opens a sheet over the whole screen, on which a
// finger first traces the letters and then writes them on its own. Its template is UI/Lessons/Letters to
// Write.
//
// The letters lie in the world, as TracingAndWritingManager has them, and both talk over LetterTracingEvents.
#pragma once

#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/sound/SoundClip.h"
#include "older/lessons/UILessonTaskActivityGrownupDirection.h"

class LettersToWrite : public Script {
public:
    struct Exercise {
        std::string letters;
        bool isWord = false;  // written as a whole, without dots to follow
        bool isTraced = true; // before it is written
        std::string tracePrompt, traceHint, writePrompt, writeHint;
    };
    void Setup(Exercise exercise);
    void MarkDone(); // with a star, and whoever opens it again may leave at once
    bool IsDone() const { return isDone; }
    void Close();

    Event<> Opened, Closed;
    Event<> Done; // by whoever has written something

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr int SheetOrder = 20; // of its canvas, as its template says; letters lie on it
    static constexpr double InactivitySeconds = 4;
    static constexpr float PulseSeconds = 0.3f;

    void Created() override;
    void Disabled() override { Close(); }
    void DrawExample();
    void DrawLetter(char letter, float place);

    // --- While the letters are open ---

    template <class... A> void WhileOpen(Event<A...>& event, void (LettersToWrite::*handler)());
    void Open();
    void ShowMode(WritingMode mode);
    void OfferToGoOn();
    Routine RemindToGoOn();
    void OnLineTraced() { Play(traceLineCompleteClip); }
    void OnLetterTraced() { Play(traceCompleteClip); }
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
    Ref<Object> letters; // while they are open
    TaskHandle reminder;
    bool isDone = false;
};
