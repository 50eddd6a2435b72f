#include "older/books/UIBookPunctuationSpotlight.h"

#include "older/lessons/LessonsManager.h"
#include "older/widgets/ChildNamePopulator.h"

COMPONENT(UIBookPunctuationSpotlight)
COMPONENT(UIBookPunctuationSpotlightHandler)

const Messages& UIBookPunctuationSpotlight::Handlers() const {
    static const Messages all{
        {"OnCompleteButtonClicked", &UIBookPunctuationSpotlight::OnCompleteButtonClicked}};
    return all;
}

void UIBookPunctuationSpotlight::Fields(Archive& archive) {
    EACH_FIELD(archive, grownupDirections, completeButtonObj, spotlightPanel, tooltipText);
}

// The spotlight closes when the lesson asks whether to start over.
void UIBookPunctuationSpotlight::Created() {
    if (const auto lesson = Older::LessonsManager::I())
        lesson->OnUiLessonRestartQueryOpenedEvent.Add(*this, [this] {
            if (IsActive()) OnCompleteButtonClicked();
        });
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

void UIBookPunctuationSpotlightHandler::Fields(Archive& archive) {
    EACH_FIELD(archive, punctuationSpotlight, objsToShow, objsToHide);
}

void UIBookPunctuationSpotlightHandler::ShowObjects(bool isExplaining) {
    for (auto& object : objsToShow) object->SetActive(isExplaining);
    for (auto& object : objsToHide) object->SetActive(!isExplaining);
}

void UIBookPunctuationSpotlightHandler::Dismiss() {
    alreadySeen = true;
    ShowObjects(false);
    OnDismiss();
}
