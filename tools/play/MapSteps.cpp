// Steps that open pages on top of the map, without having to navigate there.

#include "app/base/PrefsUtil.h"
#include "app/companions/LessonSurveyManager.h"
#include "app/companions/RuzuCharacterManager.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/map/MapCameraManager.h"
#include "app/map_pages/AllLessonsCompleteManager.h"
#include "app/map_pages/IntroVideoManager.h"
#include "app/map_pages/LessonMapManager.h"
#include "app/map_pages/StoneState.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

// --- Opening the map ---

static void OpenMap() {
    const Task<> load = LoadingScreenManager::I()->LoadScene(SceneIndex::LessonsMap, Scenes::Mode::Replace,
                                                             /*loadAsync*/ true, LoadingScreenVariant::Blank);
    WaitUntil([&] { return load.IsOver(); }, "the map doesn't open");
}

static std::string ShowMap(App& app, PlayWords& words) {
    EnsureFamily(app);
    FollowStep(app, "progress " + words.Word("a lesson index"));
    Child()->SetNextLessonDT(0); // today
    OpenMap();
    return "";
}

// Most other steps need a child who has already started, no matter which scene is open.
static void EnsureBeginner(App& app) {
    Settle();
    if (!Users().HasServerAccount()) FollowStep(app, "map 5");
}
static void EnsureMap(App& app) {
    EnsureBeginner(app);
    if (Scenes::ActiveIndex() != int(SceneIndex::LessonsMap)) OpenMap();
}

// --- Pages on top of the map ---

static std::string Preview(App& app, PlayWords& words) {
    EnsureMap(app);
    const int index = int(words.Number("a lesson index"));
    const auto state = words.Choice<StoneState>("a state");
    // Without the timer, the lesson would count as open.
    if (state == StoneState::TOMORROW) Child()->StartTimerForNextLessonUnlock();
    LessonsMapEvents::StoneClicked(index, state, /*number*/ index + 1, /*availability*/ "");
    RunFor(1);
    return "";
}

static Task<> PresentGuide(Ref<LessonMapManager> map) {
    map->ShowRewardsOverlay();
    co_await map->PresentGrownupGuideCards();
    co_await map->AnimateGrownupGuideCardToHeader();
    map->HideRewardsOverlay();
}

static std::string ShowUnlockedGuide(App& app, PlayWords& words) {
    EnsureMap(app);
    const auto guide = words.Choice<GrownupGuideTaskType>("a guide");
    auto task = Make<LessonTask>(); // for the guide's card, which shows what it's about
    task->taskData = std::make_shared<TaskData>();
    task->taskData->type = GrownupGuideUtil::GetTaskType(guide);
    auto map = Scenes::Find<LessonMapManager>();
    map->SetRewardsOverlayData({{guide, task}});
    PresentGuide(map).Forget();
    RunFor(1);
    return "";
}

static Task<> Celebrate() {
    auto party = Resources::Load<ObjectTemplate>("Map/AllLessonsComplete")->Instantiate();
    co_await party->Get<AllLessonsCompleteManager>()->PlayAllLessonsCompleteSequence();
    party->Destroy(); // otherwise the party's page would still cover the map
}

static std::string Party(App& app, PlayWords&) {
    EnsureMap(app);
    Celebrate().Forget();
    RunFor(1);
    return "";
}

static std::string IntroFilm(App& app, PlayWords&) {
    EnsureMap(app);
    Scenes::Find<IntroVideoManager>(Object::Among::All)->ShowIntroVideo();
    return "";
}

static std::string PreReader(App& app, PlayWords&) {
    EnsureMap(app);
    MapTabEvents::ShowPreReaderCallout();
    RunFor(1);
    return "";
}

static std::string Survey(App& app, PlayWords& words) {
    EnsureMap(app);
    Scenes::Find<LessonSurveyManager>()->ShowLessonSurvey(int(words.Number("a lesson index")));
    RunFor(2);
    return "";
}

