#include "app/lessons/LessonTask.h"
#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "tests/engine/EngineTest.h"

class LessonTaskTest : public EngineTest {};

TEST_F(LessonTaskTest, EveryTaskOfALessonTellsAGrownupWhatItTeachesAndHowToHelp) {
    UseBuiltContent();
    for (auto& so : Resources::Load<LessonSequenceSO>("Data/Curriculum")->ModelSos()) {
        const auto lesson = LessonData::Load(so->lesson.GetNewTemplateResourcesPath());
        if (!lesson) continue; // not written yet
        for (auto& data : lesson->tasks) {
            const auto task = Make<LessonTask>();
            task->taskData = data;
            EXPECT_NE(task->GetLessonPreviewDescription(), "") << EnumName(data->type);
            EXPECT_NE(task->GetTaskTipInfo(), "") << EnumName(data->type);
        }
    }
    EXPECT_EQ(log, std::vector<std::string>());
}
