#include "app/lessons/OpenedLesson.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/ConditionalTaskDataPlacementAssessment.h"
#include "app/lessons/LessonsWarningDialogHelper.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/user/TemporaryDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

class OpenedLessonTest : public FamilyTest {
protected:
    OpenedLessonTest() {
        LogIn();
        Users().EquipChild(Mila);
        Child(Mila).SetCurrentLessonIndex(20);
        Child(Mila).SetCurrentTaskIndex(2);
        // The lessons in the family's sequence contain no tasks.
        auto lesson = std::make_shared<LessonSO>();
        lesson->lesson.id = 7;
        lesson->lesson.newTemplateName = "Words";
        for (int task : {2, 4})
            lesson->suggestedActivitiesInfoList.push_back(
                {.suggestedActivityType = SuggestedActivityType::Task, .lessonIndex = 20, .taskIndex = task});
        auto sequence = std::make_shared<LessonSequenceSO>();
        sequence->OverwriteLessonSequence(std::vector<Asset<LessonSO>>(30, lesson));
        LessonDataManager::I()->SetNewLessonSequence(sequence);
        std::filesystem::create_directories(folder / "Lessons/Data");
        std::ofstream(folder / "Lessons/Data/Words.xml")
            << "<LessonData "
               "name='Words'><LetterReview/><NewLetter/><WordReading/><Book/><QuickCheck/></LessonData>";
    }
    Held<OpenedLesson> Open(int index = 20) {
        Child(Mila).SetLastOpenedLessonIndex(index);
        return OpenedLesson::Open({});
    }
    // Writes two tutorials. If the child was placed in the lesson at index 20, both come before its third
    // task.
    ConditionalTasks WriteTutorials() {
        std::filesystem::create_directories(folder / "Lessons/ConditionalTasks");
        std::filesystem::create_directories(folder / "Data");
        ConditionalTasks tutorials;
        for (std::string name : {"SoundSliders", "SoundingOutWords"}) {
            std::ofstream(folder / "Lessons/ConditionalTasks" / (name + ".xml"))
                << "<LessonData><HowTo" << name << " tutorial='" << name << "Tutorial'/></LessonData>";
            std::ofstream(folder / "Data" / (name + "Tutorial.xml"))
                << "<ConditionalTaskDataPlacementAssessment template='" << name << "' tutorial='" << name
                << "Tutorial'><Case PlacementIndex='21' LessonIndex='20' TaskIndex='2'/>"
                   "</ConditionalTaskDataPlacementAssessment>";
            tutorials.push_back(
                Resources::Load<ConditionalTaskDataPlacementAssessment>("Data/" + name + "Tutorial"));
        }
        return tutorials;
    }
    static std::string States(const OpenedLesson& lesson) {
        std::string states;
        for (auto& task : lesson.Tasks()) states += task->isActiveTask ? 'a' : task->isCompleted ? 'x' : '-';
        return states;
    }
};

TEST_F(OpenedLessonTest, EachStepIsKeptWhateverTheNetworkDoes) {
    SetOffline(true);
    auto lesson = Open();
    EXPECT_EQ(States(*lesson), "xxa--");
    lesson->SetTaskIndex(3);
    EXPECT_EQ(States(*lesson), "xxxa-");
    lesson->Complete();
    EXPECT_TRUE(Child(Mila).ShouldRewardCompletedLesson());
    StartOn("tablet"); // as if the app had been killed
    EXPECT_EQ(Place(Child(Mila)), std::pair(21, 0));
}

TEST_F(OpenedLessonTest, StepsBelongToTheChildWhoTookThem) {
    auto lesson = Open();
    const auto before = Place(Child(Jonas));
    Users().EquipChild(Jonas);
    lesson->SetTaskIndex(3);
    lesson->Complete();
    EXPECT_EQ(Place(Child(Jonas)), before);
    EXPECT_FALSE(Child(Jonas).ShouldRewardCompletedLesson());
    EXPECT_EQ(Place(Child(Mila)), std::pair(21, 0));
}

TEST_F(OpenedLessonTest, ItFollowsWhatAnotherDeviceHasDone) {
    const auto bring = [](int lesson, int task) { // as a sync would
        Child(Mila).SetCurrentLessonIndex(lesson);
        Child(Mila).SetCurrentTaskIndex(task);
    };
    auto lesson = Open();
    EXPECT_FALSE(lesson->ApplySyncedProgress());
    bring(20, 4);
    EXPECT_TRUE(lesson->ApplySyncedProgress());
    EXPECT_EQ(States(*lesson), "xxxxa");
    lesson->SetTaskIndex(1);
    EXPECT_EQ(Place(Child(Mila)), std::pair(20, 1)) << "a grown-up may go back";
    bring(21, 0);
    EXPECT_TRUE(lesson->ApplySyncedProgress());
    EXPECT_EQ(States(*lesson), "xaxxx") << "the whole lesson is done";
    EXPECT_TRUE(lesson->CanOpen(4));
    bring(0, 0);
    lesson->SetTaskIndex(3);
    lesson->Complete();
    EXPECT_EQ(Place(Child(Mila)), std::pair(0, 0)) << "she has been placed again meanwhile";
}

