#include "app/media/VideoPlayerView.h"
#include "engine/ui/LayoutTemplate.h"
#include "tests/engine/ui/PageTest.h"

using Events = VideoPlayerEvents;

namespace {

// A 10-second film in the upper left quarter of the page.
class VideoPlayerViewTest : public PageTest {
protected:
    VideoPlayerViewTest() {
        Sheet(".place { position: absolute; left: 0; top: 0; width: 200px; height: 150px }"
              ".video-player { position: absolute; inset: 0; transition: right 500ms }"
              ".video-player__controls { display: none; position: absolute; inset: 0 }"
              ".video-player--opened .video-player__controls { display: flex }"
              ".slider, .slider__track { width: 400px; height: 50px } .slider__handle { width: 0; height: "
              "50px }"
              "#CloseButton { height: 50px }");
        Add("place")->Add(view->Top());
        view->Top()->AddClass("place");
        Events::VideoDurationSet(3, 10);
        for (auto [event, word] : {std::pair(&Events::PlayVideo, "play "),
                                   {&Events::PauseVideo, "pause "},
                                   {&Events::ClosingVideoPlayer, "closing "},
                                   {&Events::ClosedVideoPlayer, "closed "}})
            event->Add(*page, [this, name = std::string(word)](int id) {
                if (id == 3) heard += name;
            });
        Events::ScrubComplete.Add(*page, [this](int, float at) { heard += fmt::format("at {:.1f} ", at); });
        Frames(2);
    }
    Rect FilmBox() { return film->PanelBox(); }
    std::string Heard() { return std::exchange(heard, ""); }

    Held<VideoPlayerView> view = VideoPlayerView::Instantiate(3);
    Ref<Element> film = view->Top()->Q("VideoPlayer");
    std::string heard;
};

const Rect place{0, 0, 200, 150}, screen{0, 0, 400, 300};

} // namespace

TEST_F(VideoPlayerViewTest, ItGrowsOverThePageAndFindsBackWheneverItIsClosed) {
    EXPECT_EQ(FilmBox(), place);
    Tap({100, 75});
    Seconds(0.25);
    EXPECT_NEAR(FilmBox().width, 330, 50) << "on its way";
    Seconds(1);
    EXPECT_EQ(FilmBox(), screen);
    EXPECT_EQ(Heard(), "play ");
    Events::VideoFinished(3);
    Seconds(1);
    EXPECT_EQ(FilmBox(), place);
    EXPECT_EQ(Heard(), "closed ");

    Events::OpeningVideoPlayer(3);
    Seconds(0.6); // just before the film plays
    Events::ClosingVideoPlayer(3);
    Seconds(2);
    EXPECT_EQ(FilmBox(), place);
    EXPECT_EQ(Heard(), "closing closed ");

    Events::OpeningVideoPlayer(3);
    Seconds(1);
    view = nullptr; // as if the page had closed
    Frames(1);
    EXPECT_FALSE(film);
}

TEST_F(VideoPlayerViewTest, ATapShowsTheControlsAndPressesOnlyWhatWasThere) {
    Events::OpeningVideoPlayer(3);
    Seconds(3);
    Heard();
    const Vector2 close = film->Q("CloseButton")->PanelBox().Center();
    EXPECT_TRUE(film->HasClass("video-player--hide-controls"));
    Tap(close);
    EXPECT_FALSE(film->HasClass("video-player--hide-controls"));
    EXPECT_EQ(Heard(), "");
    Events::PauseVideo(3);
    Seconds(3);
    EXPECT_FALSE(film->HasClass("video-player--hide-controls")) << "somebody may want to go on";
    Tap(close);
    EXPECT_EQ(Heard(), "pause closing ");
}

TEST_F(VideoPlayerViewTest, AFilmRestsWhileAFingerHoldsItsBar) {
    Events::OpeningVideoPlayer(3);
    Seconds(1);
    Heard();
    const float y = film->Q<Slider>()->PanelBox().Center().y;
    auto draw = [&] {
        Touch(PointerPhase::Down, {100, y});
        Touch(PointerPhase::Move, {200, y});
        Touch(PointerPhase::Up, {200, y});
    };
    draw();
    EXPECT_EQ(Heard(), "pause play at 0.5 ");
    EXPECT_EQ(film->Q<Label>("DurationLabel")->Text(), "0:05/0:10");
    Events::PauseVideo(3);
    Heard();
    draw();
    EXPECT_EQ(Heard(), "at 0.5 ") << "a paused film stays paused";
}
