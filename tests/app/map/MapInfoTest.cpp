#include "app/curriculum/GameContents.h"
#include "app/map/LessonsMapMiddleware.h"
#include "app/user/TemporaryDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

using testing::ElementsAre;

namespace {

class MapInfoTest : public FamilyTest {
protected:
    MapInfoTest() { OpenMap(); }
    void OpenMap() {
        LogIn();
        middleware = Object::New("Map")->Add<LessonsMapMiddleware>();
    }
    Ref<LessonsMapMiddleware> middleware;
};

TEST_F(MapInfoTest, TheMapOpensAsTheLastSceneLeftIt) {
    using enum LessonMapInitialState;
    using enum StoneState;
    const auto nothing = [] {};
    const auto completed = [] { Child(Mila).SetLessonToReward(11); };
    const auto completedToday = [&] {
        completed();
        Child(Mila).SetNextLessonDT(Clock::UnixSeconds() + 60);
    };
    const auto placed = [](int from, int to) {
        TemporaryData().PlacementAssessmentOriginalLessonIndex = from;
        TemporaryData().PlacementAssessmentNewLessonIndex = to;
    };
    struct Case {
        const char* what;
        std::function<void()> before;
        LessonMapInitialState state;
        int from;
        StoneState previous, current;
    };
    for (auto& [what, before, state, from, previous, current] : {
             Case{"to look around", nothing, Default, -1, COMPLETED, AVAILABLE},
             Case{"after a lesson", completed, Rewards, 11, JUST_COMPLETED, AVAILABLE},
             Case{"the next lesson opens tomorrow", completedToday, Rewards, 11, JUST_COMPLETED, TOMORROW},
             Case{"for a teacher it is open",
                  [&] {
                      completedToday();
                      Users().Grownup().teacherId = 3;
                  },
                  Rewards, 11, JUST_COMPLETED, AVAILABLE},
             Case{"the curriculum has changed",
                  [&] {
                      completed();
                      TemporaryData().ShouldSkipRewardsAfterMigration = true;
                  },
                  Default, -1, COMPLETED, AVAILABLE},
             Case{"placed further on", [&] { placed(3, 12); }, SkipAhead, 3, COMPLETED, AVAILABLE},
             Case{"and only once",
                  [&] {
                      placed(3, 12);
                      middleware->GetMapInfo();
                  },
                  Default, -1, COMPLETED, AVAILABLE},
             Case{"placed where the child is", [&] { placed(12, 12); }, Default, -1, COMPLETED, AVAILABLE},
             Case{"another device has gone on since", [] { Child(Mila).SetLessonToReward(10); }, Default, -1,
                  COMPLETED, AVAILABLE},
         }) {
        StartOn(what); // a new device for each case
        OpenMap();
        before();
        const FullMapInfo info = middleware->GetMapInfo();
        EXPECT_EQ(info.InitialState, state) << what;
        EXPECT_EQ(info.TransitionFromIndex, from) << what;
        EXPECT_EQ(info.StonesInfo.at(11).StoneState, previous) << what;
        EXPECT_EQ(info.StonesInfo.at(12).StoneState, current) << what;
        EXPECT_EQ(info.StonesInfo.at(13).StoneState, LOCKED) << what;
        // A grown-ups' lesson has the same number as the lesson before it.
        EXPECT_EQ(info.StonesInfo.at(1).VisibleLessonNumber, 1);
        EXPECT_EQ(info.StonesInfo.at(12).VisibleLessonNumber, 12);
    }
}

TEST_F(MapInfoTest, GiftsComeInTheirOrderAndAGameSpeaksForItsContents) {
    auto lesson = std::make_shared<LessonSO>();
    auto add = [&](auto reward, int id, bool isHidden = false) {
        reward->id = id;
        reward->hiddenReward = isHidden;
        lesson->rewardDataObjects.push_back(reward);
    };
    auto content = [](MinigameType type) {
        auto made = std::make_shared<PartyTimeRewardSO>();
        made->minigameType = type;
        return made;
    };
    add(content(MinigameType::PartyTime), 1);
    add(content(MinigameType::SoundBingo), 2);
    add(std::make_shared<MinigameDataObjectSO>(), 3, true);
    auto game = std::make_shared<MinigameDataObjectSO>();
    game->minigameType = MinigameType::PartyTime;
    add(game, 4);
    add(std::make_shared<VideoDataObjectSO>(), 5);
    add(std::make_shared<CharacterDataObjectSO>(), 6);
    add(std::make_shared<LetterDataObjectSO>('m'), 7);
    add(std::make_shared<BookDataObjectSO>(), 8);
    add(std::make_shared<GrownupGuideDataObjectSO>(), 9);
    auto sequence = LessonDataManager::I()->DefaultLessonSequence();
    auto lessons = sequence->ModelSos();
    lessons.at(11) = lesson;
    sequence->OverwriteLessonSequence(lessons);

    std::vector<int> ids;
    for (auto& reward : middleware->GetCurrentRewards()) ids.push_back(reward->id);
    EXPECT_THAT(ids, ElementsAre(8, 7, 6, 5, 4, 2));
}

TEST_F(MapInfoTest, TheStoreIsAskedAboutNowAndThen) {
    for (auto [lesson, isAsked] :
         {std::pair(1, true), {2, false}, {56, true}, {57, false}, {61, true}, {62, false}}) {
        Child(Mila).SetCurrentLessonIndex(lesson);
        EXPECT_EQ(LessonsMapMiddleware::ShouldRequestReview(), isAsked) << lesson;
    }
}

// Mila has finished 12 lessons, including the grown-ups' lesson.
TEST_F(MapInfoTest, TheSurveySkipsTheLessonOfAPlacement) {
    for (auto [placedAt, isAsked] : {std::pair(-1, true), {12, false}, {11, true}, {10, true}}) {
        Child(Mila).placementLessonIndex = placedAt;
        EXPECT_EQ(LessonsMapMiddleware::ShouldShowPostLessonSurvey(), isAsked) << placedAt;
    }
}

} // namespace
