#include "engine/physics/Physics.h"
#include "engine/base/Maths.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/physics/Body.h"
#include "engine/physics/ContactHandler.h"
#include "engine/physics/Hinge.h"
#include "engine/scene/Script.h"
#include "tests/engine/EngineTest.h"

namespace {

class PhysicsTest : public EngineTest {
protected:
    template <class T = BoxCollider>::Ref<T> Add(Vector3 position, ::Ref<Object> parent = {}) {
        auto object = Object::New("Thing", parent);
        object->localPosition = position;
        return object->Add<T>();
    }
};

TEST_F(PhysicsTest, ShapesFollowTheirObjects) {
    auto box = Add({10, 0, 0});
    box->size = {4, 2};
    box->offset = {1, 0};
    box->GetObject()->SetRotation(90); // now centered at (10, 1)
    EXPECT_TRUE(box->Contains({10.9f, 2.9f}));
    EXPECT_FALSE(box->Contains({11.1f, 1}));
    EXPECT_FLOAT_EQ(box->DistanceTo({13, 1}), 2);
    EXPECT_FLOAT_EQ(box->Bounds().height, 4);

    auto circle = Add<CircleCollider>({0, 0, 0});
    circle->radius = 1;
    circle->GetObject()->localScale = {-2, 2, 1};
    EXPECT_TRUE(circle->Contains({1.4f, 1.4f}));
    EXPECT_FALSE(circle->Contains({1.5f, 1.5f}));

    auto arrow = Add<PolygonCollider>({0, 10, 0});
    arrow->points = {{-2, 0}, {0, 4}, {2, 0}, {0, 2}};
    EXPECT_TRUE(arrow->Contains({0, 13}));
    EXPECT_FALSE(arrow->Contains({0, 11})); // in the notch
    arrow->points.clear();
    EXPECT_FALSE(arrow->Contains({0, 10}));
}

TEST_F(PhysicsTest, QueriesFindTheNearestFirstThenWhatIsDrawnOnTop) {
    auto slot = Add({0, 0, 0}), tile = Add({0, 0, 0}), far = Add({0, 0, 5});
    tile->GetObject()->Add<SpriteRenderer>()->order = 1;
    slot->GetObject()->Add<SpriteRenderer>()->order = 2;
    far->GetObject()->Add<SpriteRenderer>()->order = 3;
    far->GetObject()->layer = "Gift";
    EXPECT_EQ(Physics::At({}), slot);
    slot->GetObject()->Get<SpriteRenderer>()->order = 0;
    EXPECT_EQ(Physics::At({}), tile);
    EXPECT_EQ(Physics::At({}, {"Gift"}), far);
    EXPECT_EQ(Physics::Within({2, 0}, 1).size(), 0u);
    EXPECT_EQ(Physics::Within({2, 0}, 1.5f).size(), 3u);

    tile->GetObject()->SetParent(slot->GetObject());
    EXPECT_EQ(Physics::At({}), tile) << "which is a part of the slot by now";

    tile->SetEnabled(false);
    slot->GetObject()->SetActive(false);
    EXPECT_EQ(Physics::At({}), far);

    auto camera = Object::New("Camera")->Add<Camera>();
    camera->GetObject()->localPosition = {0, 0, -10};
    EXPECT_EQ(Physics::UnderScreen({512, 384}, *camera), far);
    EXPECT_FALSE(Physics::UnderScreen({512, 384}, *camera, {}, 12));
}

// Tests objects that fall, bounce and touch.
class WorldTest : public PhysicsTest {
protected:
    ::Ref<Body> Ball(Vector3 position, float radius = 0.5f) {
        auto ball = Add<CircleCollider>(position);
        ball->radius = radius;
        return ball->GetObject()->Add<Body>();
    }
    ::Ref<BoxCollider> Floor() {
        auto floor = Add({0, -1, 0});
        floor->size = {100, 2};
        return floor;
    }
    static float Height(const ::Ref<Body>& body) { return body->GetObject()->Position().y; }
};

TEST_F(WorldTest, BodiesFallLandAndBounce) {
    Floor();
    auto stone = Ball({0, 5, 0}), ball = Ball({3, 5, 0}), balloon = Ball({6, 5, 0});
    ball->GetObject()->Get<Collider>()->bounce = 0.8f;
    balloon->gravityScale = 0;
    Seconds(0.5);
    EXPECT_NEAR(Height(stone), 5 - 9.81f * 0.25f / 2, 0.15f);
    EXPECT_NEAR(stone->velocity.y, -9.81f / 2, 0.1f);
    float highest = 0; // after the first bounce
    for (int frame = 0; frame < 120; ++frame, Frames(1))
        if (ball->velocity.y > 0) highest = std::max(highest, Height(ball));
    EXPECT_NEAR(highest, 0.5f + 4.5f * 0.64f, 0.2f);
    EXPECT_NEAR(Height(stone), 0.5f, 0.02f);
    EXPECT_EQ(stone->velocity, Vector2{});
    EXPECT_EQ(Height(balloon), 5);
}

TEST_F(WorldTest, APileEndsTheSameEachTime) {
    auto pile = [&] {
        Floor();
        std::vector<::Ref<Body>> bodies;
        for (int i = 0; i < 40; ++i) {
            bodies.push_back(Ball({Random::Range(-1.f, 1.f), float(i), 0}));
            bodies.back()->Turn(Random::Range(-1.f, 1.f));
        }
        Seconds(3);
        std::vector<float> places;
        for (const auto& body : bodies) {
            places.push_back(body->GetObject()->Position().x);
            places.push_back(body->GetObject()->Rotation());
        }
        return places;
    };
    const auto first = pile();
    MainLoop::Close();
    Clock::UseSteps();
    Random::Seed(1);
    EXPECT_EQ(pile(), first);
}

TEST_F(WorldTest, ScriptsMoveBodiesAsTheyMoveAllObjects) {
    auto ball = Ball({0, 5, 0});
    ball->velocity = {2, 0};
    Seconds(0.5);
    ball->GetObject()->SetPosition({0, 8, 0}); // keeps falling at the same speed
    Seconds(0.1);
    EXPECT_NEAR(ball->GetObject()->Position().x, 0.2f, 0.05f);
    EXPECT_NEAR(Height(ball), 8 - 0.49f - 0.05f, 0.15f);

    auto cart = Object::New("Cart");
    auto rider = Ball({1, 1, 0});
    rider->kind = BodyKind::Kinematic;
    rider->velocity = {0, 1};
    rider->GetObject()->SetParent(cart);
    for (int frame = 0; frame < 60; ++frame, Frames(1)) cart->localPosition.x += 0.1f;
    EXPECT_NEAR(rider->GetObject()->Position().x, 7, 0.11f);
    EXPECT_NEAR(Height(rider), 2, 0.05f);
}

TEST_F(WorldTest, AScriptTurnsASpinningBodyTheShortestWay) {
    struct Hand : Script {
        void FixedFrame() override { GetObject()->SetRotation(GetObject()->Rotation() + 1); }
    };
    auto top = Ball({0, 0, 0});
    top->gravityScale = 0;
    top->spin = 360;
    Seconds(2.5);
    top->GetObject()->Add<Hand>();
    float before = top->GetObject()->Rotation();
    for (int frame = 0; frame < 120; ++frame) {
        Frames(1);
        const float now = top->GetObject()->Rotation();
        EXPECT_LT(std::abs(std::remainder(now - before, 360.f)), 10);
        before = now;
    }
}

TEST_F(WorldTest, ImpulsesForcesAndHingesMoveAndTurn) {
    auto card = Ball({0, 0, 0}), stiff = Ball({5, 0, 0}), pendulum = Ball({10, 0, 0});
    card->Push({0, 18});
    EXPECT_EQ(card->velocity, Vector2(0, 18));
    stiff->inertia = 0;
    stiff->Push({0, 18}, {6, 0});
    card->Turn(0.125f); // has the inertia of a disc one unit wide, so this adds one radian per second
    pendulum->GetObject()->Add<Hinge>()->anchor = {2, 0};
    Seconds(0.02);
    Frames(1);
    EXPECT_NEAR(card->spin, Degrees, 0.2f);
    EXPECT_EQ(stiff->spin, 0);
    float lowest = 0;
    for (int frame = 0; frame < 120; ++frame, Frames(1)) {
        lowest = std::min(lowest, Height(pendulum));
        EXPECT_NEAR((pendulum->GetObject()->Position().Flat() - Vector2{12, 0}).Length(), 2, 0.05f);
    }
    EXPECT_NEAR(lowest, -2, 0.05f);
}

struct Guard : Script, ContactHandler {
    std::vector<std::string> heard;
    void TriggerEntered(const Contact& with) override { heard.push_back(with.tag + " in"); }
    void TriggerLeft(const Contact& with) override { heard.push_back(with.tag + " out"); }
    void CollisionEntered(const Contact& with) override { heard.push_back(with.tag + " hit"); }
    void CollisionLeft(const Contact& with) override { heard.push_back(with.tag + " gone"); }
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }
};

