#include "engine/draw/Display.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundRecording.h"
#include "engine/video/VideoPlayer.h"
#include "tests/engine/EngineTest.h"
#include "tests/engine/PixelAt.h"

#include <sndfile.hh>
#include <sys/stat.h>

#include <cstdlib>
#include <fstream>
#include <thread>

using namespace testing;

namespace {
// A video that's red for a second, then blue with a tone.
class VideoTest : public EngineTest {
protected:
    static void SetUpTestSuite() {
        std::filesystem::create_directories(folder);
        Make("whole.mp4", " -f lavfi -i color=red:s=64x48:r=30:d=1 -f lavfi -i color=blue:s=64x48:r=30:d=1"
                          " -f lavfi -i 'aevalsrc=if(gte(t\\,1)\\,0.5*sin(2*PI*440*t)\\,0):s=44100:d=2'"
                          " -filter_complex '[0][1]concat' -pix_fmt yuv420p ");
    }
    static void Make(const std::string& name, const std::string& how) {
        ASSERT_EQ(std::system(("ffmpeg -v error -y " + how + (folder / name).string()).c_str()), 0);
    }
    static void TearDownTestSuite() { std::filesystem::remove_all(folder); }

    VideoTest() {
        Display::Open("Video", Window::Kind::Headless, {64, 48});
        player = Object::New("player")->Add<VideoPlayer>();
        player->Opened.Add([this] { events.push_back("opened"); });
        player->Finished.Add([this] { events.push_back("finished"); });
        player->Failed.Add([this](int code, const std::string& text) {
            EXPECT_NE(code, 0);
            events.push_back("failed: " + text);
        });
    }
    ~VideoTest() override {
        MainLoop::Close();
        texture.reset();
        Display::Close();
    }

    void Prepare(const std::string& name) {
        player->file = folder / name;
        player->Prepare();
        Frames(1);
        texture = player->texture = std::make_shared<RenderTexture>(64, 48);
    }
    Color Pixel() {
        Display::Draw();
        return PixelAt({32, 24}, texture->AsTarget());
    }
    std::string Shown() {
        const Color is = Pixel();
        return is.r > 0.8f ? "red" : is.b > 0.8f ? "blue" : "nothing";
    }
    // When a tone starts and ends during the action, in seconds, and how loud it is.
    struct Tone {
        double begin, end, level;
    };
    static Tone Heard(const std::function<void()>& action) {
        {
            SoundRecording recording(folder / "heard.wav");
            action();
        }
        SndfileHandle file((folder / "heard.wav").string());
        std::vector<float> heard(size_t(file.frames() * 2));
        file.read(heard.data(), sf_count_t(heard.size()));
        auto isLoud = [](float sample) { return std::abs(sample) > 0.1f; };
        auto begin = std::ranges::find_if(heard, isLoud) - heard.begin();
        auto end = std::find_if(heard.rbegin(), heard.rend(), isLoud).base() - heard.begin();
        return {double(begin) / 96000, double(end) / 96000, *std::ranges::max_element(heard)};
    }
    std::vector<std::string> Events() { return std::exchange(events, {}); }

    static inline const std::filesystem::path folder = TempDir() + "videos" + std::to_string(getpid());
    ::Ref<VideoPlayer> player;
    std::shared_ptr<RenderTexture> texture;
    std::vector<std::string> events;
};
} // namespace

TEST_F(VideoTest, KnowsAllAboutItselfOncePreparedAndShowsNothingYet) {
    Prepare("whole.mp4");
    EXPECT_THAT(Events(), ElementsAre("opened"));
    EXPECT_EQ(player->Size(), (Vector2{64, 48}));
    EXPECT_NEAR(player->Length(), 2, 0.03);
    EXPECT_EQ(player->FrameCount(), 60);
    Frames(5);
    EXPECT_EQ(Shown(), "nothing");
    EXPECT_EQ(player->Time(), 0);
    player->Play();
    player->Pause();
    Frames(1);
    EXPECT_EQ(Shown(), "red");
    EXPECT_EQ(player->Frame(), 0);

    Make("blue.mp4", " -f lavfi -i color=blue:s=64x48:r=30:d=1 -pix_fmt yuv420p ");
    player->file = folder / "blue.mp4";
    player->Prepare();
    player->Play();
    Frames(2);
    player->Pause();
    EXPECT_EQ(Shown(), "blue") << "the next video's first picture, in the same texture";
}

