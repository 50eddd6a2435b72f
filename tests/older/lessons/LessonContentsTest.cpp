#include "older/lessons/LessonContents.h"
#include "app/curriculum/LessonData.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "older/lessons/LessonActivities.h"
#include "tests/engine/ContentTest.h"

#include <fmt/format.h>

using testing::ElementsAre;

namespace {

class LessonContentsTest : public ContentTest {
protected:
    Ref<LessonContents> Make(const std::string& inside) {
        Write("Lesson.xml", "<Object><LessonContents/>" + inside + "</Object>");
        return Resources::Load<ObjectTemplate>("Lesson")->Instantiate()->Get<LessonContents>();
    }
};

std::string Task(const std::string& type, const std::string& inside = "") {
    return "<Object><LessonTaskInfo type='" + type + "'/>" + inside + "</Object>";
}

TEST_F(LessonContentsTest, TasksAndPagesAreInTheOrderOfTheTree) {
    const auto lesson = Make(Task("NEW_LETTER", R"(
            <Object><LessonSubTaskInfo label="Aa"/><Object><LessonActivityVideo video="SoundStoryM"/></Object>
                <Object active="false"><LessonActivityVideo video="SoundStoryS"/></Object></Object>
            <Object><LessonSubTaskInfo/><Object><LessonActivityBook/></Object></Object>
            <Object><LessonSubTaskInfo label="Bb"/></Object>)") +
                             Task("SOUND_STORY") + Task("REWARD") + Task("BOOK"));
    EXPECT_EQ(lesson->LessonTasks().size(), 4u);
    EXPECT_EQ(lesson->NumActualTasks(), 3);
    EXPECT_EQ(lesson->RewardTaskNumber(), 2);
    const LessonTaskInfo& task = *lesson->LessonTasks().front();
    EXPECT_EQ(task.GetSubTaskLabelsCombined(), "(Aa Bb)");
    EXPECT_EQ(task.SubTasks[0]->Activities.size(), 1u) << "inactive pages are left out";
    EXPECT_EQ(task.SubTasks[1]->Activities[0]->GetActivityName(), "BOOK");
    EXPECT_THAT(lesson->GetRequiredVideos(), ElementsAre(VideoNameKey::SoundStoryM));
}

TEST_F(LessonContentsTest, SlideShowsKeepTheirOrder) {
    const auto lesson = Make(R"xml(<Object><LessonActivityNewSound>
            <Slide voice="Look."><LetterEmphasis letters="(ou)" voice="Two letters."/></Slide>
            <Slide voice="It says"><LetterEmphasis letters="(ou)" sound="Ou"/></Slide>
            <Slide voice="And this?"><LetterGrapheme letters="(ow)"/></Slide>
            <Slide voice="Bye!"/></LessonActivityNewSound></Object>)xml");
    const auto page = lesson->GetObject()->GetBelow<LessonActivityNewSound>();
    const ShownSliders& shown = page->Shown;
    EXPECT_EQ(shown.introClips.size(), 2u) << "a remark about letters isn't their sound";
    ASSERT_EQ(shown.sets.size(), 2u);
    EXPECT_NE(shown.sets[0].phonemeClip, "");
    EXPECT_EQ(shown.sets[1].graphemes.front().grapheme, "ow");
    EXPECT_EQ(shown.sets[1].phonemeClip, "") << "these letters are only talked about";
    EXPECT_EQ(shown.outroClips.size(), 1u);
    EXPECT_TRUE(page->IsSystemModeled);
}

TEST(GraphemeSetTest, ReadsWordsAsLessonsMarkThemUp) {
    const std::pair<const char*, const char*> words[] = {
        {"(sh)ip", "sh/DIGRAPH/SLOW i/NORMAL/SLOW p/NORMAL/FAST"},
        {"be{ll}", "b/NORMAL/FAST e/NORMAL/SLOW ll/DOUBLE/SLOW"},
        {"m{e^d}", "m/NORMAL/SLOW ed/DOUBLE/FAST"},
        {"-y*", "y/LONG_VOWEL/SLOW"},
        {"ca*ke^", "c/NORMAL/FAST a/LONG_VOWEL/SLOW k/NORMAL/FAST e/SILENT_E/SILENT"},
    };
    for (auto& [word, expected] : words) {
        std::string all;
        for (auto& info : GraphemeSet::Of(word).graphemes)
            all += fmt::format("{}{}/{}/{}", all.empty() ? "" : " ", info.grapheme,
                               EnumName(info.graphemeType), EnumName(info.phonemeType));
        EXPECT_EQ(all, expected);
    }
    EXPECT_EQ(GraphemeSet::Of("[the]").graphemeSetType, GraphemeSetType::SIGHT_WORD);
}

class WrittenLessonsTest : public EngineTest {};

TEST_F(WrittenLessonsTest, HaveTheSameTasksOnTheOlderPages) {
    UseBuiltContent();
    int lessons = 0;
    for (auto& so : Resources::Load<LessonSequenceSO>("Data/Curriculum")->ModelSos()) {
        const auto written = LessonData::Load(so->lesson.GetNewTemplateResourcesPath());
        if (!written) continue;
        const auto older = Resources::Load<ObjectTemplate>(so->lesson.GetContentsTemplateResourcesPath());
        ASSERT_TRUE(older) << so->lesson.newTemplateName;
        const auto tasks = older->Prototype().GetAllBelow<LessonTaskInfo>();
        ASSERT_EQ(tasks.size(), written->tasks.size()) << so->lesson.newTemplateName;
        for (size_t i = 0; i < tasks.size(); ++i) {
            const TaskData& task = *written->tasks[i];
            // Here, the older pages leave out spelling, since another page is for writing the word.
            const auto left = task.type != TaskType::SpellingAndWriting
                                  ? 0
                                  : std::ranges::count(task.activities, ActivityType::Spelling,
                                                       [](auto& page) { return page->Type(); });
            EXPECT_EQ(tasks[i]->GetObject()->GetAllBelow<LessonActivityInfo>().size() + size_t(left),
                      task.activities.size())
                << so->lesson.newTemplateName << ", task " << i + 1;
        }
        const auto isCard = [](auto& info) { return info.bookDataObjectSO || info.minigameDataObjectSO; };
        EXPECT_EQ(older->Prototype().Get<LessonContents>()->PostLessonTasks.size(),
                  size_t(std::ranges::count_if(so->suggestedActivitiesInfoList, isCard)))
            << so->lesson.newTemplateName;
        ++lessons;
    }
    EXPECT_GT(lessons, 100);
}

} // namespace
