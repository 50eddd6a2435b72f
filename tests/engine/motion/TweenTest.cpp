#include "engine/base/Xml.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/scene/Object.h"
#include "tests/engine/EngineTest.h"

#include <ctime>

using namespace testing;

namespace {
class TweenTest : public EngineTest {
protected:
    Tween ToValue(float end, double seconds) {
        return Tweens::To([this] { return value; }, [this](float v) { value = v; }, end, seconds)
            .SetEase(Ease::Linear);
    }
    std::function<void()> Note(std::string what) {
        return [this, what] { calls.push_back(what); };
    }
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }

    float value = 0;
    std::vector<std::string> calls;
};
class Thing : public Kept {};
} // namespace

TEST_F(TweenTest, StartsAfterItsDelayFromTheCurrentValueAndEndsExactly) {
    ToValue(0.7f, 0.5).SetDelay(0.5).OnStart(Note("start")).OnComplete(Note("done")).OnEnd(Note("end"));
    Frames(29);
    value = 0.1f;
    EXPECT_THAT(Calls(), IsEmpty());
    Frames(16);
    EXPECT_NEAR(value, 0.4f, 1e-5);
    EXPECT_THAT(Calls(), ElementsAre("start"));
    Frames(15);
    EXPECT_EQ(value, 0.7f);
    EXPECT_THAT(Calls(), ElementsAre("done", "end"));
    ToValue(3, 0);
    Frames(1);
    EXPECT_EQ(value, 3);
}

TEST_F(TweenTest, StoppedAndPausedOnesStandStillWhileOthersGoOn) {
    auto owner = Make<Thing>(), other = Make<Thing>();
    Tweens::After(0.5, Note("first")).SetOwner(*owner).SetId(7);
    Tweens::After(0.5, Note("second")).SetOwner(*other).SetId(7).OnEnd(Note("second ended"));
    Tweens::After(0.5, Note("third")).SetOwner(*owner).SetId("b");
    Tween fourth = Tweens::After(0.5, Note("fourth")).OnEnd([&] { fourth.Stop(); });
    Clock::SetScale(0);
    Tweens::After(0.1, Note("unscaled")).SetUnscaled();
    Frames(10);
    Clock::SetScale(1);
    EXPECT_THAT(Calls(), ElementsAre("unscaled"));
    Tweens::Stop(*owner, 7);
    Tweens::Pause(7);
    Seconds(1);
    EXPECT_THAT(Calls(), ElementsAre("third", "fourth"));
    EXPECT_TRUE(Tweens::IsTweened(*other));
    Tweens::Resume(7);
    Frames(29);
    EXPECT_THAT(Calls(), IsEmpty());
    const auto held = std::make_shared<int>();
    Tweens::After(0.5, [held] {}).SetOwner(*other).Pause();
    other = nullptr; // its tweens end silently
    Frames(2);
    EXPECT_THAT(Calls(), IsEmpty());
    EXPECT_EQ(held.use_count(), 1);
    ToValue(5, 1).SetOwner(*owner).OnComplete(Note("jumped"));
    Tweens::Complete(*owner);
    EXPECT_EQ(value, 5);
    EXPECT_THAT(Calls(), ElementsAre("jumped"));
}

TEST_F(TweenTest, WhatOnlyACallbackHoldsMayStopTweensAsItEnds) {
    struct Guest : Kept {
        void Ended() override { Tweens::StopAll(); }
    };
    Tweens::After(0.1, Note("first"));
    Tweens::After(1, Note("too late"));
    Tweens::After(0.1, [guest = Make<Guest>()] {});
    Seconds(1.5);
    EXPECT_THAT(Calls(), ElementsAre("first"));
}

