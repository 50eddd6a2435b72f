#include "app/media/GrownupInstructionsView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/media/GrownupInstructionsData.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

void GrownupInstructionsView::SetVisualElements() {
    topBar = TopElement->Q("GrownupInstructionsTopBar");
    bottomBar = TopElement->Q("GrownupInstructionsBottomBar");
    hintContainer = TopElement->Q("HintTextParent");
    textbox = Make<Textbox>(TextboxTemplateRoot()->Q("Textbox"));
}

void GrownupInstructionsView::RegisterButtonCallbacks() {
    // Tracing needs the whole page.
    LetterTracingEvents::OpeningTracingAndWriting.Add(*this, [this] { SetBarsVisible(false); });
    LetterTracingEvents::ClosingTracingAndWriting.Add(*this, [this] { SetBarsVisible(true); });
    TopElement->On<GeometryChanged>(*this, [this](GeometryChanged&) { UpdateOffsets(); });
}

void GrownupInstructionsView::SetData(const GrownupInstructionsData& data, const LessonUserData& userData) {
    SetData(data.ParsedGrownupPrompt().InsertChildData(userData.ChildName, userData.ChildGender),
            data.ParsedHintPrompt(), userData.Personalize(data.instructionsPrompt));
}

void GrownupInstructionsView::SetData(const TextboxData& grownupPrompt, const TextboxData& hintPrompt,
                                      const std::string& instructionsPrompt) {
    SetGrownupPromptData(grownupPrompt);
    SetHintData(hintPrompt);
    topBar->SetClass("grownup-instructions__top-container--has-top-text", !instructionsPrompt.empty());
    TopElement->Q<Label>("GrownupInstructionsTopText")->SetText(instructionsPrompt);
}

void GrownupInstructionsView::SetGrownupPromptData(const std::string& markup) {
    SetGrownupPromptData(TextboxData::ParseSoundButtonsAndGreyText(markup));
}

void GrownupInstructionsView::SetGrownupPromptData(const TextboxData& prompt) {
    hasPrompt = TextboxData::IsValidTextboxData(prompt);
    topBar->SetClass("grownup-instructions__top-container--has-textbox", hasPrompt);
    topBar->SetClass("grownup-instructions__top-container--has-big-textbox", prompt.Lines.size() > 1);
    textbox->Clear();
    textbox->BuildTextbox(prompt);
}

void GrownupInstructionsView::SetHintData(const std::string& markup) {
    SetHintData(TextboxData::ParseSoundButtonsAndGreyText(markup));
}

void GrownupInstructionsView::SetHintData(const TextboxData& hint) {
    const Held<Element> anchor = TooltipAnchorHintText(); // has to stay when the hint changes
    hintContainer->Clear();
    hintContainer->Add(anchor);
    hintViews.clear();
    hasHint = TextboxData::IsValidTextboxData(hint);
    if (hasHint) hintViews = Textbox::AddHint(hint, hintContainer);
    hintContainer->SetDisplayed(hasHint);
}

Ref<Element> GrownupInstructionsView::TooltipAnchorInstructionText() const {
    if (TopElement->Q<Label>("GrownupInstructionsTopText")->Text().empty())
        return TooltipAnchorTextboxBottomLeft();
    return TopElement->Q("GrownupInstructionsTopTextTooltipAnchor");
}

Ref<Element> GrownupInstructionsView::TooltipAnchorHintSoundButton() const {
    auto button = hintContainer->Q("SoundButtonTemplate");
    return button ? button->Q("TooltipAnchor") : nullptr;
}

void GrownupInstructionsView::SetBarsVisible(bool areVisible) {
    topBar->SetClass("grownup-instructions__top-container--has-textbox", hasPrompt && areVisible);
    hintContainer->SetDisplayed(hasHint && areVisible);
}

// Compensates for the bars' different heights, so that the page between them is centered.
void GrownupInstructionsView::UpdateOffsets() {
    const float difference = topBar->Box().height - bottomBar->Box().height;
    TopElement->Q("GrownupInstructionsTopOffset")->Style().height = std::max(0.f, -difference);
    TopElement->Q("GrownupInstructionsBottomOffset")->Style().height =
        fillsSpaceBelow ? 0 : std::max(0.f, difference);
}