TEST_F(VideoTest, FramesGoOnWhileASlowFileOpens) {
    Make("fast.mp4", "-i " + (folder / "whole.mp4").string() + " -c copy -movflags +faststart ");
    const std::filesystem::path slow = folder / "slow.mp4"; // opening it blocks until something writes to it
    ASSERT_EQ(mkfifo(slow.c_str(), 0600), 0);
    Clock::UseRealTime();
    player->file = slow;
    player->Play();
    Frames(3);
    EXPECT_THAT(Events(), IsEmpty());
    std::ofstream(slow, std::ios::binary) << std::ifstream(folder / "fast.mp4", std::ios::binary).rdbuf();
    while (events.empty()) Frames(1);
    EXPECT_THAT(Events(), ElementsAre("opened"));
    EXPECT_TRUE(player->IsPlaying());
}

TEST_F(VideoTest, PictureAndSoundStayTogetherToTheEnd) {
    Prepare("whole.mp4");
    Events();
    player->Play();
    Tone tone = Heard([&] {
        Seconds(0.98);
        EXPECT_EQ(Shown(), "red");
        player->Pause();
        Seconds(0.5);
        player->Play();
        Seconds(0.06);
        EXPECT_EQ(Shown(), "blue");
        Seconds(1.2);
    });
    EXPECT_NEAR(tone.begin, 1.5, 0.04);
    EXPECT_NEAR(tone.level, 0.5, 0.03);
    EXPECT_THAT(Events(), ElementsAre("finished"));
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(player->Time(), player->Length());
    EXPECT_EQ(Shown(), "blue");
    player->Play(); // from the start
    Seconds(0.5);
    EXPECT_NEAR(player->Time(), 0.5, 0.02);
    EXPECT_EQ(Shown(), "red");
}

TEST_F(VideoTest, AfterAFrameOfASecondTheFilmSpeaksOnInTimeWithItsPicture) {
    Clock::UseRealTime();
    Prepare("whole.mp4");
    player->Play();
    while (player->Time() < 0.1) Frames(1);
    std::this_thread::sleep_for(std::chrono::seconds(1));
    bool isHeard = false;
    SoundOutput::Listen([&](std::span<const int16_t> heard) {
        isHeard = std::ranges::any_of(heard, [](int16_t sample) { return sample > 10000; });
    });
    while (player->IsPlaying() && !isHeard) Frames(1);
    EXPECT_TRUE(isHeard);
    EXPECT_NEAR(player->Time(), 1, 0.1);
    SoundOutput::Listen(nullptr);
}

TEST_F(VideoTest, OnASlowScreenThePictureKeepsUpWithTheFilm) {
    Make("large.mp4",
         " -f lavfi -i color=red:s=1280x720:r=30:d=1 -f lavfi -i color=blue:s=1280x720:r=30:d=2"
         " -filter_complex '[0][1]concat,noise=alls=20:allf=t' -preset ultrafast -pix_fmt yuv420p ");
    Clock::UseRealTime();
    Prepare("large.mp4");
    player->Play();
    while (player->Time() < 2) {
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        Frames(1);
    }
    EXPECT_EQ(Shown(), "blue");
}

TEST_F(VideoTest, AFilmWaitsWhileTheWindowIsMinimized) {
    Prepare("whole.mp4");
    player->Play();
    const Tone tone = Heard([&] {
        Seconds(1.5);
        MainLoop::BackgroundEntered(true);
        Seconds(3);
        MainLoop::BackgroundEntered(false);
        EXPECT_NEAR(player->Time(), 1.5, 0.02);
        Seconds(1);
    });
    EXPECT_NEAR(tone.end, 2, 0.04) << "what was recorded has no gap";

    MainLoop::BackgroundEntered(true);
    MainLoop::Close();
    player = Object::New("player")->Add<VideoPlayer>();
    Prepare("whole.mp4");
    player->Play();
    Seconds(1);
    EXPECT_NEAR(player->Time(), 1, 0.05) << "after a restart of the app";
}

TEST_F(VideoTest, SoundAndColorsAreAsTheFileMeansThem) {
    Make(
        "other.mp4",
        " -f lavfi -i color=0x20a060:s=64x48:r=30:d=2 -itsoffset 0.5 -f lavfi -i sine=440:d=0.5 -map 0 -map 1"
        " -vf scale=out_color_matrix=bt709,format=yuv420p -af volume=4 -colorspace bt709 ");
    Prepare("other.mp4");
    player->Play();
    Tone tone = Heard([&] { Seconds(2.2); });
    EXPECT_NEAR(tone.begin, 0.5, 0.05);
    EXPECT_NEAR(tone.end, 1, 0.05); // long before the picture ends
    EXPECT_THAT(Events(), ElementsAre("opened", "finished"));
    const Color is = Pixel() * 255;
    EXPECT_NEAR(is.r, 0x20, 6);
    EXPECT_NEAR(is.g, 0xa0, 6);
    EXPECT_NEAR(is.b, 0x60, 6);
}

