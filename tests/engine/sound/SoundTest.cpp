#include "engine/scene/Scenes.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundRecording.h"
#include "engine/sound/SoundSource.h"
#include "tests/engine/EngineTest.h"

#include <sndfile.hh>
#include <sys/socket.h>
#include <sys/un.h>

#include <fstream>
#include <numbers>

using namespace testing;

namespace {
constexpr float Silent = 1e-4f;

// Hides all audio devices from this program, on every machine. SDL reads this setting once, before the first
// sound.
const int noDevice = setenv("SDL_AUDIODRIVER", "none", 1);

class SoundTest : public EngineTest {
protected:
    SoundTest() {
        std::filesystem::create_directories(folder / "Scenes");
        Resources::SetFolder(folder);
        std::ofstream(folder / "Scenes/First.xml") << "<Scene/>";
        Scenes::SetList({"First"});
        Scenes::Load(0);
        Frames(1);
        object = Object::New("singer");
        source = object->Add<SoundSource>();
    }
    void TearDown() override {
        EngineTest::TearDown();
        std::filesystem::remove_all(folder);
    }

    // Makes a sound from a function that gives the level at each time, in seconds.
    Asset<SoundClip> Clip(const std::string& name, double seconds, std::function<double(double)> wave,
                          int rate = 48000) {
        std::vector<float> samples(size_t(seconds * rate));
        for (size_t i = 0; i < samples.size(); ++i) samples[i] = float(wave(double(i) / rate));
        SndfileHandle((folder / (name + ".wav")).string(), SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1,
                      rate)
            .write(samples.data(), sf_count_t(samples.size()));
        return Resources::Load<SoundClip>(name);
    }
    static std::function<double(double)> Tone(double pitch, double level) {
        return [=](double time) { return level * std::sin(2 * std::numbers::pi * pitch * time); };
    }

