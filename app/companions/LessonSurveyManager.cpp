#include "app/companions/LessonSurveyManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonSurveyEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"

COMPONENT(LessonSurveyManager)

using Events = LessonMapEvents;

static constexpr double MaxFadeTime = 1000; // in milliseconds

static void SaveAnswer(LessonSurveyResponse response) {
    Child()->lastLessonSurveyResponse = EnumName(response);
    PrefsUtil::SetLastLessonSurveyResponse(response, Child()->childsId);
    Users().SaveUser();
}

static void Report(LessonSurveyResponse response, LessonSurveyFollowup followup) {
    const int lesson = Child()->LastCompletedLessonIndex();
    AnalyticsManager::I().LessonSurveyResponse(EnumExtensions::ToSnakeCase(response), lesson);
    if (response == LessonSurveyResponse::TooEasy || response == LessonSurveyResponse::TooHard)
        AnalyticsManager::I().LessonSurveyAction(EnumExtensions::ToSnakeCase(followup), lesson);
}

void LessonSurveyManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    rainbow = Make<RainbowTransitionView>(mainDocument->Root()->Q("RainbowTakeover"), /*hideOnAwake*/ true);
    page = Make<LessonSurveyView>(mainDocument->Root()->Q("PageLessonSurvey"), /*hideOnAwake*/ true);

    Events::OpeningLessonSurvey.Add(*this, [this](std::function<void()> onSurveyClosed) {
        ShowLessonSurvey(Child()->LastCompletedLessonIndex(), std::move(onSurveyClosed));
    });
    Events::ClosingLessonSurvey.Add(*this, [this] { Start(Close()); });
    LessonSurveyEvents::SurveyResponseProcessed.Add(*this, &SaveAnswer);
    Events::RecordingSurveyResponseAnalytics.Add(
        *this, [](LessonSurveyResponse response, LessonSurveyFollowup, LessonSurveyFollowup followup) {
            Report(response, followup);
        });
    Events::LessonSurveyTakeAssessmentButtonClicked.Add(*this, [this] { Start(OpenAssessment()); });
    Events::LessonSurveyGoToNextLessonButtonClicked.Add(*this, &OpenNextLesson);
    for (auto* event :
         {&Events::LessonSurveyGoToBooksButtonClicked, &Events::LessonSurveyGoToGamesButtonClicked})
        event->Add(*this, [this] { OpenActivitiesNext(); });
    MapTabEvents::InitialStartupRevealReady.Add(*this, [this] { OpenActivitiesIfWanted(); });
}

Routine LessonSurveyManager::Open(int lessonIndex, std::function<void()> onSurveyClosed) {
    onClosed = std::move(onSurveyClosed);
    // Opens the page even if filling it fails, since the map is waiting for an answer.
    Guarded([&] { page->RenderLessonSurveyContent(lessonIndex, *Child()); });
    ElementExtensions::PreparePictures(*page->Top());
    co_await rainbow->EngageRainbowTakeover();
    page->Show();
    co_await page->Top()->TransitionsDone(MaxFadeTime);
    cover = Make<MapCover>(/*isAnimated*/ false);
    Events::OpenedLessonSurvey();
}

Routine LessonSurveyManager::Close() {
    page->Hide();
    co_await Until([this] { return page->IsHidden(); });
    co_await rainbow->DisengageRainbowTakeover();
    rainbow->Hide();
    const auto callback = std::exchange(onClosed, {});
    if (callback) Guarded(callback);
    Events::ClosedLessonSurvey();
    OpenActivitiesIfWanted();
    cover = nullptr;
}

Routine LessonSurveyManager::OpenAssessment() {
    page->Hide();
    co_await Until([this] { return page->IsHidden(); });
    LoadingScreenManager::I()->OpenScene(SceneIndex::PlacementAssessment, LoadingScreenVariant::Blank);
}

// A grown-up who doesn't pass the gate returns to the survey.
void LessonSurveyManager::OpenNextLesson() {
    auto open = [] {
        Child()->ClearTimerForLessonUnlock();
        LoadingScreenManager::I()->OpenLesson(Child()->CurrentLessonIndex());
    };
    GrownupGateSpawner::I().SpawnGrownupGate(open, GrownupGateAnalyticsDestination::LessonOpen,
                                             /*fireCallbackEarly*/ false);
}

// Once the survey has closed, opens Ruzu's activity sheet without showing her on the map first.
void LessonSurveyManager::OpenActivitiesNext() {
    PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(Child()->childsId);
    shouldOpenActivities = true;
    Events::ClosingLessonSurvey();
}

// While there are pending messages, this does nothing. Once they're closed, InitialStartupRevealReady calls
// it again.
void LessonSurveyManager::OpenActivitiesIfWanted() {
    if (!shouldOpenActivities || !page->IsHidden()) return;
    if (!TemporaryData().HasInitialStartupRevealCompleted) return;
    shouldOpenActivities = false;
    SuggestedActivitiesEvents::OpeningSuggestedActivities();
}