TEST_F(TweenTest, SequencesRunInOrderAndAgainInEachLoop) {
    ::Sequence()
        .Then(ToValue(1, 0.2).OnComplete(Note("up")))
        .Call(Note("top"))
        .Wait(0.1)
        .Then(ToValue(3, 0.2))
        .With(Tweens::After(0.1, Note("halfway")))
        .CallAt(0, Note("go"))
        .SetLoops(2)
        .OnComplete(Note("done"));
    Frames(15);
    EXPECT_EQ(value, 1);
    EXPECT_THAT(Calls(), ElementsAre("go", "up", "top"));
    Frames(9);
    EXPECT_NEAR(value, 2, 1e-5);
    EXPECT_THAT(Calls(), ElementsAre("halfway"));
    Frames(9); // 0.05 s into the second loop
    EXPECT_NEAR(value, 0.25, 1e-5);
    Seconds(1);
    EXPECT_EQ(value, 3);
    EXPECT_THAT(Calls(), ElementsAre("go", "up", "top", "halfway", "done"));
}

TEST_F(TweenTest, ASequenceGoesOnWithoutAPartThatWasStoppedAtOnce) {
    const Tween stopped = ToValue(1, 0.1);
    Frames(2);
    ::Sequence().Then(stopped).Call(Note("again")).SetLoops(3);
    stopped.Stop();
    Seconds(1);
    EXPECT_THAT(Calls(), ElementsAre("again", "again", "again"));
}

TEST_F(TweenTest, LoopsGoBackAndForthFromAnyMoment) {
    Tween swing = ToValue(1, 1).SetLoops(Tween::Endless, Tween::Loop::BackAndForth).StartAt(101);
    Frames(15);
    EXPECT_NEAR(value, 0.75, 1e-4);
    Seconds(1);
    EXPECT_NEAR(value, 0.25, 1e-4);
    swing.Rewind();
    Seconds(1);
    EXPECT_EQ(value, 0);
    swing.Resume();
    Seconds(0.5);
    EXPECT_NEAR(value, 0.5, 1e-4);
    swing.Stop();
    ::Sequence().Then(ToValue(1, 0.5)).Then(ToValue(2, 0.5)).SetLoops(2, Tween::Loop::BackAndForth);
    Seconds(1.75);
    EXPECT_NEAR(value, 0.75, 1e-4);
    Seconds(1);
    EXPECT_NEAR(value, 0.5, 1e-4);
}

static Task<> Watch(Tween tween, CancellationToken token, std::vector<std::string>* calls) {
    try {
        co_await tween.Ended(token);
        calls->push_back("ended");
    } catch (const Cancelled&) { calls->push_back("cancelled"); }
}

TEST_F(TweenTest, TasksAwaitTheEndAndTheirTokenStopsTheTween) {
    CancellationSource source;
    Tween stopped = ToValue(1, 1), cancelled = ToValue(1, 1);
    Watch(stopped, {}, &calls).Forget();
    Watch(cancelled, source.Token(), &calls).Forget();
    Frames(6);
    stopped.Stop();
    source.Cancel();
    EXPECT_FALSE(cancelled.IsActive());
    EXPECT_THAT(Calls(), IsEmpty());
    Frames(1);
    EXPECT_THAT(Calls(), ElementsAre("ended", "cancelled"));
    EXPECT_NEAR(value, 0.1, 0.02);
}

TEST_F(TweenTest, ObjectsTurnTheShortestWayAndComeBackFromPunchesAndShakes) {
    auto stone = Object::New("stone");
    stone->SetLocalRotation(350);
    ObjectTweens::LocalRotation(stone, 20, 1).SetEase(Ease::Linear);
    ObjectTweens::Position(stone, &Vector3::y, 3, 1);
    stone->localPosition.x = 5;
    Seconds(0.5);
    EXPECT_NEAR(stone->LocalRotation(), 5, 1e-3);
    Seconds(0.5);
    EXPECT_NEAR(stone->LocalRotation(), 20, 1e-4);
    EXPECT_EQ(stone->Position(), Vector3(5, 3));

    float farthest = 0, left = 0;
    ObjectTweens::PunchScale(stone, {1, 1}, 0.5);
    Tweens::Shake([&] { return stone->localPosition; }, [&](Vector3 p) { stone->localPosition = p; }, {50, 0},
                  1, 10, 5);
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        farthest = std::max(farthest, stone->localScale.x);
        left = std::min(left, stone->localPosition.x);
    }
    EXPECT_GT(farthest, 1.5);
    EXPECT_LT(left, -30);
    EXPECT_EQ(stone->localScale, Vector3(1, 1, 1));
    EXPECT_EQ(stone->Position(), Vector3(5, 3));
    auto other = Make<Thing>();
    ObjectTweens::Scale(stone, {9, 9}, 0.1);
    ObjectTweens::Position(stone, &Vector3::x, 9, 0.1).SetOwner(*other);
    stone->Destroy();
    Frames(10);
    EXPECT_THAT(log, IsEmpty());
}

