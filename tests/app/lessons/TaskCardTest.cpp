#include "app/lessons/TaskCardView.h"
#include "app/qvui/events/LessonEvents.h"
#include "tests/engine/ui/PageTest.h"

class TaskCardTest : public PageTest {
protected:
    using FilmState = LessonTask::FilmState;

    TaskCardTest() {
        Sheet(".task__animation { width: 200px; height: 200px } .task__card { flex-grow: 1 }");
        LessonEvents::OpenedTask.Add(*page, [this](int, bool) { heard = "opens"; });
        LessonEvents::ShowDownloadNotFinishedDialog.Add(*page, [this](int) { heard = "waits"; });
        task->taskData = std::make_shared<TaskData>();
        page->Add(card->Top());
    }
    Held<LessonTask> task = Make<LessonTask>();
    Held<TaskCardView> card = TaskCardView::Instantiate();
    std::string heard;
};

TEST_F(TaskCardTest, OnlyWhatCanBeDoneOpens) {
    struct Case {
        const char* what;
        bool isActive, isCompleted, needsFilm, isPreview;
        const char* heard;
    };
    for (auto& each :
         std::initializer_list<Case>{{"a later task", false, false, false, false, ""},
                                     {"the next task", true, false, false, false, "opens"},
                                     {"a done task", false, true, false, false, "opens"},
                                     {"a later task in a preview", false, false, false, true, "opens"},
                                     {"the next task without its film", true, false, true, false, "waits"},
                                     {"a later one without its film", false, false, true, false, ""}}) {
        task->isActiveTask = each.isActive;
        task->isCompleted = each.isCompleted;
        task->filmState = each.needsFilm ? FilmState::Pending : FilmState::Ready;
        card->SetTaskData(task, {.isPreviewMode = each.isPreview});
        Frames(2);
        heard.clear();
        Tap({100, 100});
        EXPECT_EQ(heard, each.heard) << each.what;
    }
}

TEST_F(TaskCardTest, AFilmThatBeginsToComeLaterShowsItsBarToo) {
    task->isActiveTask = true;
    card->SetTaskData(task, {});
    Frames(2);
    auto hasBar = [&] { return card->Top()->Q("Task")->HasClass("task--needs-download"); };
    EXPECT_FALSE(hasBar());
    task->filmState = FilmState::Pending;
    Frames(10);
    EXPECT_TRUE(hasBar());
    task->filmState = FilmState::Ready;
    Frames(10);
    EXPECT_FALSE(hasBar());
}