    // Records the left channel during the action.
    std::vector<float> Heard(const std::function<void()>& action) {
        {
            SoundRecording recording(folder / "heard.wav");
            action();
        }
        SndfileHandle file((folder / "heard.wav").string());
        std::vector<float> both(size_t(file.frames() * 2)), left;
        file.read(both.data(), sf_count_t(both.size()));
        for (size_t i = 0; i < both.size(); i += 2) left.push_back(both[i]);
        return left;
    }
    static float Loudest(std::span<const float> samples) {
        float loudest = 0;
        for (float sample : samples) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
    // The largest difference between neighboring samples. Clicks show up as jumps.
    static float Jump(std::span<const float> samples) {
        float jump = 0;
        for (size_t i = 1; i < samples.size(); ++i)
            jump = std::max(jump, std::abs(samples[i] - samples[i - 1]));
        return jump;
    }

    std::filesystem::path folder = TempDir() + "sounds" + std::to_string(getpid());
    ::Ref<Object> object;
    ::Ref<SoundSource> source;
};
} // namespace

TEST_F(SoundTest, IsHeardAtOnceAsLoudAsItIsAndForItsExactLength) {
    source->clip = Clip("tone", 0.5, Tone(440, 0.5));
    EXPECT_EQ(source->clip->Length(), 0.5);
    auto heard = Heard([&] {
        Seconds(0.5);
        source->Play();
        Seconds(1);
    });
    ASSERT_EQ(heard.size(), 72000u);
    EXPECT_LT(Loudest(std::span(heard).first(24000)), Silent);
    EXPECT_NEAR(Loudest(std::span(heard).subspan(24000, 4800)), 0.5, 0.01);
    EXPECT_NEAR(Loudest(std::span(heard).subspan(46000, 2000)), 0.5, 0.01);
    EXPECT_LT(Loudest(std::span(heard).subspan(48200)), Silent);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, GoesOnAfterAPauseWithTheVeryNextSample) {
    // On a rising line, each moment has its own level.
    source->clip = Clip("line", 1, [](double time) { return time * 0.9; });
    auto heard = Heard([&] {
        source->Play();
        Seconds(0.5);
        source->Pause();
        Seconds(0.25);
        EXPECT_FALSE(source->IsPlaying());
        EXPECT_NEAR(source->Position(), 0.5, 1e-9);
        source->Play();
        Seconds(0.25);
    });
    EXPECT_NEAR(heard[23000], 0.9 * 23000 / 48000, 0.001);
    EXPECT_NEAR(heard[30000], 0, Silent);
    EXPECT_NEAR(heard[36000 + 4800], 0.9 * (24000 + 4800) / 48000, 0.001);
}

TEST_F(SoundTest, StartsAnywhereAndFollowsVolumePitchAndMixer) {
    source->clip = Clip("line", 1, [](double time) { return time * 0.8; });
    source->group = SoundGroup::Music;
    source->SetPosition(0.5);
    auto heard = Heard([&] {
        source->Play();
        Seconds(0.1);
        source->volume = 0.5;
        Seconds(0.1);
        Mixer::SetLevel("musicVolume", -6.0206f);
        Seconds(0.1);
        Mixer::SetLevel("musicVolume", Mixer::Silence);
        Seconds(0.05);
        EXPECT_NEAR(source->Position(), 0.85, 1e-4);
    });
    auto line = [](int sample) { return 0.8 * (0.5 + sample / 48000.0); };
    EXPECT_NEAR(heard[4000], line(4000), 0.002);
    EXPECT_NEAR(heard[9000], line(9000) / 2, 0.002);
    EXPECT_NEAR(heard[14000], line(14000) / 4, 0.002);
    EXPECT_NEAR(heard.back(), 0, Silent);
    source->SetPosition(0.25); // while it's playing
    source->pitch = 2;
    source->Play();
    Seconds(0.25);
    EXPECT_NEAR(source->Position(), 0.75, 1e-3);
    source->SetPosition(5); // past its end
    Frames(2);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, LongClipsAreDecodedWhilePlaying) {
    // Each second has its own level.
    auto clip = Clip("long", 12, [](double time) { return 0.02 * (1 + std::floor(time)); });
    ASSERT_TRUE(clip->IsLong());
    source->clip = clip;
    source->loop = true;
    source->SetPosition(10.5);
    std::vector<float> heard = Heard([&] {
        source->Play();
        Seconds(3);
        EXPECT_NEAR(source->Position(), 1.5, 0.05);
        source->Pause();
        Seconds(0.5);
        source->Play();
        Seconds(0.25);
        source->SetPosition(7.2);
        Seconds(0.5);
        source->loop = false;
        source->SetPosition(11.5);
        Seconds(0.25);
        EXPECT_TRUE(source->IsPlaying());
        Seconds(0.5);
        EXPECT_FALSE(source->IsPlaying());
    });
    auto at = [&](double seconds) { return heard[size_t(seconds * 48000)]; };
    EXPECT_NEAR(at(0.2), 0.22, 0.005);
    EXPECT_NEAR(at(1), 0.24, 0.005);
    EXPECT_NEAR(at(1.8), 0.02, 0.005) << "from the beginning again";
    EXPECT_NEAR(at(2.8), 0.04, 0.005);
    EXPECT_LT(std::abs(at(3.3)), Silent);
    EXPECT_NEAR(at(3.65), 0.04, 0.005);
    EXPECT_NEAR(at(4), 0.16, 0.005);
    EXPECT_NEAR(at(4.4), 0.24, 0.005);
    EXPECT_LT(std::abs(at(4.95)), Silent);
}

TEST_F(SoundTest, MusicGoesOnFromItsPlaceAfterTheOutputHasRestarted) {
    source->clip = Clip("line", 1, [](double time) { return time * 0.9; });
    source->loop = true;
    auto heard = Heard([&] {
        source->Play();
        Seconds(0.5);
        const double place = source->Position();
        SoundOutput::Restart();
        source->SetPosition(place);
        source->Play();
        Seconds(0.25);
    });
    EXPECT_NEAR(heard[size_t(0.7 * 48000)], 0.7 * 0.9, 0.01);
}

TEST_F(SoundTest, ManyVoicesSoundOverEachOtherWithoutACrackle) {
    source->clip = Clip("hum", 1, Tone(200, 0.1), 44100);
    auto other = Clip("peep", 1, Tone(300, 0.1), 22050);
    source->loop = true;
    auto heard = Heard([&] {
        source->Play();
        for (int i = 0; i < 60; ++i) {
            source->PlayOnce(other, 0.5);
            Frames(1);
        }
    });
    EXPECT_GT(Loudest(heard), 0.5);
    EXPECT_LT(Loudest(heard), 1);
    EXPECT_LT(Jump(heard), 0.1);
    object->SetActive(false);
    auto after = Heard([&] { Seconds(0.2); });
    EXPECT_LT(Loudest(std::span(after).subspan(960)), Silent);
}

TEST_F(SoundTest, NothingClicksWhenItIsCutOff) {
    source->clip = Clip("hum", 3, Tone(200, 0.5));
    auto heard = Heard([&] {
        source->Play();
        Frames(31); // stops at the crest of a wave, as do all cuts below
        source->Pause();
        Frames(10);
        source->Play();
        Frames(3);
        source->Play(); // from the beginning
        Frames(31);
        source->Stop();
        Frames(10);
    });
    EXPECT_LT(Jump(heard), 0.05);
}

TEST_F(SoundTest, MusicThatBeginsInTheMiddleOfAWaveDoesNotTick) {
    source->clip =
        Clip("hum", 3, [](double time) { return 0.5 * std::cos(2 * std::numbers::pi * 200 * time); });
    source->group = SoundGroup::Music;
    auto heard = Heard([&] {
        Frames(1);
        source->Play();
        Seconds(0.2);
    });
    EXPECT_LT(Jump(heard), 0.05);
    EXPECT_NEAR(Loudest(std::span(heard).subspan(4800)), 0.5, 0.01);
}

TEST_F(SoundTest, OneShotsKeepASourcePlayingUntilItIsStopped) {
    auto once = Clip("once", 0.5, Tone(440, 0.2));
    source->PlayOnce(once);
    source->PlayOnce(nullptr);
    source->Play(); // it has no clip of its own
    Seconds(0.4);
    EXPECT_TRUE(source->IsPlaying());
    Seconds(0.2);
    EXPECT_FALSE(source->IsPlaying());

    source->clip = Clip("short", 0.1, Tone(440, 0.2));
    source->Play();
    source->PlayOnce(once);
    Seconds(0.2);
    source->Pause();
    Seconds(1);
    source->Play(); // only the other clip continues
    EXPECT_EQ(source->Position(), 0);
    Seconds(0.2);
    EXPECT_TRUE(source->IsPlaying());
    Seconds(0.2);
    EXPECT_FALSE(source->IsPlaying());

    source->clip = once;
    source->PlayAfter(0.2);
    Seconds(0.1);
    EXPECT_FALSE(source->IsPlaying());
    Seconds(0.15);
    EXPECT_TRUE(source->IsPlaying());
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, OneVoiceSpeaksAtATimeAndEffectsGoOnSoftly) {
    // Constant levels that show which sources are playing.
    auto steady = [&](const char* name, double level) {
        return Clip(name, 2, [=](double) { return level; });
    };
    auto other = Object::New("other singer")->Add<SoundSource>(),
         effect = Object::New("bell")->Add<SoundSource>();
    source->group = other->group = SoundGroup::Voice;
    source->clip = steady("first", 0.4);
    effect->clip = steady("bell", 0.1);
    auto heard = Heard([&] {
        effect->Play();
        source->Play();
        Seconds(0.2);
        other->PlayOnce(steady("second", 0.2));
        EXPECT_FALSE(source->IsPlaying());
        Seconds(0.2);
        other->Pause();
        source->PlayOnce(steady("third", 0.1));
        Seconds(0.2);
        other->Play(); // was only paused
        Seconds(0.2);
    });
    for (auto [second, level] : {std::pair(0.15, 0.44), {0.35, 0.24}, {0.55, 0.14}, {0.75, 0.24}})
        EXPECT_NEAR(heard[size_t(second * 48000)], level, 0.01) << second;
}

TEST_F(SoundTest, MusicMakesRoomForAVoiceAndFadesWhenItsSceneEnds) {
    source->clip = Clip("music", 9, [](double) { return 0.5; });
    source->group = SoundGroup::Music;
    auto voice = Object::New("singer")->Add<SoundSource>();
    voice->group = SoundGroup::Voice;
    auto heard = Heard([&] {
        source->Play();
        Seconds(0.5);
        voice->PlayOnce(Clip("silence", 1, [](double) { return 0; }));
        Seconds(2);
        object->Destroy();
        Seconds(1);
    });
    auto at = [&](double second) { return heard[size_t(second * 48000)]; };
    EXPECT_NEAR(at(0.4), 0.5, 0.01);
    EXPECT_NEAR(at(0.58), 0.2, 0.01) << "or the voice's first sound would be lost";
    EXPECT_NEAR(at(1.4), 0.2, 0.01);
    EXPECT_NEAR(at(2.4), 0.5, 0.01);
    EXPECT_NEAR(at(2.8), 0.25, 0.06);
    EXPECT_NEAR(at(3.3), 0, Silent);
}

TEST_F(SoundTest, AnOggFileKnowsItsLengthToTheSample) {
    for (int rate : {22050, 44100}) {
        const std::string name = fmt::format("song {}", rate);
        const std::vector<float> samples(size_t(rate) * 3 + 7, 0.1f);
        SndfileHandle((folder / (name + ".ogg")).string(), SFM_WRITE, SF_FORMAT_OGG | SF_FORMAT_VORBIS, 1,
                      rate)
            .write(samples.data(), sf_count_t(samples.size()));
        const auto clip = Resources::Load<SoundClip>(name);
        EXPECT_EQ(clip->Rate(), rate);
        EXPECT_EQ(clip->Decode().size(), samples.size() * 2);
    }
}

TEST_F(SoundTest, ABrokenFileGivesNoClipAndOneMessage) {
    std::ofstream(folder / "broken.ogg") << "no sound";
    EXPECT_FALSE(Resources::Load<SoundClip>("broken"));
    EXPECT_THAT(log, ElementsAre(HasSubstr("broken.ogg cannot be played")));
}

TEST_F(SoundTest, WhileTheSoundServerDoesNotAnswerAllGoesOnInSilence) {
    const std::string place = folder / "server";
    sockaddr_un address{AF_UNIX, {}};
    place.copy(address.sun_path, sizeof address.sun_path - 1);
    const int server = socket(AF_UNIX, SOCK_STREAM, 0);
    ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    ASSERT_EQ(listen(server, 1), 0);
    setenv("PULSE_SERVER", ("unix:" + place).c_str(), true);
    setenv("SDL_AUDIODRIVER", "pulseaudio", true);
    Clock::UseRealTime();
    source->clip = Clip("tone", 60, Tone(440, 0.5));
    source->Play();
    while (source->Position() < 0.1) Frames(1);
    EXPECT_THAT(log, ElementsAre(HasSubstr("no sound device")));

    setenv("SDL_AUDIODRIVER", "dummy", true); // this device always works
    close(server);
    while (log.size() < 2) Frames(1);
    EXPECT_THAT(log.back(), HasSubstr("a sound device now"));
    EXPECT_TRUE(source->IsPlaying());
    setenv("SDL_AUDIODRIVER", "none", true);
}
