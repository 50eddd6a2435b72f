#include "app/game_kit/BlobShadow.h"
#include "app/game_kit/Colors.h"
#include "app/game_kit/Draggable.h"
#include "app/game_kit/ObjectPool.h"
#include "app/game_kit/ParallaxLayer.h"
#include "app/spare/CharacterCreation.h"
#include "app/spare/ObjectCuller.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Body.h"
#include "tests/engine/canvas/CanvasPage.h"

using namespace testing;

namespace {

class GameKitTest : public CanvasPage {};

TEST_F(GameKitTest, ThingsOfThePoolAreUsedAgainAsTheyWereNew) {
    Write("Ball.xml", R"(<Object name="Ball" scale="2 2 1"><ObjectPool/><Body gravityScale="0"/></Object>)");
    Open("<Object><ObjectPoolManager/></Object>");
    const auto ball = Resources::Load<ObjectTemplate>("Ball");
    const auto pool = page->Get<ObjectPoolManager>();

    const auto first = pool->Instantiate(ball, {1, 0, 0}, 0, 0.5f);
    const auto second = pool->Instantiate(ball, {2, 0, 0}, 0);
    EXPECT_NE(first, second);
    first->localScale = {7, 7, 1};
    first->Get<Body>()->velocity = {3, 0};
    Frames(40); // its time is over
    EXPECT_FALSE(first->IsActiveSelf());
    EXPECT_TRUE(second->IsActiveSelf());

    EXPECT_EQ(pool->Instantiate(ball, {3, 0, 0}, 0, 0), first);
    EXPECT_EQ(first->localScale, (Vector3{2, 2, 1}));
    EXPECT_EQ(first->Get<Body>()->velocity, Vector2());
    first->Get<ObjectPool>()->Destroying(0.5f);
    first->Get<ObjectPool>()->Destroying();
    EXPECT_EQ(pool->Instantiate(ball, {4, 0, 0}, 0, 0), first);
    Frames(40); // the older life's time doesn't end this one
    EXPECT_TRUE(first->IsActiveSelf());

    pool->ClearPool();
    first->Get<ObjectPool>()->Destroying();
    EXPECT_NE(pool->Instantiate(ball, {}, 0), first);
}

TEST_F(GameKitTest, FarThingsAreHiddenUntilTheyComeBack) {
    Open(
        R"(<Object><ObjectCuller cullDistance="10"/><Object name="Near" position="0 5"/><Object name="Far" position="0 20"/>
        </Object>)");
    const auto far = Find("Far"), near = Find("Near");
    const auto culler = page->Get<ObjectCuller>();
    culler->AddCulledObject(near, -1);
    culler->AddCulledObject(far, -1);
    Frames(11);
    EXPECT_TRUE(near->IsActiveSelf());
    EXPECT_FALSE(far->IsActiveSelf());
    far->localPosition.y = -9;
    near->Destroy();
    Frames(11);
    EXPECT_TRUE(far->IsActiveSelf());
}

TEST_F(GameKitTest, AFingerTakesThingsAlong) {
    Open(R"(<Object><Object name="Letter"><CircleCollider radius="1"/><Draggable/></Object></Object>)");
    const auto letter = Find("Letter");
    const auto touch = [&](Vector2 place, PointerPhase phase) {
        Input::Point(0, phase, place);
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
    Input::Point(0, PointerPhase::Down, {200, 100});
    Frames(1);
    Input::Point(0, PointerPhase::Move, {260, 100}); // and rests
    Frames(60);
    EXPECT_NEAR(ball->Position().x, 3, 0.1);
    EXPECT_NEAR(ball->Position().y, 0, 0.1);
    Input::Point(1, PointerPhase::Down, {260, 100}); // another finger takes nothing, and leaves nothing
    Input::Point(1, PointerPhase::Up, {260, 100});
    Frames(30);
    EXPECT_NEAR(ball->Position().y, 0, 0.1);
    Input::Point(0, PointerPhase::Up, {260, 100});
    Frames(60);
    EXPECT_LT(ball->Position().y, -3);
}

TEST_F(GameKitTest, ARigForgetsTheHatOfTheCharacterBefore) {
    Write("Plain.xml",
          R"(<CharacterCreationSO isAnimal="true"><positions Mouth="1 0 0"/></CharacterCreationSO>)");
    Write("Moved.xml", R"(<CharacterCreationSO hasLashes="true"><positions Head="0 2 0" Mouth="1 0 0"/>
        </CharacterCreationSO>)");
    Open(R"(<Object><CharacterCreation><places Head="#Head" Mouth="#Mouth"/>
            <animalEyes left="#Animal Eye" leftLashes="#Animal Lashes"/>
            <humanEyes left="#Human Eye" leftLashes="#Human Lashes"/></CharacterCreation>
        <Object name="Head"/><Object name="Mouth"/><Object name="Animal Eye"/><Object name="Animal Lashes"/>
        <Object name="Human Eye"/><Object name="Human Lashes"/></Object>)");
    const auto shown = [&] {
        std::string names;
        for (auto name : {"Animal Eye", "Animal Lashes", "Human Eye", "Human Lashes"})
            if (Find(name)->IsActiveSelf()) names += std::string(name) + ", ";
        return names;
    };
    const auto rig = page->Get<CharacterCreation>();
    rig->Initialize(Resources::Load<CharacterCreationSO>("Plain"));
    EXPECT_EQ(shown(), "Animal Eye, ");
    EXPECT_EQ(Find("Mouth")->localPosition.x, 0); // all places or none
    rig->Initialize(Resources::Load<CharacterCreationSO>("Moved"));
    EXPECT_EQ(shown(), "Human Eye, Human Lashes, ");
    EXPECT_EQ(Find("Mouth")->localPosition.x, 1);
}

TEST_F(GameKitTest, AFaceShowsTheLooksThatItsAnimationCallsFor) {
    const auto pictures =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/UI/Textures";
    std::filesystem::create_directories(folder);
    for (auto name : {"glad", "eating", "raised"})
        std::filesystem::copy(pictures / "star.png", folder / (std::string(name) + ".png"));
    Write("Moves.xml", R"(<Animation><clips><Clip name="smile" length="1"><calls>
            <Call time="0" method="AnimEvent_Eyes" argument="Happy"/>
            <Call time="0" method="AnimEvent_Mouth" argument="Eat"/>
            <Call time="0" method="AnimEvent_Brows" argument="Up"/></calls></Clip></clips>
        <layers><Layer><State name="rest"/><State clip="smile"/></Layer></layers></Animation>)");
    Open(R"(<Object><Animator animation="Moves"/>
        <EyesController eyes="#Eyes"><eyeSets><Style Happy="glad"/><Style Happy="glad"/></eyeSets></EyesController>
        <MouthController mouth="#Mouth"><mouthAnimations Eat="eating"/></MouthController>
        <BrowsController brows="#Brows"><browAnimations Up="raised"/></BrowsController>
        <Object name="Eyes"><SpriteRenderer/></Object><Object name="Mouth"><SpriteRenderer/></Object>
        <Object name="Brows"><SpriteRenderer/></Object></Object>)");
    page->Get<Animator>()->Play("smile");
    Frames(2);
    for (auto& [part, picture] : {std::pair("Eyes", "glad"), {"Mouth", "eating"}, {"Brows", "raised"}})
        EXPECT_EQ(Find(part)->Get<SpriteRenderer>()->sprite.texture,
                  Resources::Load<Picture>(picture).Shared());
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

TEST_F(GameKitTest, NoColorComesTwiceRunning) {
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
    EXPECT_EQ(Find("Cloud")->localPosition, Vector3(12, 0)) << "its own way counts once";
}

} // namespace
