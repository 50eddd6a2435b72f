#include "app/companions/LessonSurveyView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonSurveyEvents.h"
#include "app/user/ChildModel.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"

using enum LessonSurveyFollowup;

namespace {

struct Step {
    LessonSurveyFollowup followup;
    const char* button;
    Event<>* clicked;
};
const Step steps[] = {
    {TakeAssessment, "TakeAssessmentButton", &LessonMapEvents::LessonSurveyTakeAssessmentButtonClicked},
    {GoToNextLesson, "GoToNextLessonButton", &LessonMapEvents::LessonSurveyGoToNextLessonButtonClicked},
    {GoToGames, "GoToGamesButton", &LessonMapEvents::LessonSurveyGoToGamesButtonClicked},
    {GoToBooks, "GoToBooksButton", &LessonMapEvents::LessonSurveyGoToBooksButtonClicked},
    {GoToBooksNoBook, "GoToBooksButton", &LessonMapEvents::LessonSurveyGoToBooksButtonClicked},
};

constexpr const char* TooEasySuggestAssessmentText =
    "If that lesson seemed too easy for {childname}, you can choose to retake the placement assessment to "
    "see if {gendersubject} should move ahead. Otherwise, enjoy the confidence boost from an easy lesson!";
constexpr const char* TooEasySuggestLessonText =
    "If that lesson seemed too easy for {childname}, you can choose to do another lesson today if you both "
    "feel motivated to keep going. Otherwise, enjoy the confidence boost from an easy lesson!";
constexpr const char* TooHardSuggestAssessmentText =
    "If that lesson seemed too hard for {childname}, you can choose to retake the placement assessment to "
    "move back to a lesson that’s a better fit.";
constexpr const char* TooHardSuggestActivitiesText =
    "If that lesson seemed too hard for {childname}, you can do some targeted activities for more "
    "reinforcement and/or repeat the same lesson tomorrow. It’s good to give {childname} an opportunity to "
    "practice {genderpossessive} new skills before moving forward.";
constexpr const char* TooHardSuggestActivitiesWithBookText =
    "If that lesson seemed too hard for {childname}, you can do some targeted activities for more "
    "reinforcement and ideally, reread the book tomorrow instead of moving forward with a new lesson. It’s "
    "good to give {childname} an opportunity to practice {genderpossessive} new skills and let them sink in.";

const char* Advice(LessonSurveyResponse response, LessonSurveyFollowup followup) {
    const bool wasEasy = response == LessonSurveyResponse::TooEasy;
    if (followup == TakeAssessment)
        return wasEasy ? TooEasySuggestAssessmentText : TooHardSuggestAssessmentText;
    if (wasEasy) return TooEasySuggestLessonText;
    return followup == GoToBooks ? TooHardSuggestActivitiesWithBookText : TooHardSuggestActivitiesText;
}

} // namespace

void LessonSurveyView::SetVisualElements() {
    ground = TopElement;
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
        TakeFollowup(None);
        LessonMapEvents::ClosingLessonSurvey();
    });
    for (auto& step : steps)
        if (step.followup != GoToBooksNoBook) // GoToBooks has the same button already
            TopElement->Q<Button>(step.button)->Clicked.Add(*this, [&step] { (*step.clicked)(); });
}

std::string LessonSurveyView::Say(const std::string& text) const {
    const std::string number =
        LessonDataManager::I()->LessonSequence()->ConvertLessonIndexToReadableString(completedLessonIndex);
    return ChildDataHelpers::InsertChildData(text, childName, childGender, {{"num", number}});
}

void LessonSurveyView::RenderLessonSurveyContent(int lessonIndex, const ChildModel& child) {
    completedLessonIndex = lessonIndex;
    childName = child.childsName;
    childGender = child.childsGender;
    headerLabel->SetText(Say(headerText));
    childNameLabel->SetText(Say(childNameText));
    TopElement->Q("Avatar")->Style().backgroundImage = child.GetAvatar();

    selectedSurveyResponse = LessonSurveyResponse::None;
    suggestedFollowup = None;
    for (auto& answer : answers) {
        answer->SetDisplayed(true);
        answer->RemoveClass(StyleClassConsts::LessonSurveySelected);
    }
    for (auto& button : answerButtons) {
        button->RemoveClass(StyleClassConsts::RadioButtonActive);
        button->SetEnabled(true);
    }
    infoLabel->SetDisplayed(false);
    closeContinueButton->SetDisplayed(false);
    for (auto& step : steps) TopElement->Q(step.button)->SetDisplayed(false);
    continueButton->SetDisplayed(true);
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
    if (suggestedFollowup != None) return ShowFollowupActionsAfterSurveyResponse();
    TakeFollowup(None);
    LessonMapEvents::ClosingLessonSurvey();
}

void LessonSurveyView::ShowFollowupActionsAfterSurveyResponse() {
    const auto& chosen = answers[size_t(selectedSurveyResponse)];
    for (auto& answer : answers) answer->SetDisplayed(answer == chosen);
    for (auto& button : answerButtons) button->SetEnabled(false);
    chosen->AddClass(StyleClassConsts::LessonSurveySelected);
    continueButton->SetDisplayed(false);
    closeContinueButton->SetDisplayed(true);
    infoLabel->SetText(Say(Advice(selectedSurveyResponse, suggestedFollowup)));
    infoLabel->SetDisplayed(true);
    for (auto& step : steps)
        if (step.followup == suggestedFollowup) TopElement->Q(step.button)->SetDisplayed(true);
}

void LessonSurveyView::TakeFollowup(LessonSurveyFollowup taken) {
    LessonMapEvents::RecordingSurveyResponseAnalytics(selectedSurveyResponse, suggestedFollowup, taken);
}
