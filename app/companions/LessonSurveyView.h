// LessonSurveyView: the page that asks how a lesson went. The first and last of its five answers can suggest
// a next step. The page reports the answer through LessonSurveyEvents, and the chosen step through
// LessonMapEvents.
#pragma once

#include "app/companions/LessonSurveyUtils.h"
#include "app/qvui/FadingView.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class ChildModel;

class LessonSurveyView : public FadingView {
public:
    using FadingView::FadingView;

    void RenderLessonSurveyContent(int lessonIndex, const ChildModel& child);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    static constexpr int SurveyResponseOptionCount = 5;

    void Select(int answer);
    void ProcessSelectedSurveyResponse(); // reports the answer, then suggests a step or closes the survey
    Task<> ShowFollowupActionsAfterSurveyResponse();
    void ShowAdvice(const Ref<Element>& chosenAnswer);
    void RecordFollowup(LessonSurveyFollowup followup); // for analytics
    std::string Personalize(const std::string& text) const;

    std::vector<Ref<Element>> answers;
    std::vector<Ref<Button>> answerButtons;
    Ref<Label> headerLabel, childNameLabel, infoLabel;
    Ref<Button> continueButton;            // confirms the answer
    Ref<Button> closeContinueButton;       // "Not now", next to a suggested step
    std::string headerText, childNameText; // with placeholders
    std::string childName, childGender;
    int completedLessonIndex = 0;
    LessonSurveyResponse selectedSurveyResponse = LessonSurveyResponse::None;
    LessonSurveyFollowup suggestedFollowup = LessonSurveyFollowup::None;
};