TEST_F(VideoTest, GoesToAnyMomentAndPlaysAtAnySpeed) {
    Prepare("whole.mp4");
    player->SetTime(1.5);
    Frames(1);
    EXPECT_EQ(Shown(), "blue");
    EXPECT_EQ(player->Frame(), 45);
    player->SetFrame(15);
    player->speed = 2;
    player->Play();
    Frames(1);
    EXPECT_EQ(Shown(), "red");
    Seconds(0.5);
    EXPECT_NEAR(player->Time(), 1.5, 0.04);
    EXPECT_EQ(Shown(), "blue");
    player->Stop();
    Frames(1);
    EXPECT_EQ(player->Time(), 0);
    EXPECT_EQ(Shown(), "red");
    Events();
    player->SetTime(player->Length());
    player->Play();
    Frames(2);
    EXPECT_THAT(Events(), ElementsAre("finished")) << "somebody has dragged it to its end";
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(VideoTest, AJumpInAFilmShowsNothingOfTheWayThere) {
    const std::string color = " -f lavfi -i color=s=1600x1000:r=30:",
                      join = " -filter_complex '[0][1][2]concat=3' ";
    Make("long.mp4", color + "d=1:c=red" + color + "d=5:c=green" + color + "d=1:c=blue" + join);
    Clock::UseRealTime();
    player->file = folder / "long.mp4";
    player->Prepare();
    while (!player->IsPrepared()) Frames(1);
    texture = player->texture = std::make_shared<RenderTexture>(64, 48);
    player->SetTime(0.5);
    while (Shown() != "red") Frames(1);
    player->SetTime(6.5);
    do Frames(1);
    while (Shown() == "red");
    EXPECT_EQ(Shown(), "blue");
}

TEST_F(VideoTest, BackAtTheStartTheFirstPictureShowsThoughTheSoundBeganEarlier) {
    const std::string whole = (folder / "whole.mp4").string();
    Make("late.mp4", "-i " + whole + " -itsoffset 0.2 -i " + whole + " -map 0:a -map 1:v -c copy ");
    Prepare("late.mp4");
    player->SetTime(1.8);
    Frames(1);
    EXPECT_EQ(Shown(), "blue");
    player->Stop();
    Frames(1);
    EXPECT_EQ(Shown(), "red");
}

TEST_F(VideoTest, BrokenAndCutOffFilesEndInAnErrorUnlessTheyAreForgiven) {
    std::ifstream stream(folder / "whole.mp4", std::ios::binary);
    std::string whole(std::istreambuf_iterator<char>(stream), {});
    Make("fast.mp4", "-i " + (folder / "whole.mp4").string() + " -c copy -movflags +faststart ");
    std::ifstream fastStream(folder / "fast.mp4", std::ios::binary);
    std::string fast(std::istreambuf_iterator<char>(fastStream), {});
    std::string scrambled = fast;
    for (size_t i = fast.find("mdat") + 1000; i < fast.size(); ++i) scrambled[i] = char(i * 37);

    const struct {
        const char* name;
        std::string bytes;
        bool canBeForgiven;
    } files[] = {
        {"empty.mp4", "", false},
        {"text.mp4", "no video", false},
        {"begun.mp4", whole.substr(0, whole.size() / 2), false},
        {"half.mp4", fast.substr(0, fast.find("mdat") + (fast.size() - fast.find("mdat")) / 2), true},
        {"scrambled.mp4", scrambled, true},
    };
    for (auto& [name, bytes, canBeForgiven] : files)
        for (bool forgiving : {false, true}) {
            std::ofstream(folder / name, std::ios::binary) << bytes;
            player->file = folder / name;
            player->forgiving = forgiving;
            player->Prepare();
            player->Play();
            Seconds(3);
            auto reported = Events();
            std::erase(reported, "opened");
            EXPECT_THAT(reported,
                        ElementsAre(StartsWith(forgiving && canBeForgiven ? "finished" : "failed: ")))
                << name << (forgiving ? " forgiven" : "");
            EXPECT_FALSE(player->IsPlaying());
        }
    Prepare("missing.mp4");
    EXPECT_THAT(Events(), ElementsAre(HasSubstr("No such file")));
}
