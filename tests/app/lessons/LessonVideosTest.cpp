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

TEST_F(LessonVideosTest, TappingATaskWithoutItsFilmSaysSo) {
    const auto lesson = OpenLessonWithFilm();
    const auto videos = Make<LessonVideos>(lesson);
    DialogDataModel last;
    LessonEvents::OpenDialog.Add(*videos, [&](const DialogDataModel& dialog) { last = dialog; });
    const auto tap = [&] {
        LessonEvents::ShowDownloadNotFinishedDialog(0);
        Seconds(1);
        return last.Title + ": " + last.SecondButtonText;
    };
    const auto tryAgain = [&] {
        last.FirstButtonPressedHandler();
        Seconds(1);
    };
    SimulatedDevice::I().network = NetworkKind::None;
    videos->PreloadVideos();
    EXPECT_EQ(tap(), "No network connection: Skip Task");

    SimulatedDevice::I().network = NetworkKind::LocalNetwork;
    server.Control("misbehave", R"({"status": 500})");
    tryAgain();
    EXPECT_EQ(tap(), "Download Failed: Skip Task");
    server.Control("behave");
    tryAgain();
    EXPECT_EQ(lesson->Task(0)->filmState, LessonTask::FilmState::Ready);

    Child()->SetCurrentLessonIndex(1); // tasks of a finished lesson don't need a way to skip them
    EXPECT_EQ(tap(), "Download in progress: ");
    SimulatedDevice::I().network = NetworkKind::None;
    EXPECT_EQ(tap(), "No network connection: ");
}

TEST_F(LessonVideosTest, AFilmWhoseTransferWasCancelledOrFellSilentCanBeRequestedAgain) {
    const auto lesson = OpenLessonWithFilm();
    const auto videos = Make<LessonVideos>(lesson);
    const auto task = lesson->Task(0);
    server.Control("misbehave", R"({"slow": 5000, "times": 1})");
    videos->PreloadVideos();
    Frames(2);
    EXPECT_EQ(task->filmState, LessonTask::FilmState::Pending);
    videos->CancelAllVideoPreloads();
    Frames(2);
    EXPECT_EQ(task->filmState, LessonTask::FilmState::Late);

    server.Control("misbehave", R"({"delay": 100000, "times": 1})");
    videos->PreloadVideos();
    Seconds(50);
    EXPECT_EQ(task->filmState, LessonTask::FilmState::Late);
    EXPECT_TRUE(DownloadsManager::I()->TryGetDownloadingVideo(VideoNameKey::SoundStoryM))
        << "the film may still arrive";
    Seconds(11);
    EXPECT_FALSE(DownloadsManager::I()->TryGetDownloadingVideo(VideoNameKey::SoundStoryM));
    server.Control("behave");
    videos->PreloadVideos();
    Seconds(5);
    EXPECT_EQ(task->filmState, LessonTask::FilmState::Ready);

    videos->AbandonVideoPreload(0); // the film arrived while a grown-up was being asked whether to skip it
    videos->PreloadVideos();
    EXPECT_EQ(task->filmState, LessonTask::FilmState::Ready);
}

} // namespace
