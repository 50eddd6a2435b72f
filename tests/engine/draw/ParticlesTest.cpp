#include "engine/base/Xml.h"
#include "engine/draw/ParticleSystem.h"
#include "tests/engine/EngineTest.h"

namespace {

class ParticlesTest : public testing::Test {
protected:
    void Read(const std::string& attributes) {
        auto root = ParseXml("<ParticleEffect " + attributes + "/>", "effect");
        XmlReader reader(*root, "effect");
        reader.Record([&] { particles.effect.Fields(reader); });
    }
    // Returns how long the effect plays, in seconds.
    float Length() {
        float time = 0;
        for (; particles.IsPlaying() && time < 20; time += 0.125f) {
            if (time == stopAt) particles.Stop();
            particles.Advance(0.125f);
        }
        return time;
    }

    Particles particles;
    float stopAt = -1;
};

TEST_F(ParticlesTest, PlaysUntilTheLastParticleIsGone) {
    struct Case {
        std::string effect;
        float stopAt, length;
    };
    const Case cases[] = {
        {"burst='5' duration='1' life='2 2'", -1, 2},
        {"burst='5' duration='1' life='2 2'", 0, 2},
        {"rate='8' duration='1' life='2 2'", -1, 3},
        {"rate='8' duration='1' life='2 2' loops='true'", -1, 20},
        {"rate='8' duration='1' life='2 2' loops='true'", 5, 7},
        {"duration='1'", -1, 1},
    };
    for (const Case& c : cases) {
        particles = {};
        Read(c.effect);
        stopAt = c.stopAt;
        EXPECT_FALSE(particles.IsPlaying());
        particles.Play();
        EXPECT_NEAR(Length(), c.length, 0.13f) << c.effect;
    }
}

TEST_F(ParticlesTest, LoopsThatAreTooShortForAParticleHaveOneNowAndThen) {
    Read("rate='0.5' duration='1' life='2 2' size='1 1' loops='true'");
    particles.Play();
    particles.Advance(3);
    EXPECT_GT(particles.Bounds().width, 0);
}

TEST_F(ParticlesTest, WhatChangesRightAfterTheStartCountsForTheBurst) {
    Read("burst='5' duration='1' life='2 2' size='1 1'");
    particles.Play();
    particles.effect.size = {30, 30};
    particles.Advance(0.125f);
    EXPECT_GE(particles.Bounds().width, 30);
}

TEST_F(ParticlesTest, ACopyHasTheEffectOfItsOriginalAsItIsNow) {
    const auto original = Object::New("Confetti");
    original->Add<ParticleSystem>()->Effect().burst = 5;
    const auto copy = original->Copy();
    EXPECT_EQ(copy->Get<ParticleSystem>()->Effect().burst, 5);
    original->Destroy();
    copy->Destroy();
}

using ParticleSystemTest = EngineTest;

TEST_F(ParticleSystemTest, ParticlesPlayWithThoseBelowAndFinish) {
    auto system = Object::New("Confetti")->Add<ParticleSystem>();
    auto below = Object::New("More", system->GetObject())->Add<ParticleSystem>();
    below->Effect().rate = 20;
    below->Effect().life = {1, 1};
    below->Effect().loops = true;
    system->Play();
    Seconds(2);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_TRUE(below->IsPlaying());
    system->Stop();
    Seconds(0.5);
    EXPECT_TRUE(below->IsPlaying());
    Seconds(0.6);
    EXPECT_FALSE(below->IsPlaying());
}

} // namespace
