// BookTableView: what stands around a closed book: how many pages it has, what to do with it, a hint, and
// the way out.
#pragma once

#include "app/media/TextboxData.h"
#include "app/qvui/UIView.h"

class BookTableView : public UIView {
public:
    using UIView::UIView;

    void SetPageCount(int totalPages);
    void ShowExitButton() { TopElement->Q("ExitButton")->SetDisplayed(true); }
    void HideExitButton() { TopElement->Q("ExitButton")->SetDisplayed(false); }
    // Without a text the box is hidden.
    void SetHintText(const TextboxData& parsedHintPrompt);
    void HideHintText() { TopElement->Q("HintTextContainer")->SetDisplayed(false); }
    void SetInstructionText(const std::string& instructionText);

protected:
    void RegisterButtonCallbacks() override;

private:
    std::vector<Held<UIView>> hintTextChildren;
};