TEST_F(WorldTest, AreasNoticeThingsHoweverTheyComeAndGo) {
    auto area = Add({0, 0, 0});
    area->isTrigger = true;
    area->GetObject()->tag = "area";
    auto guard = area->GetObject()->Add<Guard>();
    auto guest = Add({5, 0, 0}); // neither object has a body
    guest->GetObject()->tag = "guest";
    auto host = guest->GetObject()->Add<Guard>();
    auto after = [&](const std::function<void()>& change) {
        change();
        Frames(2);
        return guard->Heard();
    };
    using testing::ElementsAre;
    EXPECT_THAT(after([&] {}), ElementsAre());
    EXPECT_THAT(after([&] { guest->GetObject()->SetPosition({0.5f, 0, 0}); }), ElementsAre("guest in"));
    EXPECT_THAT(host->Heard(), ElementsAre("area in"));
    EXPECT_THAT(after([&] { guest->SetEnabled(false); }), ElementsAre("guest out"));
    EXPECT_THAT(after([&] { guest->SetEnabled(true); }), ElementsAre("guest in"));
    EXPECT_THAT(after([&] { Physics::SetCollide("Default", "Default", false); }), ElementsAre("guest out"));
    EXPECT_THAT(after([&] { Physics::SetCollide("Default", "Default", true); }), ElementsAre("guest in"));
    EXPECT_THAT(after([&] { area->GetObject()->SetPosition({9, 0, 0}); }), ElementsAre("guest out"));
    EXPECT_THAT(after([&] { area->GetObject()->SetPosition({1, 0, 0}); }), ElementsAre("guest in"));

    // A concave polygon only touches what's inside its arms, not what's between them.
    auto hook = Add<PolygonCollider>({1, 3, 0});
    hook->points = {{-2, -1}, {-2, 1}, {-1.8f, 1}, {-1.8f, -0.8f}, {1.8f, -0.8f}, {1.8f, 1}, {2, 1}, {2, -1}};
    hook->GetObject()->tag = "hook";
    EXPECT_THAT(after([&] { area->GetObject()->SetPosition({1, 3, 0}); }), ElementsAre("guest out"));
    EXPECT_THAT(after([&] { area->GetObject()->SetPosition({3, 3, 0}); }), ElementsAre("hook in"));
    hook->GetObject()->Destroy();
    Frames(2);
    EXPECT_THAT(guard->Heard(), ElementsAre("hook out"));
}

TEST_F(WorldTest, BodiesHearOfContactsWithTheCollidersBelowThem) {
    Floor()->GetObject()->tag = "ground";
    auto figure = Object::New("Figure");
    figure->localPosition = {0, 3, 0};
    auto guard = figure->Add<Guard>();
    Add({0, -1, 0}, figure)->GetObject()->localPosition = {0, -1, 0};
    auto body = figure->Add<Body>();
    Seconds(1.5);
    EXPECT_NEAR(Height(body), 1.5f, 0.03f); // standing on its foot
    EXPECT_THAT(guard->Heard(), testing::ElementsAre("ground hit"));
    body->SetEnabled(false);
    Frames(2);
    EXPECT_THAT(guard->Heard(), testing::ElementsAre("ground gone"));
}

} // namespace