static std::string Introduce(App& app, PlayWords&) {
    EnsureMap(app);
    Scenes::Find<RuzuCharacterManager>()->ReplayIntroductionFlowForCurrentChild();
    return "";
}

// --- Events before the map opens ---

static std::string CompleteLesson(App& app, PlayWords& words) {
    EnsureBeginner(app);
    const int number = int(words.Number("a lesson's number"));
    const auto child = Users().CurrentChild();
    child->MoveTo({number - 1, 0});
    child->SetLessonToReward(number - 1);
    Users().SetLessonComplete(number - 1).Forget();
    PrefsUtil::ClearChildCompletedSuggestedActivities(child->childsId);
    TemporaryData().PendingSuggestedActivityIndex.reset();
    OpenMap();
    return "";
}

static std::string Place(App& app, PlayWords& words) {
    EnsureBeginner(app);
    auto child = Users().CurrentChild();
    // These notes from an assessment make the map show how the child skips ahead.
    auto& notes = TemporaryData();
    notes.PlacementAssessmentOriginalLessonIndex = child->CurrentLessonIndex();
    notes.PlacementAssessmentNewLessonIndex = int(words.Number("a lesson's number")) - 1;
    child->MoveTo({notes.PlacementAssessmentNewLessonIndex, /*task*/ 0});
    OpenMap();
    return "";
}

static std::string UseCurriculum(App&, PlayWords& words) {
    const std::string file = words.Word("a curriculum's file");
    auto lessons = Resources::Load<LessonSequenceSO>(ResourceName(file));
    if (!lessons) throw PlayError("there is no curriculum in " + file);
    LessonDataManager::I()->DefaultLessonSequence()->OverwriteLessonSequence(lessons->ModelSos());
    return "";
}

// --- Performance ---

static std::string MeasureScrolling(App&, PlayWords&) {
    auto camera = Scenes::Find<MapCameraManager>();
    constexpr float farAway = 1e6f; // ClampY limits this to the ends of the map
    const float top = camera->ClampY(farAway, MapCameraManager::SoftEdge);
    const float bottom = camera->ClampY(-farAway, MapCameraManager::SoftEdge);
    std::vector<double> costs; // in milliseconds per frame
    int maxCalls = 0;
    for (float y = bottom; y < top; y += 0.5f) {
        camera->CenterOnPosition(y);
        const FrameCost frame = MeasureFrame();
        costs.push_back(frame.milliseconds);
        maxCalls = std::max(maxCalls, frame.drawCalls);
    }
    std::ranges::sort(costs);
    return fmt::format(
        "At most {} draw calls; {:.1f} ms of processor time a frame at the median, {:.1f} ms at most",
        maxCalls, costs.at(costs.size() / 2), costs.back());
}

static const PlaySteps steps{
    {"map", "INDEX - opens the map at a lesson index, after signing in a family if there is none", &ShowMap},
    {"preview", "INDEX STATE - opens the card of a lesson over the map, as its stone does", &Preview},
    {"unlock-guide", "GUIDE - presents a guide on the map, as after a lesson that unlocks it",
     &ShowUnlockedGuide},
    {"pre-reader", "- tells a family that its child can start without knowing any letters", &PreReader},
    {"survey", "INDEX - asks a grown-up how that lesson went", &Survey},
    {"introduce", "- has Ruzu say who she is, as after the first lesson", &Introduce},
    {"party", "- begins the party after the last lesson", &Party},
    {"complete", "NUMBER - opens the map as after the end of that lesson, with its gifts", &CompleteLesson},
    {"place", "NUMBER - opens the map as after an assessment that leads to that lesson", &Place},
    {"curriculum", "FILE - uses other lessons in place of the app's", &UseCurriculum},
    {"scroll-map", "- scrolls the map from bottom to top, and prints what that costs", &MeasureScrolling},
    {"intro-film", "- welcomes a new family with its film, over the map", &IntroFilm},
};
