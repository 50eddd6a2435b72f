// BookTableView: what stands around a closed book: how many pages it has, what to do with it, a hint, and
// the way out.
#pragma once

#include "app/media/TextboxData.h"
#include "app/qvui/UIView.h"

class BookTableView : public UIView {
public:
    using UIView::UIView;

    void SetPageCount(int totalPages);
    void ShowExitButton() { SetShown("ExitButton", true); }
    void HideExitButton() { SetShown("ExitButton", false); }
    // Without a text the box is hidden.
    void SetHintText(const TextboxData& parsedHintPrompt);
    void HideHintText() { SetShown("HintTextContainer", false); }
    void SetInstructionText(const std::string& instructionText);

protected:
    void RegisterButtonCallbacks() override;

private:
    void SetShown(std::string_view element, bool visible);

    std::vector<Held<UIView>> hintTextChildren;
};
