#include "app/media/FakeVideoPlayerLetterSegment.h"
#include "app/media/FakeVideoPlayerManager.h"
#include "app/media/FakeVideoPlayerSoundSliderSegment.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Slider.h"
#include "tests/engine/ui/PageTest.h"

class SlideShowTest : public PageTest {};

TEST_F(SlideShowTest, ASliderThatSpeedsUpArrivesBeforeItsTimeIsOver) {
    auto segment = FakeVideoPlayerSoundSliderSegment::Instantiate();
    page->Add(segment->Top());
    segment->SetData({{.letter = "a"}, {.letter = "m"}}, {.duration = 3, .delay = 0.5f, .speedUpTime = 1});
    std::string told;
    segment->Animate({.onTimerComplete = [&] { told += "over"; }, .onStart = [&] { told += "begun "; }});
    auto slider = page->Q<Slider>("Slider");
    for (auto [seconds, progress] : {std::pair(0.45, 0.f), {1.05, 1 / 3.f}, {0.5, 2 / 3.f}, {0.55, 1.f}}) {
        Seconds(seconds);
        EXPECT_NEAR(slider->Value(), progress, 0.03f);
    }
    EXPECT_EQ(told, "begun ");
    Seconds(1);
    EXPECT_EQ(told, "begun over");
}

TEST_F(SlideShowTest, EmphasisEndsForEachLetterAndTheSegmentOnce) {
    auto segment = FakeVideoPlayerLetterSegment::Instantiate(true);
    page->Add(segment->Top());
    segment->SetData({{.letter = "n"}, {.letter = "o"}}, {.duration = 2});
    int begun = 0, ended = 0, over = 0;
    segment->Animate({.onAnimationComplete = [&] { ++ended; },
                      .onTimerComplete = [&] { ++over; },
                      .onStart = [&] { ++begun; }});
    Seconds(0.55);
    EXPECT_NEAR(segment->Top()->Q("Container")->Child(0)->Resolved().scale.x, 1.25f, 0.02f);
    Tweens::Pause(FakeVideoPlayerSegmentView::FakeVideoTweenId);
    Seconds(5);
    EXPECT_EQ(ended + over, 0);
    Tweens::Resume(FakeVideoPlayerSegmentView::FakeVideoTweenId);
    Seconds(3);
    EXPECT_EQ(begun, 2);
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(over, 1);
}

TEST_F(SlideShowTest, LettersGrowAsOneAndAreLargestWhileTheyAreHeard) {
    auto segment = FakeVideoPlayerLetterSegment::Instantiate(true);
    page->Add(segment->Top());
    segment->SetData({{.letter = "z"}, {.letter = "z"}}, {.duration = 0.15f, .speaks = true});
    segment->Top()->Q("Container")->Style().flexDirection = FlexDirection::Row; // same as in the style sheet
    Frames(1);
    const auto letters = segment->Top()->Q("Container")->Children();
    const auto size = [&] { return letters[0]->Resolved().scale.x; };
    const auto gap = [&] { return letters[1]->PanelBox().x - letters[0]->PanelBox().Right(); };
    const float gapAtRest = gap();
    segment->Animate({});
    Seconds(segment->SecondsOnEachSideOfVoice());
    EXPECT_NEAR(size(), 1.25f, 0.01f);
    Seconds(0.15);
    EXPECT_NEAR(size(), 1.25f, 0.01f);
    EXPECT_GE(gap(), gapAtRest - 0.1f);
    Seconds(segment->SecondsOnEachSideOfVoice() + 0.05);
    EXPECT_NEAR(size(), 1, 0.01f);
}

TEST_F(SlideShowTest, OnlyItsOwnPlayerKeepsTheTime) {
    float progress = -1;
    VideoPlayerEvents::VideoProgress.Add(*page, [&](int id, float value) {
        if (id == 3) progress = value;
    });
    Resources::Load<ObjectTemplate>("Lessons/FakeVideoPlayer")
        ->Instantiate()
        ->Get<FakeVideoPlayerManager>()
        ->SetManagerId(3);
    VideoPlayerEvents::VideoDurationSet(3, 4);
    VideoPlayerEvents::OpeningVideoPlayer(3);
    VideoPlayerEvents::PlayVideo(2);
    Seconds(1);
    EXPECT_EQ(progress, 0);
    VideoPlayerEvents::PlayVideo(3);
    Seconds(1);
    VideoPlayerEvents::PauseVideo(3);
    Seconds(1);
    EXPECT_NEAR(progress, 0.25f, 0.01f);
}
