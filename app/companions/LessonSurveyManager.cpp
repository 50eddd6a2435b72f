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

static void Report(LessonSurveyResponse response, LessonSurveyFollowup taken) {
    const int lesson = Child()->LastCompletedLessonIndex();
    AnalyticsManager::I().LessonSurveyResponse(EnumExtensions::ToSnakeCase(response), lesson);
    if (response == LessonSurveyResponse::TooEasy || response == LessonSurveyResponse::TooHard)
        AnalyticsManager::I().LessonSurveyAction(EnumExtensions::ToSnakeCase(taken), lesson);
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
        *this, [](LessonSurveyResponse response, LessonSurveyFollowup /*suggested*/,
                  LessonSurveyFollowup taken) { Report(response, taken); });
    Events::LessonSurveyTakeAssessmentButtonClicked.Add(*this, [this] { Start(OpenAssessment()); });
    Events::LessonSurveyGoToNextLessonButtonClicked.Add(*this, &OpenNextLesson);
    for (auto* event :
         {&Events::LessonSurveyGoToBooksButtonClicked, &Events::LessonSurveyGoToGamesButtonClicked})
        event->Add(*this, [this] { OnActivitiesChosen(); });
    // If the map is still starting up when the survey closes, the chosen activities open afterwards.
    MapTabEvents::InitialStartupRevealReady.Add(*this, [this] { OpenChosenActivities(); });
}

Routine LessonSurveyManager::Open(int lessonIndex, std::function<void()> onSurveyClosed) {
    onClosed = std::move(onSurveyClosed);
    // The page opens even if filling it fails, because the map waits until it's closed.
    Guarded([&] { page->RenderLessonSurveyContent(lessonIndex, *Child()); });
    ElementExtensions::PreparePictures(*page->Top());
    co_await rainbow->EngageRainbowTakeover();
    page->Show();
    co_await page->Top()->TransitionsDone(MaxFadeTime);
    // The map's tabs and Ruzu vanish without an animation, which nobody would see behind the page.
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
    OpenChosenActivities();
    cover = nullptr; // brings back the tabs and Ruzu, unless something else still covers the map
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

// Closes the survey, which then leads to Ruzu's activities.
void LessonSurveyManager::OnActivitiesChosen() {
    // The family already meets Ruzu in her sheet, so she doesn't introduce herself on the map.
    PrefsUtil::RecordChildHasSeenSuggestedActivitiesIntro(Child()->childsId);
    hasChosenActivities = true;
    Events::ClosingLessonSurvey();
}

void LessonSurveyManager::OpenChosenActivities() {
    if (!hasChosenActivities || !page->IsHidden()) return;
    // The activities wait for the map's startup messages. InitialStartupRevealReady then calls this again.
    if (!TemporaryData().HasInitialStartupRevealCompleted) return;
    hasChosenActivities = false;
    SuggestedActivitiesEvents::OpeningSuggestedActivities();
}
