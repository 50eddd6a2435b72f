// BookTableView: what's shown around a closed book: its page count, instructions, a hint and the exit button.
#pragma once

#include "app/media/TextboxData.h"
#include "app/qvui/UIView.h"

class BookTableView : public UIView {
public:
    using UIView::UIView;

    void SetPageCount(int totalPages);
    void ShowExitButton() { TopElement->Q("ExitButton")->SetDisplayed(true); }
    void HideExitButton() { TopElement->Q("ExitButton")->SetDisplayed(false); }
    // Hides the box if there is no text.
    void SetHintText(const TextboxData& parsedHintPrompt);
    void HideHintText() { TopElement->Q("HintTextContainer")->SetDisplayed(false); }
    void SetInstructionText(const std::string& instructionText);

protected:
    void RegisterButtonCallbacks() override;

private:
    std::vector<Held<UIView>> hintTextChildren;
};
