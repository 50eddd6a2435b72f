#include "app/lessons/LessonTask.h"
#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/lessons/LessonAssetManager.h"
#include "tests/engine/EngineTest.h"

class LessonTaskTest : public EngineTest {};

TEST_F(LessonTaskTest, EveryTaskOfALessonTellsAGrownupWhatItTeachesAndHowToHelp) {
    UseBuiltContent();
    for (auto& so : Resources::Load<LessonSequenceSO>("Data/Curriculum")->ModelSos()) {
        const auto lesson = LessonData::Load(so->lesson.GetNewTemplateResourcesPath());
        if (!lesson) continue; // hasn't been written yet
        for (auto& data : lesson->tasks) {
            const auto task = Make<LessonTask>();
            task->taskData = data;
            EXPECT_NE(task->GetLessonPreviewDescription(), "") << EnumName(data->type);
            // Tasks that explain sliders to grown-ups have no tips.
            EXPECT_EQ(task->GetTaskTipInfo().empty(), EnumName(data->type).starts_with("HowTo"))
                << EnumName(data->type);
        }
    }
    EXPECT_EQ(log, std::vector<std::string>());
}

TEST_F(LessonTaskTest, ATaskTeachesItsSkillsOrWhatItsPagesPlay) {
    using enum SoundFileType;
    const auto taught = [](const char* skills, std::vector<SoundFileType> played) {
        TaskData task;
        task.skillsLearned = skills;
        task.requiredSoundFiles = std::move(played);
        std::string all;
        for (auto& [sound, letters] : LessonAssetManager::GetTaughtSounds(task)) {
            all += EnumName(sound) + " ";
            for (auto& letter : letters) all += letter.letter;
        }
        return all;
    };
    EXPECT_EQ(taught(" a ,,a_long,xyz", {B}), "A ALong ");
    EXPECT_EQ(taught("{zz},-y*", {B}), "Z zzELong -y") << "known sounds in new letters";
    EXPECT_EQ(taught("", {A, SfxDing, Word_cat_1, Mmm, A}), "A Mmm ");
}
