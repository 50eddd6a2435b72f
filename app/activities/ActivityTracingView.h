// ActivityTracingView: letters to trace and then write. The page first explains what to do. The letters are
// in the scene; while they're open, the page only shows the buttons around them.
#pragma once

#include "app/curriculum/ActivityDataTracingAndWriting.h"
#include "app/lessons/ActivityView.h"
#include "app/media/Textbox.h"
#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class ActivityTracingView : public TypedActivityView<ActivityDataTracingAndWriting> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void OnDataUpdated() override;
    void SizeStartButton();

    // --- While the letters are open ---

    Task<> OnStartButtonPressed();
    void OnOpeningTracingAndWriting();
    // Feedback for the child, who has just traced a line or a whole letter.
    void FinishTracingLine();
    void FinishTracingLetter();

    void OnWritingModeChanged(WritingMode mode);
    void DisableUndoButton() { undoButton->SetDisplayed(false); }
    void OnCompleteButtonPressed();
    void OnClosingTracingAndWriting();

    void ShowPrompts(WritingMode mode);
    void OfferNextStep(const Ref<Button>& button);
    void ResetButton(const Ref<Button>& button, bool isShown);

    Held<Textbox> instructions, grownupPrompt;
    Ref<Element> instructionsScreen, startButtonContainer, completeBadge, overlay;
    Ref<Element> reference; // the word to copy while writing
    Ref<Button> startButton, undoButton, completeButton;
    Ref<Button> nextButton;     // leads from tracing to writing
    Ref<Button> previousButton; // leads back to tracing, and from there to the instructions
};
