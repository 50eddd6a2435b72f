#include "app/older/books/UIBookPunctuationSpotlight.h"

#include "app/canvas_widgets/ChildNamePopulator.h"
#include "app/older/lessons/LessonsManager.h"

COMPONENT(UIBookPunctuationSpotlight)
COMPONENT(UIBookPunctuationSpotlightHandler)

const Messages& UIBookPunctuationSpotlight::Handlers() const {
    static const Messages all{
        {"OnCompleteButtonClicked", &UIBookPunctuationSpotlight::OnCompleteButtonClicked}};
    return all;
}

void UIBookPunctuationSpotlight::Fields(Archive& archive) {
    archive("grownupDirections", grownupDirections);
    archive("completeButtonObj", completeButtonObj);
    archive("spotlightPanel", spotlightPanel);
    archive("tooltipText", tooltipText);
}

void UIBookPunctuationSpotlight::Enabled() {
    const auto lesson = Older::LessonsManager::I();
    if (!lesson) return;
    lesson->OnUiLessonRestartQueryOpenedEvent.RemoveAllOf(*this);
    lesson->OnUiLessonRestartQueryOpenedEvent.Add(*this, [this] { Deactivate(); });
}

void UIBookPunctuationSpotlight::Setup(Ref<Object> panelOwner, const PunctuationSpotlightData& data,
                                       Vector3 charPosition, float spotlightWidth) {
    owner = panelOwner;
    GetObject()->SetActive(true);
    grownupDirections->Setup(data.grownupDirections);
    tooltipText->text = data.tooltipText;
    ChildNamePopulator::PopulateText(tooltipText);
    spotlightPanel->GetObject()->SetPosition(charPosition);
    spotlightPanel->SetWidth(spotlightWidth + SpotlightPadding);
    completeButtonObj->GetObject()->SetActive(false);
    After(CompleteTime, [this] { completeButtonObj->GetObject()->SetActive(true); });
}

void UIBookPunctuationSpotlight::OnCompleteButtonClicked() {
    if (owner) owner->Send("PunctuationSpotlightDeactivatedMsg");
    Deactivate();
}

const Messages& UIBookPunctuationSpotlightHandler::Handlers() const {
    using Self = UIBookPunctuationSpotlightHandler;
    static const Messages all{{"ActivateBookPageMsg", &Self::ActivateBookPageMsg},
                              {"PunctuationSpotlightDeactivatedMsg", &Self::Dismiss},
                              {"BookOpeningMsg", &Self::Dismiss},
                              {"BookClosingMsg", &Self::Dismiss}};
    return all;
}

void UIBookPunctuationSpotlightHandler::ShowSpotlight() {
    punctuationSpotlight->GetObject()->SetActive(true);
}

void UIBookPunctuationSpotlightHandler::Dismiss() {
    alreadySeen = true;
    punctuationSpotlight->Deactivate();
}