TEST_F(OpenedLessonTest, NothingIsKeptOfALookOrADoneLesson) {
    TemporaryDataPersistence::Instance().PreviewLessonId = 7;
    auto look = Open();
    EXPECT_EQ(States(*look), "a----");
    look->SetTaskIndex(4);
    look->Complete();
    TemporaryDataPersistence::Instance().PreviewLessonId = -1;
    auto done = Open(5);
    EXPECT_EQ(States(*done), "axxxx");
    done->Complete();
    EXPECT_EQ(Place(Child(Mila)), std::pair(20, 2));
}

TEST_F(OpenedLessonTest, AChildWhoStartsInTheMiddleGetsTheTutorialsOnce) {
    const ConditionalTasks tutorials = WriteTutorials();
    auto tasks = [&](int lessonIndex) {
        Child(Mila).SetLastOpenedLessonIndex(lessonIndex);
        const auto lesson = OpenedLesson::Open(tutorials);
        std::string names;
        for (auto& task : lesson->Tasks()) names += EnumName(task->Type()) + " ";
        return names;
    };
    const std::string before = "LetterReview NewLetter ", after = "WordReading Book QuickCheck ";
    EXPECT_EQ(tasks(20), before + after) << "she was not placed there";
    Child(Mila).placementLessonIndex = 21;
    const std::string with = before + "HowToSoundSliders HowToSoundingOutWords " + after;
    EXPECT_EQ(tasks(20), with);
    OpenedLesson::Open(tutorials)->RecordCompletion(2);
    EXPECT_EQ(tasks(20), with) << "a completed tutorial stays in its lesson";
    EXPECT_EQ(tasks(21), before + after);

    // Her brother gets his own tutorials.
    const auto place = [](const char* id, int index) {
        Users().EquipChild(id);
        Child(id).SetCurrentLessonIndex(index);
        Child(id).placementLessonIndex = 21;
    };
    place(Jonas, 20);
    Child(Jonas).SetLastOpenedLessonIndex(20);
    EXPECT_EQ(OpenedLesson::Open(tutorials)->Tasks().size(), 7u);
    // A mark without a child's id may belong to another child.
    for (int lessonIndex : {20, 19}) {
        PrefsUtil::SetConditionalTaskCompleted("SoundSlidersTutorial", lessonIndex);
        EXPECT_EQ(OpenedLesson::Open(tutorials)->Tasks().size(), 7u) << lessonIndex;
    }
}

TEST_F(OpenedLessonTest, TutorialsAreTasksLikeAllOthers) {
    const ConditionalTasks tutorials = WriteTutorials();
    Child(Mila).placementLessonIndex = 21;
    Child(Mila).SetLastOpenedLessonIndex(20);
    const auto lesson = OpenedLesson::Open(tutorials);
    lesson->RecordCompletion(2);
    lesson->SetTaskIndex(3);
    EXPECT_EQ(Place(Child(Mila)), std::pair(20, 3));
    EXPECT_EQ(States(*OpenedLesson::Open(tutorials)), "xxxa---");
    EXPECT_EQ(lesson->FindTask(2, TaskType::WordReading), 4) << "the card's task comes after both tutorials";

    Child(Mila).SetCurrentLessonIndex(21); // Ruzu's cards now come from this lesson
    lesson->RecordCompletion(4);
    const auto hasStar = [](int card) { return PrefsUtil::HasChildCompletedSuggestedActivity(Mila, card); };
    EXPECT_TRUE(hasStar(0) && !hasStar(1)) << "without the tutorials, it's the lesson's third task";
}

TEST_F(OpenedLessonTest, TheGrownupIsAskedWhenItMatters) {
    using Dialogs = LessonsWarningDialogHelper;
    auto restartIsDue = [&](int task, int64_t secondsAgo) {
        Child(Mila).SetCurrentTaskIndex(task);
        Child(Mila).SetStartLessonDT(Clock::UnixSeconds() - secondsAgo);
        return Dialogs::ShouldShowResumeLessonRestartDialog(*Open());
    };
    EXPECT_FALSE(restartIsDue(1, 3600));
    EXPECT_TRUE(restartIsDue(1, 3601));
    EXPECT_FALSE(restartIsDue(0, 9000)) << "nothing is lost yet";

    Child(Mila).SetCurrentTaskIndex(3);
    EXPECT_FALSE(Dialogs::ShouldShowTakeBreakDialog(*Open(), 3)) << "nobody has found lessons hard";
    PrefsUtil::SetLastLessonSurveyResponse(LessonSurveyResponse::Hard, Mila);
    EXPECT_TRUE(Dialogs::ShouldShowTakeBreakDialog(*Open(), 3));
    EXPECT_FALSE(Dialogs::ShouldShowTakeBreakDialog(*Open(), 2)) << "that isn't a book";
    Resources::SetSecondFolder("content"); // has the dialog's text
    // With nothing to show the dialog, the wait ends immediately, and the question isn't asked again.
    EXPECT_EQ(Finish(Dialogs::AskForBreak(Open()->Child(), LessonEvents::OpenDialog)),
              Dialogs::Break::NoAnswer);
    EXPECT_FALSE(Dialogs::ShouldShowTakeBreakDialog(*Open(), 3));
}
