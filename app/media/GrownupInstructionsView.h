// GrownupInstructionsView: the bars around a lesson page. The one above shows what the grown-up says or does,
// and a short instruction for both; the one below shows a hint.
//
//     auto shell = Resources::Load<LayoutTemplate>("Layouts/Components/GrownupInstructions")->Instantiate();
//     shell->Q("GrownupInstructionsContent")->Add(page);
//     instructions = Make<GrownupInstructionsView>(shell);
//     instructions->SetData(activity.grownupInstructionsData, *lessonUserData);
#pragma once

#include "app/media/Textbox.h"

class LessonUserData;
struct GrownupInstructionsData;

class GrownupInstructionsView : public UIView {
public:
    using UIView::UIView;

    void SetData(const GrownupInstructionsData& data, const LessonUserData& userData);
    void SetData(const TextboxData& grownupPrompt, const TextboxData& hintPrompt,
                 const std::string& instructionsPrompt);
    void SetGrownupPromptData(const TextboxData& prompt);
    void SetGrownupPromptData(const std::string& markup);
    void SetHintData(const TextboxData& hint);
    void SetHintData(const std::string& markup);
    void HideTextboxBackground() { textbox->SetHideBackground(true); }
    void FillSpaceBelow() { fillsSpaceBelow = true; } // stretches the page, which is otherwise centered

    Ref<Element> TopBarContainer() const { return topBar; }
    Ref<Element> InstructionTextContainer() const {
        return TopElement->Q("GrownupInstructionsBlueContainer");
    }
    // The text box above the page, with its anchors for tooltips.
    Ref<Element> TextboxTemplateRoot() const { return TopElement->Q("GrownupInstructionsTextbox"); }
    Ref<Element> BottomBarContainer() const { return bottomBar; }
    Ref<Element> HintTextContainer() const { return hintContainer; }

    // The elements that tooltips point to.
    Ref<Element> TooltipAnchorInstructionText() const; // below the text box if there's no instruction
    Ref<Element> TooltipAnchorTextboxBottomLeft() const {
        return TextboxTemplateRoot()->Q("TooltipAnchorBottomLeft");
    }
    Ref<Element> TooltipAnchorTextboxBottomRight() const {
        return TextboxTemplateRoot()->Q("TooltipAnchorBottomRight");
    }
    Ref<Element> TooltipAnchorHintText() const { return hintContainer->Q("HintTextTooltipAnchor"); }
    Ref<Element> TooltipAnchorHintSoundButton() const; // null if the hint has no button

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void SetBarsVisible(bool areVisible);
    void UpdateOffsets();

    Ref<Element> topBar, bottomBar, hintContainer;
    Held<Textbox> textbox;
    std::vector<Held<UIView>> hintViews;
    bool hasPrompt = false, hasHint = false, fillsSpaceBelow = false;
};
