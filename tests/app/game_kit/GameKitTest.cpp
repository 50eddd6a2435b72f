#include "app/game_kit/BlobShadow.h"
#include "app/game_kit/Colors.h"
#include "app/game_kit/Draggable.h"
#include "app/game_kit/ObjectPool.h"
#include "app/game_kit/ParallaxLayer.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "tests/engine/canvas/CanvasPage.h"

using namespace testing;

namespace {

class GameKitTest : public CanvasPage {};

TEST_F(GameKitTest, ThingsFromThePoolAreReusedAsGoodAsNew) {
    Write("Ball.xml", R"(<Object name="Ball" scale="2 2 1"><ObjectPool/><Body gravityScale="0"/></Object>)");
    Open("<Object><ObjectPoolManager/></Object>");
    const auto ball = Resources::Load<ObjectTemplate>("Ball");
    const auto pool = page->Get<ObjectPoolManager>();

    const auto first = pool->Instantiate(ball, {1, 0, 0}, 0, 0.5f);
    const auto second = pool->Instantiate(ball, {2, 0, 0}, 0);
    EXPECT_NE(first, second);
    first->localScale = {7, 7, 1};
    first->Get<Body>()->velocity = {3, 0};
    Frames(40); // until the first one expires
    EXPECT_FALSE(first->IsActiveSelf());
    EXPECT_TRUE(second->IsActiveSelf());

    EXPECT_EQ(pool->Instantiate(ball, {3, 0, 0}, 0, 0), first);
    EXPECT_EQ(first->localScale, (Vector3{2, 2, 1}));
    EXPECT_EQ(first->Get<Body>()->velocity, Vector2());
    first->Get<ObjectPool>()->Destroying(0.5f);
    first->Get<ObjectPool>()->Destroying();
    EXPECT_EQ(pool->Instantiate(ball, {4, 0, 0}, 0, 0), first);
    Frames(40); // the timer from its previous life no longer counts
    EXPECT_TRUE(first->IsActiveSelf());

    pool->ClearPool();
    first->Get<ObjectPool>()->Destroying();
    EXPECT_NE(pool->Instantiate(ball, {}, 0), first);
}

TEST_F(GameKitTest, AFingerTakesThingsAlong) {
    Open(R"(<Object><Object name="Letter"><CircleCollider radius="1"/><Draggable/></Object></Object>)");
    const auto letter = Find("Letter");
    const auto touch = [&](Vector2 place, PointerPhase phase) {
        Input::AddFingerEvent(0, phase, place);
        Frames(2);
    };
    touch({200, 100}, PointerPhase::Down);
    touch({240, 120}, PointerPhase::Move);
    touch({260, 140}, PointerPhase::Move);
    EXPECT_NEAR(letter->Position().x, 3, 0.01);
    EXPECT_NEAR(letter->Position().y, 2, 0.01);
    letter->Get<Draggable>()->SetInteractiveState(false);
    touch({300, 140}, PointerPhase::Move);
    EXPECT_NEAR(letter->Position().x, 3, 0.01);
}

TEST_F(GameKitTest, WhatHasWeightStaysUnderTheFirstFinger) {
    Open(
        R"(<Object><Object name="Ball"><CircleCollider radius="1"/><Body/><Draggable physics="true"/></Object></Object>)");
    const auto ball = Find("Ball");
    Input::AddFingerEvent(0, PointerPhase::Down, {200, 100});
    Frames(1);
    Input::AddFingerEvent(0, PointerPhase::Move, {260, 100}); // the finger stays there
    Frames(60);
    EXPECT_NEAR(ball->Position().x, 3, 0.1);
    EXPECT_NEAR(ball->Position().y, 0, 0.1);
    // A second finger neither grabs nor drops the ball.
    Input::AddFingerEvent(1, PointerPhase::Down, {260, 100});
    Input::AddFingerEvent(1, PointerPhase::Up, {260, 100});
    Frames(30);
    EXPECT_NEAR(ball->Position().y, 0, 0.1);
    Input::AddFingerEvent(0, PointerPhase::Up, {260, 100});
    Frames(60);
    EXPECT_LT(ball->Position().y, -3);
}

TEST_F(GameKitTest, AShadowStaysOnTheGround) {
    Open(
        R"(<Object name="Jumper"><BlobShadow shadowObj="#Shadow"/><Object name="Shadow" position="0 -1"><CanvasGroup/>
        </Object></Object>)");
    const auto shadow = page->Get<BlobShadow>();
    shadow->Init(page);
    shadow->DetachShadow();
    for (auto& [height, isSeen] : {std::pair(0.4f, false), {2.f, true}}) {
        page->localPosition.y = height - 1;
        Frames(1);
        EXPECT_EQ(Find("Shadow")->IsActiveSelf(), isSeen);
        EXPECT_FLOAT_EQ(Find("Shadow")->Position().y, -1);
    }
}

TEST_F(GameKitTest, NoColorComesTwiceInARow) {
    Open(R"(<Object><CharacterColorCollection><colors><Color>#ff0000</Color><Color>#00ff00</Color></colors>
        </CharacterColorCollection></Object>)");
    const auto colors = page->Get<CharacterColorCollection>();
    for (int i = 0; i < 20; ++i) EXPECT_NE(colors->GetRandomColor(), colors->GetRandomColor());
    EXPECT_EQ(colors->GetColorByIndex(-3), (Color{1, 0, 0, 1}));
    EXPECT_EQ(colors->GetColorByIndex(9), (Color{0, 1, 0, 1}));
}

TEST_F(GameKitTest, FarLayersGoAlongWithTheCamera) {
    Open(R"(<Object><Object name="Hills"/><Object name="Fence"/><Object name="View">
        <ParallaxLayer cameraParallaxZ="10"><objsToParallax>
            <Far objToParallax="#Hills" parallaxZ="40"/><Far objToParallax="#Fence" parallaxZ="5"/>
        </objsToParallax></ParallaxLayer></Object><Object name="Cloud">
        <ParallaxLayer><objsToParallax><Far parallaxZ="20"/></objsToParallax></ParallaxLayer></Object></Object>)");
    Find("View")->localPosition = {8, -4};
    Find("Cloud")->localPosition = {8, 0};
    Frames(2);
    EXPECT_EQ(Find("Hills")->localPosition, Vector3(6, -3));
    EXPECT_EQ(Find("Fence")->localPosition, Vector3());
    EXPECT_EQ(Find("Cloud")->localPosition, Vector3(12, 0)) << "the layer's own movement counts only once";
}

} // namespace
