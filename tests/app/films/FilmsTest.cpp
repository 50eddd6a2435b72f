#include "app/base/PrefsUtil.h"
#include "app/films/DownloadsManager.h"
#include "app/films/VideoPlayerManager.h"
#include "app/lessons/LessonVideos.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "app/user/UserManager.h"
#include "engine/device/PretendedDevice.h"
#include "engine/draw/Display.h"
#include "engine/scene/Scenes.h"
#include "engine/store/DiskSpace.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"
#include "tools/member_server/MemberServer.h"

#include <fstream>

using namespace testing;
using enum VideoNameKey;

namespace {

// A server with films of two seconds, and a small curriculum, of which only the alphabet song is built in.
class FilmsTest : public EngineTest {
protected:
    static void SetUpTestSuite() {
        std::filesystem::create_directories(folder / "server");
        const std::string how = "ffmpeg -v error -y -f lavfi -i color=red:s=64x48:r=30:d=2 -f lavfi -i "
                                "sine=440:d=2 -pix_fmt yuv420p -movflags +faststart ";
        ASSERT_EQ(std::system((how + (folder / "server/SoundStoryM.mp4").string()).c_str()), 0);
        copy_file(folder / "server/SoundStoryM.mp4", folder / "server/SoundStoryS.mp4");
    }
    static void TearDownTestSuite() { std::filesystem::remove_all(folder); }

    FilmsTest() {
        Display::Open("Films", Window::Kind::Headless, {64, 48});
        const auto app = folder / "app";
        std::filesystem::create_directories(app / "Videos");
        std::filesystem::create_directories(app / "Lessons");
        std::filesystem::create_directories(app / "Data");
        for (const char* used : {"Lessons/VideoPlayer.xml", "Data/Dialogs.xml"})
            copy_file(std::filesystem::path("content") / used, app / used);
        Write(app / "Videos/AbcSong.mp4", WholeFilm());
        Write(app / "lessons.xml",
              "<LessonSequenceSO><LessonSO id='1' story='SoundStoryM'/><LessonSO id='2' "
              "story='SoundStoryS'/><LessonSO id='3'/><LessonSO id='4'/></LessonSequenceSO>");
        Write(app / "start.xml", "<UnlockCurriculumSo><Start key='-1'><VideoDataObjectSO "
                                 "videoNameKey='AbcSong'/></Start></UnlockCurriculumSo>");
        Write(app / "managers.xml",
              "<Object>"
              "<LessonDataManager defaultLessonSequence='lessons' startingUnlockedRewardsCurriculum='start'/>"
              "<DownloadsManager bundledFallbackVideos='AbcSong'/></Object>");
        Resources::SetFolder(app);
        Files::SetDataFolder(folder / "data");
        DownloadsManager::QvVideosUrl = server.Url() + "new/";
        Resources::Load<ObjectTemplate>("managers")->Instantiate();
    }
    void TearDown() override {
        PretendedDevice::I() = {};
        DiskSpace::pretended = 0;
        EngineTest::TearDown();
        Display::Close();
        for (const char* own : {"app", "data"}) std::filesystem::remove_all(folder / own);
    }

    static void Write(const std::filesystem::path& file, const std::string& text) {
        std::ofstream(file, std::ios::binary) << text;
    }
    static std::string WholeFilm() { return Files::Read(folder / "server/SoundStoryM.mp4"); }

    DownloadsManager::DownloadStatus Fetch(VideoNameKey name) {
        const auto download = DownloadsManager::I()->DownloadVideo(name);
        while (!download->IsDone()) Frames(1);
        return download->status;
    }
    // As if it had been fetched.
    static void Lay(VideoNameKey name, const std::string& bytes) {
        Write(DownloadsManager::GetVideoDownloadPath(name), bytes);
        PrefsUtil::RecordFileDownloaded(EnumName(name) + ".mp4", int(bytes.size()));
    }
    static Held<OpenedLesson> OpenLessonWithFilm() {
        std::filesystem::create_directories(folder / "app/Lessons/Data");
        Write(folder / "app/Lessons/Data/Lesson 1.xml",
              "<LessonData><SoundStory><Video video='SoundStoryM'/></SoundStory></LessonData>");
        Child()->SetLastOpenedLessonIndex(0);
        return OpenedLesson::Open({});
    }
    // Opens a film and notes the events that its page hears.
    void Open(VideoNameKey name) {
        auto player = Resources::Load<ObjectTemplate>("Lessons/VideoPlayer")->Instantiate();
        player->Get<VideoPlayerManager>()->Setup(7, VideoLocation::Lesson);
        using Events = VideoPlayerEvents;
        Events::VideoProgress.Add(*player, [this](int, float value) { progress = value; });
        Events::VideoFinished.Add(*player, [this](int) { heard += "finished "; });
        Events::VideoPlayerErrorReceived.Add(*player, [this](int) { heard += "error "; });
        Events::VideoNameKeySet(7, name);
    }

