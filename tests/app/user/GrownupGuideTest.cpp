#include "app/curriculum/LessonDataManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/UserManager.h"
#include "engine/scene/Scenes.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"

#include <fstream>

using testing::ElementsAre;
using testing::IsEmpty;

class GrownupGuideTest : public EngineTest {
protected:
    GrownupGuideTest() {
        std::filesystem::create_directories(folder);
        Resources::SetFolder(folder);
        Files::SetDataFolder(folder);
        std::ofstream(folder / "lessons.xml") << R"(
            <LessonSequenceSO>
                <LessonSO id="10"/>
                <LessonSO id="11">
                    <GrownupGuideDataObjectSO taskType="Books"/><GrownupGuideDataObjectSO taskType="SightWords"/>
                </LessonSO>
            </LessonSequenceSO>)";
        std::ofstream(folder / "start.xml") << R"(
            <UnlockCurriculumSo>
                <Start key="-1">
                    <GrownupGuideDataObjectSO taskType="Books"/>
                    <GrownupGuideDataObjectSO taskType="Digraphs"/>
                </Start>
            </UnlockCurriculumSo>)";
        std::ofstream(folder / "manager.xml") << R"(
            <Object><LessonDataManager defaultLessonSequence="lessons" startingUnlockedRewardsCurriculum="start"/></Object>)";
        Resources::Load<ObjectTemplate>("manager")->Instantiate();
    }
    ~GrownupGuideTest() override { std::filesystem::remove_all(folder); }

    const std::filesystem::path folder = testing::TempDir() + "guides";
};

TEST_F(GrownupGuideTest, GuidesOpenWithTheLastLessonThatHoldsThem) {
    using Guides = GrownupGuideUtil;
    EXPECT_EQ(Guides::GetUnlockIndexForGrownupTaskType(TaskType::GrownupBooks), 1);
    EXPECT_EQ(Guides::GetUnlockIndexForGrownupTaskType(TaskType::GrownupDigraphs), -1);
    EXPECT_THROW(Guides::GetUnlockIndexForGrownupTaskType(TaskType::HowToSoundSliders), std::out_of_range);
    EXPECT_THROW(Guides::GetUnlockIndexForGrownupTaskType(TaskType::Book), std::invalid_argument);
    EXPECT_EQ(Guides::GetTaskType(GrownupGuideTaskType::Digraphs), TaskType::GrownupDigraphs);
    EXPECT_THROW(Guides::GetTaskType(GrownupGuideTaskType(7)), std::out_of_range);
}

TEST_F(GrownupGuideTest, WhatIsLeftToRead) {
    using Guides = GrownupGuideUtil;
    using enum GrownupGuideTaskType;
    Users().Grownup().CompletedGrownupGuides = {Digraphs};
    Users().Grownup().UnlockedGrownupGuides = {Digraphs, Books};
    EXPECT_THAT(Guides::GetAllUnreadGrownupTaskTypes(), ElementsAre(Books));
    EXPECT_EQ(Guides::GetUnreadGrownupGuideExpectedDurationInMinutes(), 6) << "two entries of 3 minutes";
    EXPECT_EQ(Guides::GetGrownupGuideTaskSubtitle(TaskType::GrownupBooks), "Earned at Lesson 2");
    EXPECT_EQ(Guides::GetGrownupGuideTaskSubtitle(TaskType::Book), std::nullopt);
    EXPECT_THAT(log, IsEmpty());
    EXPECT_EQ(Guides::GetGrownupGuideTaskSubtitle(TaskType::GrownupLongVowels), std::nullopt);
    EXPECT_EQ(log.size(), 1u);
}
