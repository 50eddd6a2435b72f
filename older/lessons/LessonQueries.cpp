#include "older/lessons/LessonQueries.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "older/lessons/LessonsManager.h"

COMPONENT(UILessonRestartLessonQuery)
COMPONENT(UILessonStartQuery)
COMPONENT(UILessonLapsedHandler)

static int OpenedLessonIndex() {
    const auto lesson = Older::LessonsManager::I();
    return lesson ? lesson->OpenedLessonIndex() : -1;
}

const Messages& LessonQuery::Handlers() const {
    static const Messages all{
        {"OnYesButtonClicked", &LessonQuery::OnYesButtonClicked},
        {"OnNoButtonClicked", &LessonQuery::OnNoButtonClicked},
        {"OnCloseButtonClicked", &LessonQuery::Hide},
    };
    return all;
}

void LessonQuery::Fields(Archive& archive) {
    EACH_FIELD(archive, question, yes, no, questionText, yesText, noText);
}

void LessonQuery::Show(Ref<Object> panelOwner) {
    owner = panelOwner;
    questionText->text = question;
    yesText->text = yes;
    noText->text = no;
    GetObject()->SetActive(true);
}

// --- Restart the lesson? ---

void UILessonRestartLessonQuery::Fields(Archive& archive) {
    LessonQuery::Fields(archive);
    archive("textUponReturningAfterAnHour", m_TextUponReturningAfterAnHour);
    archive("textUponReturningAfterAnHourAndCompletedWordReading",
            m_TextUponReturningAfterAnHourAndCompletedWordReading);
}

void UILessonRestartLessonQuery::Show(Ref<Object> panelOwner, const LessonContents& lesson, int currentTask) {
    const int wordReadingTask = lesson.WordReadingTaskNumber();
    if (currentTask == wordReadingTask) return; // the lesson would restart at this task anyway
    if (wordReadingTask >= 0 && currentTask > wordReadingTask) {
        startingTask = wordReadingTask;
        question = m_TextUponReturningAfterAnHourAndCompletedWordReading;
        yes = "Ok, restart Word Reading";
    } else {
        startingTask = 0;
        question = m_TextUponReturningAfterAnHour;
        yes = "Ok, restart lesson";
    }
    LessonQuery::Show(panelOwner);
}

void UILessonRestartLessonQuery::ReportClick(const char* button) const {
    const char* modal = startingTask > 0 ? "resume_lesson_word_reading" : "resume_lesson_task_0";
    AnalyticsManager::I().WarningModalButtonClicked(button, modal, {.lessonIndex = OpenedLessonIndex()});
}

void UILessonRestartLessonQuery::OnYesButtonClicked() {
    ReportClick("restart");
    if (owner) owner->Send("LessonRestartRequestedMsg", startingTask);
    Hide();
}

void UILessonRestartLessonQuery::OnNoButtonClicked() {
    ReportClick("continue");
    if (owner) owner->Send("LessonContinueRequestedMsg");
    Hide();
}

// --- Open the lesson early? ---

static constexpr const char* EarlyUnlock = "early_unlock";

void UILessonStartQuery::Show(Ref<Object> panelOwner) {
    AnalyticsManager::I().WarningModalDisplayed(EarlyUnlock, {.lessonIndex = OpenedLessonIndex()});
    LessonQuery::Show(panelOwner);
}

void UILessonStartQuery::OnYesButtonClicked() {
    AnalyticsManager::I().WarningModalButtonClicked("continue", EarlyUnlock,
                                                    {.lessonIndex = OpenedLessonIndex()});
    if (owner) owner->Send("LessonOverrideLockedMsg", true);
    Hide();
}

void UILessonStartQuery::OnNoButtonClicked() {
    AnalyticsManager::I().WarningModalButtonClicked("cancel", EarlyUnlock,
                                                    {.lessonIndex = OpenedLessonIndex()});
    SuggestedActivitiesEvents::OpeningSuggestedActivities();
    Hide();
}

void UILessonStartQuery::Hide() {
    if (owner) owner->Send("LessonStartQueryClosedMsg", 0);
    LessonQuery::Hide();
}
