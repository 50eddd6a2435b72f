#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PointerHandler.h"
#include "engine/scene/Script.h"
#include "tests/engine/EngineTest.h"

namespace {

class PhysicsTest : public EngineTest {
protected:
    template <class T = BoxCollider> ::Ref<T> Add(Vector3 position, ::Ref<Object> parent = {}) {
        auto object = Object::New("Thing", parent);
        object->localPosition = position;
        return object->Add<T>();
    }
};

TEST_F(PhysicsTest, ShapesFollowTheirObjects) {
    auto box = Add({10, 0, 0});
    box->size = {4, 2};
    box->offset = {1, 0};
    box->GetObject()->SetRotation(90); // its middle is at 10, 1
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
    EXPECT_FALSE(arrow->Contains({0, 11})); // in its hollow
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
    EXPECT_EQ(Physics::AllAt({}, 2).size(), 2u);
    EXPECT_EQ(Physics::Within({2, 0}, 1).size(), 0u);
    EXPECT_EQ(Physics::Within({2, 0}, 1.5f).size(), 3u);

    tile->SetEnabled(false);
    slot->GetObject()->SetActive(false);
    EXPECT_EQ(Physics::At({}), far);

    auto camera = Object::New("Camera")->Add<Camera>();
    camera->GetObject()->localPosition = {0, 0, -10};
    EXPECT_EQ(Physics::UnderScreen({512, 384}, *camera), far);
    EXPECT_FALSE(Physics::UnderScreen({512, 384}, *camera, {}, 12));
}

struct Bell : Script, PointerHandler {
    std::string heard;
    void PointerDown(const WorldPointer&) override { heard += "down "; }
    void PointerDragged(const WorldPointer&) override { heard += "drag "; }
    void PointerUp(const WorldPointer&) override { heard += "up "; }
    void PointerClicked(const WorldPointer&) override { heard += "click "; }
    void PointerEntered(const WorldPointer&) override { heard += "enter "; }
    void PointerLeft(const WorldPointer&) override { heard += "leave "; }
};

TEST_F(PhysicsTest, FingersReachTheTopmostThingAndWhatIsAroundIt) {
    Object::New("Camera")->Add<Camera>();
    auto tower = Object::New("Tower")->Add<Bell>();
    auto rope = Add({0, 0, 0}, tower->GetObject());
    auto curtain = Add({0, 0, 1});
    curtain->GetObject()->Add<SpriteRenderer>()->order = 1; // over the rope, though behind it
    auto touch = [&](std::initializer_list<std::pair<PointerPhase, Vector2>> steps) {
        for (auto [phase, position] : steps) {
            Input::Point(0, phase, position);
            Frames(1);
        }
        return std::exchange(tower->heard, "");
    };
    const Vector2 middle{512, 384}, beside{900, 384};
    using enum PointerPhase;
    EXPECT_EQ(touch({{Down, middle}, {Up, middle}, {Gone, middle}}), "");
    curtain->GetObject()->Destroy();
    EXPECT_EQ(touch({{Down, middle}, {Up, middle}, {Gone, middle}}), "enter down up click leave ");
    EXPECT_EQ(touch({{Down, middle}, {Move, beside}, {Up, beside}, {Gone, beside}}),
              "enter down leave drag up ");
    tower->SetEnabled(false);
    EXPECT_EQ(touch({{Down, middle}, {Up, middle}, {Gone, middle}}), "");
}

} // namespace
