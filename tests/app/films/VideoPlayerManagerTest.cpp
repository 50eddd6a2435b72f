#include "app/films/VideoPlayerManager.h"

#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/scene/Scenes.h"
#include "tests/app/films/FilmsTest.h"

using enum VideoNameKey;

namespace {

class VideoPlayerManagerTest : public FilmsTest {
protected:
    // Opens a film, and records the events its page receives.
    void Open(VideoNameKey name) {
        auto player = Resources::Load<ObjectTemplate>("Lessons/VideoPlayer")->Instantiate();
        player->Get<VideoPlayerManager>()->Setup(7, VideoLocation::Lesson);
        using Events = VideoPlayerEvents;
        Events::VideoProgress.Add(*player, [this](int, float value) { progress = value; });
        Events::VideoFinished.Add(*player, [this](int) { heard += "finished "; });
        Events::VideoPlayerErrorReceived.Add(*player, [this](int) { heard += "error "; });
        Events::VideoNameKeySet(7, name);
    }

    void Close() {
        for (auto& object : Scenes::Active()->Roots())
            if (object->Get<VideoPlayerManager>()) object->Destroy();
        Frames(1);
    }

    std::string heard;
    float progress = 0;
};

TEST_F(VideoPlayerManagerTest, APageThatCannotWaitHasItsFilmPlayedOnceItIsReady) {
    Open(AbcSong);
    VideoPlayerEvents::VideoSpeedSet(7, 2);
    VideoPlayerEvents::PlayVideo(7);
    VideoPlayerEvents::PauseVideo(8); // meant for another page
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

TEST_F(VideoPlayerManagerTest, WhateverIsWrongWithAFilmThePageGoesOn) {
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
        StoreFilm(each.name, each.bytes);
        Open(each.name);
        VideoPlayerEvents::OpeningVideoPlayer(7);
        VideoPlayerEvents::PlayVideo(7);
        Seconds(3);
        EXPECT_EQ(std::exchange(heard, ""), each.heard) << each.what;
        EXPECT_EQ(DownloadsManager::IsVideoDownloaded(each.name), each.isLeft) << each.what;
        Close();
    }
}

TEST_F(VideoPlayerManagerTest, ADamagedFilmIsReportedOnlyOnceSomebodyOpensIt) {
    StoreFilm(SoundStoryM, "no film");
    Open(SoundStoryM);
    Seconds(1);
    EXPECT_EQ(heard, "");
    VideoPlayerEvents::OpeningVideoPlayer(7);
    Seconds(1);
    EXPECT_EQ(heard, "error ");
}

TEST_F(VideoPlayerManagerTest, AFilmThatArrivesAfterItsPagePlaysAllTheSame) {
    Open(SoundStoryM);
    Seconds(0.5);
    EXPECT_EQ(Fetch(SoundStoryM), DownloadsManager::DownloadStatus::Success);
    VideoPlayerEvents::OpeningVideoPlayer(7);
    VideoPlayerEvents::PlayVideo(7);
    Seconds(1);
    EXPECT_GT(progress, 0.3);
    EXPECT_EQ(heard, "");
}

} // namespace
