#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/shell/AppManager.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/TemporaryDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

using MigrationTest = FamilyTest;

TEST_F(MigrationTest, KeepsAChildAtItsPlaceInTheCurriculum) {
    const struct {
        int version, lesson, placement, newLesson, newPlacement;
    } cases[] = {
        {3, 0, -1, 0, -1},     {3, 11, -1, 9, -1},  {3, 11, 18, 10, 18}, {3, 15, -1, 14, -1},
        {3, 18, 18, 21, 18},   {3, 25, 24, 30, 24}, {3, 27, 26, 34, 26}, {3, 33, -1, 41, -1},
        {3, 40, -1, 47, -1},   {3, 52, -1, 59, -1}, {4, 10, -1, 10, -1}, {4, 11, -1, 12, -1},
        {4, 30, -1, 41, -1},   {5, 65, -1, 65, -1}, {5, 66, -1, 68, -1}, {5, 104, 100, 111, 104},
        {5, 108, -1, 118, -1}, {6, 66, 66, 66, 66}, {7, 66, 66, 66, 66},
    };
    for (auto& one : cases) {
        ChildModel child;
        child.SetCurriculumVersion(one.version);
        child.SetCurrentLessonIndex(one.lesson);
        child.SetCurrentTaskIndex(4);
        child.placementLessonIndex = one.placement;
        PrefsUtil::RecordChildCompletedSuggestedActivity(child.childsId, 3);
        SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(child);

        const std::string which = fmt::format("version {}, lesson {}", one.version, one.lesson);
        EXPECT_EQ(child.CurrentLessonIndex(), one.newLesson) << which;
        EXPECT_EQ(child.placementLessonIndex, one.newPlacement) << which;
        EXPECT_EQ(child.CurriculumVersion(), std::max(one.version, 6)) << which;
        EXPECT_EQ(child.CurrentTaskIndex(), one.version < 6 ? 0 : 4) << which;
        EXPECT_EQ(PrefsUtil::HasChildCompletedSuggestedActivity(child.childsId, 3),
                  one.lesson == one.newLesson)
            << which;
    }
}

// The account is loaded before any scene has loaded the lessons.
TEST_F(MigrationTest, AStoredChildNeedsNoLessonsForIt) {
    LogIn();
    Child(Mila).SetCurriculumVersion(4);
    Users().SaveUser();
    MainLoop::Close();
    ASSERT_FALSE(LessonDataManager::I());
    EXPECT_EQ(Place(Child(Mila)), std::pair(14, 0));
    const auto& notes = TemporaryDataPersistence::Instance();
    EXPECT_TRUE(notes.ShouldShowCurriculumUpdateDialog && notes.ShouldShowUpdateDevicesDialog);
    EXPECT_EQ(notes.MigratedToLessonIndex, 14);
}

TEST_F(MigrationTest, IsReportedOnceForEachChild) {
    AppManager::I(); // records the migrator's reports
    ChildModel early, late;
    for (int times = 0; times < 2; ++times)
        for (ChildModel* child : {&early, &late}) {
            AnalyticsManager::I().AnalyticsManagerReady = child == &late;
            child->SetCurriculumVersion(5);
            SaveDataMigrator::ApplyChildDataMigrationsThroughMutation(*child);
        }
    Seconds(1);
    const std::string events = server.Control("events");
    for (const ChildModel* child : {&early, &late}) { // the first report waited for analytics to be ready
        const size_t first = events.find(child->childsId);
        EXPECT_NE(first, std::string::npos);
        EXPECT_EQ(events.find(child->childsId, first + 1), std::string::npos);
    }
}
