#include "app/companions/LessonSurveyView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonSurveyEvents.h"
#include "app/user/ChildModel.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

using enum LessonSurveyFollowup;

namespace {

struct Step {
    const char* button;
    Event<>* clickedEvent;
    std::vector<LessonSurveyFollowup> followups;
};
const Step steps[] = {
    {"TakeAssessmentButton", &LessonMapEvents::LessonSurveyTakeAssessmentButtonClicked, {TakeAssessment}},
    {"GoToNextLessonButton", &LessonMapEvents::LessonSurveyGoToNextLessonButtonClicked, {GoToNextLesson}},
    {"GoToGamesButton", &LessonMapEvents::LessonSurveyGoToGamesButtonClicked, {GoToGames}},
    {"GoToBooksButton", &LessonMapEvents::LessonSurveyGoToBooksButtonClicked, {GoToBooks, GoToBooksNoBook}},
};

DialogText Advice(LessonSurveyResponse response, LessonSurveyFollowup followup) {
    using enum DialogText;
    const bool wasEasy = response == LessonSurveyResponse::TooEasy;
    if (followup == TakeAssessment) return wasEasy ? TooEasyTakeAssessment : TooHardTakeAssessment;
    if (wasEasy) return TooEasyGoOn;
    return followup == GoToBooks ? TooHardReadAgain : TooHardRepeat;
}

} // namespace

void LessonSurveyView::SetVisualElements() {
    fadingElement = TopElement;
    for (int i = 0; i < SurveyResponseOptionCount; ++i) {
        answers.push_back(TopElement->Q("SurveyResponseAnswer" + std::to_string(i)));
        answerButtons.push_back(TopElement->Q<Button>("SurveyResponseButton" + std::to_string(i)));
    }
    headerLabel = TopElement->Q<Label>("HeaderLabel");
    headerText = headerLabel->Text();
    childNameLabel = TopElement->Q<Label>("ChildNameLabel");
    childNameText = childNameLabel->Text();
    infoLabel = TopElement->Q<Label>("InfoLabel");
    continueButton = TopElement->Q<Button>("ContinueButton");
    closeContinueButton = TopElement->Q<Button>("CloseContinueButton");
}

void LessonSurveyView::RegisterButtonCallbacks() {
    for (int i = 0; i < SurveyResponseOptionCount; ++i)
        answerButtons[size_t(i)]->Clicked.Add(*this, [this, i] { Select(i); });
    continueButton->Clicked.Add(*this, [this] { ProcessSelectedSurveyResponse(); });
    closeContinueButton->Clicked.Add(*this, [this] {
        RecordFollowup(None);
        LessonMapEvents::ClosingLessonSurvey();
    });
    for (auto& step : steps)
        TopElement->Q<Button>(step.button)->Clicked.Add(*this, [this, &step] {
            // Only the suggested step's button is visible, so a tap on it accepts the suggestion.
            RecordFollowup(suggestedFollowup);
            (*step.clickedEvent)();
        });
}

std::string LessonSurveyView::Personalize(const std::string& text) const {
    const std::string number = std::to_string(LessonDataManager::LessonNumber(completedLessonIndex));
    return ChildDataHelpers::InsertChildData(text, childName, childGender, {{"num", number}});
}

void LessonSurveyView::RenderLessonSurveyContent(int lessonIndex, const ChildModel& child) {
    completedLessonIndex = lessonIndex;
    selectedSurveyResponse = LessonSurveyResponse::None;
    suggestedFollowup = None;
    childName = child.childsName;
    childGender = child.childsGender;
    headerLabel->SetText(Personalize(headerText));
    childNameLabel->SetText(Personalize(childNameText));
    TopElement->Q("Avatar")->Style().backgroundImage = child.GetAvatar();
    for (auto& answer : answers) {
        answer->SetDisplayed(true);
        answer->RemoveClass(StyleClassConsts::LessonSurveySelected);
        answer->RemoveClass(StyleClassConsts::FadeOut);
    }
    for (auto& button : answerButtons) {
        button->RemoveClass(StyleClassConsts::RadioButtonActive);
        button->SetEnabled(true);
    }
    // The advice, the next steps and "Not now" only appear after an answer that suggests something.
    infoLabel->SetDisplayed(false);
    closeContinueButton->SetDisplayed(false);
    for (auto& step : steps) TopElement->Q(step.button)->SetDisplayed(false);
    continueButton->SetDisplayed(true);
    continueButton->RemoveClass(StyleClassConsts::FadeOut);
    continueButton->SetEnabled(false);
}

void LessonSurveyView::Select(int answer) {
    selectedSurveyResponse = LessonSurveyResponse(answer);
    for (auto& button : answerButtons)
        button->SetClass(StyleClassConsts::RadioButtonActive, button == answerButtons[size_t(answer)]);
    continueButton->SetEnabled(true);
}

void LessonSurveyView::ProcessSelectedSurveyResponse() {
    if (selectedSurveyResponse == LessonSurveyResponse::None)
        return Log::Error("No survey response selected");
    LessonSurveyEvents::SurveyResponseProcessed(selectedSurveyResponse);
    suggestedFollowup = LessonSurveyUtils::GetFollowup(selectedSurveyResponse, completedLessonIndex);
    if (suggestedFollowup != None) return ShowFollowupActionsAfterSurveyResponse().Forget();
    RecordFollowup(None);
    LessonMapEvents::ClosingLessonSurvey();
}

Task<> LessonSurveyView::ShowFollowupActionsAfterSurveyResponse() {
    const int turn = NextTurn();
    const auto& chosen = answers[size_t(selectedSurveyResponse)];
    // Even the chosen answer fades out. ShowAdvice brings it back in its new place.
    for (auto& answer : answers) answer->AddClass(StyleClassConsts::FadeOut);
    for (auto& button : answerButtons) button->SetEnabled(false);
    continueButton->AddClass(StyleClassConsts::FadeOut);
    const bool isStillOpen = co_await Transition(turn, continueButton->TransitionsDone());
    if (isStillOpen) ShowAdvice(chosen);
}

// Leaves only the chosen answer, next to the advice and the suggested step's button.
void LessonSurveyView::ShowAdvice(const Ref<Element>& chosen) {
    for (auto& answer : answers) answer->SetDisplayed(answer == chosen);
    chosen->AddClass(StyleClassConsts::LessonSurveySelected);
    chosen->RemoveClass(StyleClassConsts::FadeOut);
    continueButton->SetDisplayed(false);
    closeContinueButton->SetDisplayed(true);
    infoLabel->SetText(Personalize(TextOf(Advice(selectedSurveyResponse, suggestedFollowup))));
    infoLabel->SetDisplayed(true);
    for (auto& step : steps)
        TopElement->Q(step.button)->SetDisplayed(std::ranges::count(step.followups, suggestedFollowup) > 0);
}

void LessonSurveyView::RecordFollowup(LessonSurveyFollowup followup) {
    LessonMapEvents::RecordingSurveyResponseAnalytics(selectedSurveyResponse, suggestedFollowup, followup);
}
