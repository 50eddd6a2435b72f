#include "tests/app/films/FilmsTest.h"

#include "app/user/UserManager.h"

using enum VideoNameKey;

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