    static inline const std::filesystem::path folder = TempDir() + "films" + std::to_string(getpid());
    MemberServer server{{.films = folder / "server"}};
    std::string heard;
    float progress = 0;
};

} // namespace

TEST_F(FilmsTest, OnlyWhatHasWhollyArrivedIsThere) {
    using enum DownloadsManager::DownloadStatus;
    const std::pair<const char*, DownloadsManager::DownloadStatus> faults[] = {
        {R"({"cut": true, "times": 1})", ConnectionError},
        {R"({"status": 503, "times": 1})", ConnectionError},
        {R"({"status": 500, "times": 1})", ServerError},
        {R"({"status": 404, "times": 1})", ClientError},
        {R"({"body": "<html>Please log in to our network</html>", "times": 1})", ConnectionError}};
    for (auto& [fault, status] : faults) {
        server.Control("misbehave", fault);
        EXPECT_EQ(Fetch(SoundStoryM), status) << fault;
        EXPECT_FALSE(DownloadsManager::IsVideoDownloaded(SoundStoryM)) << fault;
    }
    const auto download = DownloadsManager::I()->DownloadVideo(SoundStoryM);
    EXPECT_EQ(DownloadsManager::I()->DownloadVideo(SoundStoryM), download) << "whoever asks next joins it";
    while (!download->IsDone()) Frames(1);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
    EXPECT_FALSE(DownloadsManager::I()->DownloadVideo(SoundStoryM));

    const auto file = DownloadsManager::GetVideoDownloadPath(SoundStoryM);
    for (auto part : {0, 2}) { // of the file is left
        resize_file(file, file_size(file) / 3 * part);
        EXPECT_FALSE(DownloadsManager::IsVideoDownloaded(SoundStoryM)) << part;
        EXPECT_EQ(Fetch(SoundStoryM), Success) << part;
    }
    PrefsUtil::RecordFileDownloaded(file.filename(), 1);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM)) << "an older app has fetched it";
    EXPECT_FALSE(DownloadsManager::I()->DownloadVideo(SoundStoryZ)) << "nobody has made it";
}

TEST_F(FilmsTest, OnAPoorLineAFilmArrivesPieceByPiece) {
    server.Control("misbehave", R"({"call": "SoundStoryM.mp4", "cut": true, "times": 6})");
    DownloadsManager::I()->StartDownloads();
    Seconds(60);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
}

TEST_F(FilmsTest, WhoeverComesBackOftenLosesNoAttempt) {
    server.Control("misbehave", R"({"status": 500, "times": 2})");
    for (int i = 0; i < 3; ++i) DownloadsManager::I()->StartDownloads();
    Seconds(15);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
}

TEST_F(FilmsTest, AFilmThatIsDueOnlyWhileAnotherOneComesIsFetchedToo) {
    Child()->SetCurrentLessonIndex(3);
    DownloadsManager::FetchLater(SoundStoryM);
    server.Control("misbehave", R"({"slow": 1000, "times": 1})");
    DownloadsManager::I()->StartDownloads();
    Frames(2);
    DownloadsManager::FetchLater(SoundStoryS);
    DownloadsManager::I()->StartDownloads();
    Seconds(5);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryS));
}

TEST_F(FilmsTest, OnAFullDeviceSkippedFilmsDontPushOneAnotherOut) {
    Child()->SetCurrentLessonIndex(3);
    for (VideoNameKey film : {SoundStoryM, SoundStoryS}) DownloadsManager::FetchLater(film);
    DiskSpace::pretended = DiskSpace::Reserve + int64_t(WholeFilm().size()) * 3 / 2;
    for (int round = 0; round < 3; ++round) {
        DownloadsManager::I()->StartDownloads();
        Seconds(1);
        EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryS)) << round;
    }
}

TEST_F(FilmsTest, FilmsOfFinishedLessonsMakeRoomForProgress) {
    Lay(SoundStoryM, std::string(3000000, 'x'));
    DiskSpace::pretended = 3000100;
    EXPECT_FALSE(Users().SaveUser()) << "the next lesson needs the film";
    Child()->SetCurrentLessonIndex(1);
    EXPECT_TRUE(Users().SaveUser());
    EXPECT_FALSE(DownloadsManager::IsVideoDownloaded(SoundStoryM));

    Lay(SoundStoryM, "a film");
    DiskSpace::pretended = 0;
    bool hasRoom = false;
    DiskSpace::RanOut(hasRoom);
    EXPECT_TRUE(hasRoom) << "a quota is used up while the disk seems empty";
}

