#include "engine/motion/Animator.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"
#include "tests/engine/ContentTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
std::vector<std::string> calls;

class Dancer : public Script {
    const Messages& Handlers() const override {
        static const Messages all{{"StepMsg", &Dancer::StepMsg}};
        return all;
    }
    void Created() override { GetObject()->Get<Animator>()->Play("walk"); }
    void StepMsg(std::string foot) { calls.push_back(foot); }
};
COMPONENT(Dancer)

class AnimatorTest : public ContentTest {
protected:
    AnimatorTest() {
        Write("Dance.xml", R"(<Animation>
            <clips>
                <Clip name="walk" loop="true" length="1">
                    <tracks><Track object="Leg" value="Rotation">
                        <Key time="0" value="0" out="90"/><Key time="1" value="90" in="90"/>
                    </Track></tracks>
                    <calls><Call time="0" method="StepMsg" argument="left"/>
                           <Call time="0.5" method="StepMsg" argument="right"/></calls>
                </Clip>
                <Clip name="bow" length="0.5">
                    <tracks><Track value="PositionY"><Key time="0" value="0"/><Key time="0.5" value="-1"/></Track></tracks>
                    <calls><Call time="0.5" method="StepMsg" argument="bowed"/></calls>
                </Clip>
            </clips>
            <layers><Layer>
                <State clip="walk" speedBy="pace"><ways><Way trigger="applause" to="bow"/></ways></State>
                <State clip="bow" next="walk"/>
            </Layer></layers></Animation>)");
        Write("Dancer.xml", R"(<Object name="dancer"><Dancer/><Animator animation="Dance"/>
            <Object name="Leg" rotation="10"/></Object>)");
        calls.clear();
    }
};
} // namespace

TEST_F(AnimatorTest, CallsEachPointOnceAndInOrderHoweverLongAFrameIs) {
    auto dancer = Resources::Load<ObjectTemplate>("Dancer")->Instantiate();
    auto animator = dancer->Get<Animator>();
    Seconds(0.75);
    EXPECT_NEAR(dancer->Find("Leg")->LocalRotation(), 67.5f, 0.1f);
    animator->speed = 150; // 2.5 loops per frame
    Frames(1);
    EXPECT_THAT(calls, ElementsAre("left", "right", "left", "right", "left", "right", "left"));
    calls.clear();

    animator->speed = 0;
    animator->Play("walk", 0, 1.25f);
    EXPECT_NEAR(dancer->Find("Leg")->LocalRotation(), 22.5f, 0.1f) << "at once";
    Seconds(1);
    EXPECT_THAT(calls, IsEmpty());
    animator->speed = 1;
    animator->SetTrigger("applause");
    Frames(1);
    EXPECT_TRUE(animator->IsIn("bow"));
    animator->SetTrigger("applause"); // has no effect in this state
    EXPECT_EQ(animator->StateLength(), 0.5f);
    Seconds(0.6);
    EXPECT_TRUE(animator->IsIn("walk"));
    EXPECT_THAT(calls, ElementsAre("bowed", "left"));
    EXPECT_EQ(dancer->localPosition.y, -1);
    animator->ShowDefaultPose();
    EXPECT_EQ(dancer->localPosition.y, 0);
    EXPECT_EQ(dancer->Find("Leg")->LocalRotation(), 10);
    animator->Play("bow");
    animator->ShowDefaultPose();
    EXPECT_TRUE(animator->IsIn("walk")) << "the first state starts again";
    EXPECT_THAT(log, IsEmpty());
    animator->Play("fly");
    EXPECT_THAT(log, ElementsAre("'dancer' has no state 'fly' to play"));
}

TEST_F(AnimatorTest, ALoopThatEndsExactlyWithAFrameBeginsAgainInTheNext) {
    Clock::SetSteppedRate(64); // frames add up to exact seconds
    auto animator = Resources::Load<ObjectTemplate>("Dancer")->Instantiate()->Get<Animator>();
    animator->speed = 64;
    Frames(3);
    EXPECT_THAT(calls, ElementsAre("left", "right", "left", "right", "left", "right"));
}

TEST_F(AnimatorTest, WhatIsMadeWhileHiddenBeginsWhereItWasTold) {
    Write("Shy.xml", "<Object><Animator animation='Dance'/><Object name='Leg'/></Object>");
    auto dark = Object::New("dark");
    dark->SetActive(false);
    auto animator = Resources::Load<ObjectTemplate>("Shy")->Instantiate(dark)->Get<Animator>();
    animator->Play("bow");
    Seconds(1);
    dark->SetActive(true);
    EXPECT_TRUE(animator->IsIn("bow"));
}

TEST_F(AnimatorTest, OnACanvasPartsMoveFromTheirAnchorsAndFadeAsGroups) {
    Write("Slide.xml", R"(<Animation><clips><Clip name="in"><tracks>
        <Track value="PositionX"><Key time="0" value="-100"/><Key time="0.5" value="-10"/></Track>
        <Track value="Alpha"><Key time="0" value="0"/><Key time="0.5" value="0.8"/></Track>
        </tracks></Clip></clips><layers><Layer><State clip="in"/></Layer></layers></Animation>)");
    Write("Page.xml", R"(<Object><CanvasRect size="400 200"/><Object name="Drawer">
        <CanvasRect anchorMin="1 0" anchorMax="1 1"/><CanvasGroup/><Animator animation="Slide"/></Object></Object>)");
    const auto page = Resources::Load<ObjectTemplate>("Page")->Instantiate();
    Seconds(1);
    EXPECT_FLOAT_EQ(page->Find("Drawer")->localPosition.x, 190);
    EXPECT_FLOAT_EQ(page->Find("Drawer")->Get<CanvasGroup>()->alpha, 0.8f);
}

TEST_F(AnimatorTest, ShortClipsFollowOneAnotherWithinAFrame) {
    Write("Dance.xml", R"(<Animation>
        <clips>
            <Clip name="tick" length="0.01"><calls><Call method="StepMsg" argument="tick"/></calls></Clip>
            <Clip name="tock" length="0.01"><calls><Call method="StepMsg" argument="tock"/></calls></Clip>
        </clips>
        <layers><Layer>
            <State name="walk" clip="tick" speed="2" next="tock"/>
            <State clip="tock" speed="2" next="walk"/>
        </Layer></layers></Animation>)");
    Resources::Load<ObjectTemplate>("Dancer")->Instantiate();
    Frames(1);
    EXPECT_THAT(calls, ElementsAre("tick", "tock", "tick", "tock"));
}
