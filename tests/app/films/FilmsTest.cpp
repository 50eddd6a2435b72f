#include "tests/app/films/FilmsTest.h"

#include "app/user/UserManager.h"

using enum VideoNameKey;

TEST_F(FilmsTest, OnlyWhatHasWhollyArrivedIsThere) {
    using enum DownloadsManager::DownloadStatus;
    const std::pair<const char*, DownloadsManager::DownloadStatus> faults[] = {
        {R"({"cut": true, "times": 1})", ConnectionError},
        {R"({"status": 503, "times": 1})", ConnectionError},
        {R"({"status": 500, "times": 1})", ServerError},
        {R"({"status": 404, "times": 1})", ClientError}};
    for (auto& [fault, status] : faults) {
        server.Control("misbehave", fault);
        EXPECT_EQ(Fetch(SoundStoryM), status) << fault;
        EXPECT_FALSE(DownloadsManager::IsVideoDownloaded(SoundStoryM)) << fault;
    }
    const auto download = DownloadsManager::I()->DownloadVideo(SoundStoryM);
    EXPECT_EQ(DownloadsManager::I()->DownloadVideo(SoundStoryM), download) << "the next request joins it";
    while (!download->IsDone()) Frames(1);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
    EXPECT_FALSE(DownloadsManager::I()->DownloadVideo(SoundStoryM));

    const auto file = DownloadsManager::GetVideoDownloadPath(SoundStoryM);
    resize_file(file, 0);
    EXPECT_FALSE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
    EXPECT_EQ(Fetch(SoundStoryM), Success);
    EXPECT_FALSE(DownloadsManager::I()->DownloadVideo(SoundStoryZ)) << "nobody has made it";
}

TEST_F(FilmsTest, WhatTheChildNeedsNextComesInThreeAttempts) {
    const struct {
        int failures;
        bool comes;
    } cases[] = {{3, false}, {2, true}};
    for (auto& each : cases) {
        server.Control("misbehave", R"({"cut": true, "times": )" + std::to_string(each.failures) + "}");
        DownloadsManager::I()->StartDownloads();
        Seconds(20);
        for (VideoNameKey film : {SoundStoryM, SoundStoryS})
            EXPECT_EQ(DownloadsManager::IsVideoDownloaded(film), each.comes) << each.failures;
    }
}

TEST_F(FilmsTest, AFilmLeavesTheLastRoomOnTheDeviceToProgress) {
    DiskSpace::simulatedSize = DiskSpace::Reserve + int64_t(WholeFilm().size()) * 3 / 2;
    EXPECT_EQ(Fetch(SoundStoryM), DownloadsManager::DownloadStatus::Success);
    EXPECT_EQ(Fetch(SoundStoryS), DownloadsManager::DownloadStatus::DiskWriteError);
    EXPECT_TRUE(DownloadsManager::IsVideoDownloaded(SoundStoryM));
    EXPECT_TRUE(Users().SaveUser());
}