TEST(EaseTest, FollowsItsFormulaAndIsExactAtBothEnds) {
    const struct {
        Ease ease;
        double t, value;
    } cases[] = {
        {Ease::InQuad, 0.5, 0.25},           {Ease::OutQuad, 0.5, 0.75},
        {Ease::InOutCubic, 0.25, 0.0625},    {Ease::OutQuart, 0.5, 0.9375},
        {Ease::InSine, 0.5, 0.292893},       {Ease::InCirc, 0.6, 0.2},
        {Ease::OutCirc, 0.4, 0.8},           {Ease::InExpo, 0.9, 0.5},
        {Ease::InBack, 0.5, -0.0876975},     {Ease::OutBack, 0.5, 1.0876975},
        {{Ease::OutBack, 3}, 0.5, 1.25},     {Ease::InOutBack, 0.25, -0.0996818},
        {Ease::OutElastic, 0.1, 1.25},       {{Ease::OutElastic, 1.5, 0.6}, 0.6, 0.984375},
        {Ease::OutBounce, 0.5, 0.765625},    {Ease::InBounce, 0.5, 0.234375},
        {Curve::EaseInOut(), 0.25, 0.15625},
    };
    for (auto& [ease, t, value] : cases) EXPECT_NEAR(ease(t), value, 1e-5) << &ease - &cases[0].ease;
    for (auto& [name, kind] : NamesOf(Ease::Kind()).All()) {
        Ease ease{Ease::Kind(kind)};
        EXPECT_EQ(ease(0), 0) << name;
        EXPECT_EQ(ease(1), Ease::Kind(kind) == Ease::Punch ? 0 : 1) << name;
        EXPECT_NEAR(ease(1e-6), 0, 2e-3) << name;
        EXPECT_NEAR(ease(1 - 1e-6), ease(1), 2e-3) << name;
    }
}

TEST(CurveTest, IsHeldAtItsEndsAndSmoothedThroughItsNeighbours) {
    Curve curve({{1, 0}, {2, 1}, {4, 5}});
    for (size_t i = 0; i < 3; ++i) curve.Smooth(i);
    EXPECT_EQ(curve(0), 0);
    EXPECT_EQ(curve(9), 5);
    EXPECT_EQ(curve.LastTime(), 4);
    EXPECT_FLOAT_EQ(curve.keys[1].in, 1.5);
    EXPECT_NEAR(curve(2.001f) - curve(1.999f), 0.003, 1e-4);
}

TEST(EaseTest, IsChosenInSceneDataByNameOrAsACurve) {
    struct Hop {
        Ease rise, fall;
        Curve height;
        FIELDS(rise, fall, height)
    } hop;
    auto xml = ParseXml(R"(<Hop rise="outBack"><fall><Key/><Key time="1" value="2"/></fall>
                           <height><Key time="3" value="4"/></height></Hop>)",
                        "hop");
    FromXml(*xml, "hop", hop);
    EXPECT_NEAR(hop.rise(0.5), 1.0876975, 1e-6);
    EXPECT_EQ(hop.fall(0.5), 1);
    EXPECT_EQ(hop.height(3), 4);
}

// Tests play ten-minute lessons in seconds.
TEST_F(TweenTest, TenMinutesWithAHundredMovingObjectsPassInSeconds) {
    for (int i = 0; i < 100; ++i)
        ObjectTweens::Position(Object::New("leaf"), {float(i), 1}, 1 + i * 0.01)
            .SetEase(Ease::InOutSine)
            .SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
    const std::clock_t begin = std::clock(); // CPU time, so other programs don't matter
    Seconds(600);
    EXPECT_LT(double(std::clock() - begin) / CLOCKS_PER_SEC, 5);
}
