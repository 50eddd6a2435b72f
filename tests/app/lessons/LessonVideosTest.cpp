#include "app/lessons/LessonVideos.h"

#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/user/UserManager.h"
#include "tests/app/films/FilmsTest.h"

namespace {

class LessonVideosTest : public FilmsTest {
protected:
    static Held<OpenedLesson> OpenLessonWithFilm() {
        std::filesystem::create_directories(folder / "app/Lessons/Data");
        Write(folder / "app/Lessons/Data/Lesson 1.xml",
              "<LessonData><SoundStory><Video video='SoundStoryM'/></SoundStory></LessonData>");
        Child()->SetLastOpenedLessonIndex(0);
        return OpenedLesson::Open({});
    }
};

TEST_F(LessonVideosTest, WhoeverWaitsForAFilmIsToldWhatIsWrongWithIt) {
    const auto lesson = OpenLessonWithFilm();
    const auto videos = Make<LessonVideos>(lesson);
    std::vector<DialogDataModel> dialogs;
    LessonEvents::OpenDialog.Add(*videos, [&](const DialogDataModel& dialog) { dialogs.push_back(dialog); });
    auto tap = [&] {
        LessonEvents::ShowDownloadNotFinishedDialog(0);
        Seconds(1);
        return dialogs.empty() ? "nothing" : dialogs.back().Title;
    };
    auto tryAgain = [&] {
        const auto pressed = dialogs.back().FirstButtonPressedHandler;
        pressed();
        Seconds(1);
    };
    PretendedDevice::I().network = NetworkKind::None;
    videos->PreloadVideos();
    EXPECT_EQ(tap(), "No network connection");
    tryAgain();
    EXPECT_EQ(dialogs.size(), 2u) << "nothing has changed, and it says so";

    PretendedDevice::I().network = NetworkKind::LocalNetwork;
    server.Control("misbehave", R"({"status": 500})");
    EXPECT_EQ(tap(), "Download in progress");
    EXPECT_EQ(tap(), "Download Failed");
    EXPECT_EQ(dialogs.back().MessageText, "We're having trouble downloading this video, please try again.");
    const size_t toldBefore = dialogs.size();
    tryAgain();
    EXPECT_EQ(dialogs.size(), toldBefore + 1) << "it has failed again";
    server.Control("behave");
    tryAgain();
    EXPECT_EQ(lesson->Task(0)->films, LessonTask::Films::Ready);
}

TEST_F(LessonVideosTest, AFilmWhoseTransferWasCancelledCanBeAskedForAnew) {
    const auto lesson = OpenLessonWithFilm();
    const auto videos = Make<LessonVideos>(lesson);
    const auto task = lesson->Task(0);
    server.Control("misbehave", R"({"slow": 5000, "times": 1})");
    videos->PreloadVideos();
    Frames(2);
    EXPECT_EQ(task->films, LessonTask::Films::Coming);
    videos->CancelAllVideoPreloads();
    Frames(2);
    EXPECT_EQ(task->films, LessonTask::Films::Late);
    videos->PreloadVideos();
    Seconds(5);
    EXPECT_EQ(task->films, LessonTask::Films::Ready);
}

} // namespace