TEST_F(FilmsTest, AFilmThatSomebodyHasGoneOnWithoutIsFetchedLater) {
    Child()->SetCurrentLessonIndex(3);
    for (bool isWanted : {false, true}) {
        if (isWanted) DownloadsManager::FetchLater(SoundStoryM);
        DownloadsManager::I()->StartDownloads();
        Seconds(1);
        EXPECT_EQ(DownloadsManager::IsVideoDownloaded(SoundStoryM), isWanted);
    }
}

TEST_F(FilmsTest, WhoeverWaitsForAFilmIsToldWhatIsWrongWithIt) {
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
    EXPECT_FALSE(lesson->Task(0)->needsVideoDownload);
}

TEST_F(FilmsTest, AFilmWhoseTransferWasCancelledCanBeAskedForAnew) {
    const auto lesson = OpenLessonWithFilm();
    const auto videos = Make<LessonVideos>(lesson);
    const auto task = lesson->Task(0);
    server.Control("misbehave", R"({"slow": 5000, "times": 1})");
    videos->PreloadVideos();
    Frames(2);
    EXPECT_FALSE(task->videoDownloadFailed);
    videos->CancelAllVideoPreloads();
    Frames(2);
    EXPECT_TRUE(task->videoDownloadFailed);
    videos->PreloadVideos();
    Seconds(5);
    EXPECT_FALSE(task->needsVideoDownload);
}

TEST_F(FilmsTest, APageThatCannotWaitHasItsFilmPlayedOnceItIsReady) {
    Open(AbcSong);
    VideoPlayerEvents::VideoSpeedSet(7, 2);
    VideoPlayerEvents::PlayVideo(7);
    VideoPlayerEvents::PauseVideo(8); // another page
    Seconds(0.6);
    EXPECT_NEAR(progress, 0.6, 0.1);
    VideoPlayerEvents::ScrubVideo(7, 0.1f);
    VideoPlayerEvents::PauseVideo(7);
    Seconds(0.5);
    VideoPlayerEvents::PlayVideo(7);
    Seconds(0.2);
    EXPECT_NEAR(progress, 0.3, 0.1);
    Seconds(1);
    EXPECT_EQ(heard, "finished ");
}

TEST_F(FilmsTest, WhateverIsWrongWithAFilmThePageGoesOn) {
    const std::string whole = WholeFilm();
    const struct {
        const char* what;
        VideoNameKey name;
        std::string bytes, heard;
        bool isLeft;
    } cases[] = {
        {"a broken file, and a clip", AbcSong, "no film", "finished ", true},
        {"the first half", SoundStoryM, whole.substr(0, whole.size() * 2 / 3), "finished ", true},
        {"a broken file alone", SoundStoryM, "no film", "error ", false},
        {"nothing", SoundStoryM, "", "error ", false},
    };
    for (auto& each : cases) {
        Lay(each.name, each.bytes);
        Open(each.name);
        VideoPlayerEvents::OpeningVideoPlayer(7);
        VideoPlayerEvents::PlayVideo(7);
        Seconds(3);
        EXPECT_EQ(std::exchange(heard, ""), each.heard) << each.what;
        EXPECT_EQ(DownloadsManager::IsVideoDownloaded(each.name), each.isLeft) << each.what;
        for (auto& object : Scenes::Active()->Roots())
            if (object->Get<VideoPlayerManager>()) object->Destroy();
        Frames(1);
    }
}

TEST_F(FilmsTest, ADamagedFilmIsToldOfOnlyOnceSomebodyOpensIt) {
    Lay(SoundStoryM, "no film");
    Open(SoundStoryM);
    Seconds(1);
    EXPECT_EQ(heard, "");
    VideoPlayerEvents::OpeningVideoPlayer(7);
    Seconds(1);
    EXPECT_EQ(heard, "error ");
}

TEST_F(FilmsTest, AFilmThatArrivesAfterItsPagePlaysAllTheSame) {
    Open(SoundStoryM);
    Seconds(0.5);
    EXPECT_EQ(Fetch(SoundStoryM), DownloadsManager::DownloadStatus::Success);
    VideoPlayerEvents::OpeningVideoPlayer(7);
    VideoPlayerEvents::PlayVideo(7);
    Seconds(1);
    EXPECT_GT(progress, 0.3);
    EXPECT_EQ(heard, "");
}
