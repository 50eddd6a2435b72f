#include "engine/input/PointerHandler.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Script.h"
#include "tests/engine/EngineTest.h"

namespace {

class PointerHandlerTest : public EngineTest {
protected:
    PointerHandlerTest() { Object::New("Camera")->Add<Camera>(); }
    // A box that can be touched.
    static Ref<Object> Add(Vector3 position, Ref<Object> parent = {}) {
        const Ref<Object> box = Object::New("Box", parent);
        box->localPosition = position;
        box->Add<BoxCollider>();
        return box;
    }
};

struct Bell : Script, PointerHandler {
    std::string heard;
    void PointerDown(const WorldPointer&) override { heard += "down "; }
    void PointerUp(const WorldPointer&) override { heard += "up "; }
    void PointerClicked(const WorldPointer&) override { heard += "click "; }
    void PointerEntered(const WorldPointer&) override { heard += "enter "; }
    void PointerLeft(const WorldPointer&) override { heard += "leave "; }
};

TEST_F(PointerHandlerTest, FingersReachTheTopmostThingAndWhatIsAroundIt) {
    auto tower = Object::New("Tower")->Add<Bell>();
    auto echo = tower->GetObject()->Add<Bell>();
    Add({0, 0, 0}, tower->GetObject()); // its rope
    auto curtain = Add({0, 0, 1});
    curtain->Add<SpriteRenderer>()->order = 1; // drawn over the rope, although it's behind it
    auto touch = [&](std::initializer_list<std::pair<PointerPhase, Vector2>> steps) {
        for (auto [phase, position] : steps) {
            Input::AddFingerEvent(0, phase, position);
            Frames(1);
        }
        EXPECT_EQ(echo->heard, tower->heard);
        return std::exchange(tower->heard, echo->heard = "");
    };
    const Vector2 middle{512, 384}, beside{900, 384};
    using enum PointerPhase;
    EXPECT_EQ(touch({{Down, middle}, {Up, middle}, {Gone, middle}}), "");
    curtain->Destroy();
    EXPECT_EQ(touch({{Down, middle}, {Up, middle}, {Gone, middle}}), "enter down up click leave ");
    EXPECT_EQ(touch({{Down, middle}, {Move, beside}, {Up, beside}, {Gone, beside}}), "enter down leave up ");
    tower->SetEnabled(false);
    echo->SetEnabled(false);
    EXPECT_EQ(touch({{Down, middle}, {Up, middle}, {Gone, middle}}), "");
}

struct Clay : Bell {
    void PointerDown(const WorldPointer&) override { GetObject()->localScale = {0.9f, 0.9f, 1}; }
};

TEST_F(PointerHandlerTest, WhatGivesWayUnderAFingerIsClickedAtItsEdgeToo) {
    auto clay = Add({0, 0, 0})->Add<Clay>();
    const Vector2 edge{549, 384};
    auto press = [&] {
        clay->GetObject()->localScale = {1, 1, 1};
        Input::AddFingerEvent(0, PointerPhase::Down, edge);
        Frames(2);
    };
    auto lift = [&] {
        Input::AddFingerEvent(0, PointerPhase::Up, edge);
        Frames(1);
        return std::exchange(clay->heard, "");
    };
    press();
    EXPECT_EQ(lift(), "enter leave up click ");
    press();
    clay->GetObject()->SetPosition({4, 0, 0});
    EXPECT_EQ(lift(), "enter leave up ") << "it has walked on";
    clay->GetObject()->SetPosition({});
    press();
    Add({0, 0, 0})->Add<SpriteRenderer>()->order = 1; // a page that has just appeared
    EXPECT_EQ(lift(), "enter leave up ");
}

struct Sledge : Bell, DragHandler {
    void DragBegan(const WorldPointer&) override { heard += "pull "; }
    void Dragged(const WorldPointer& pointer) override { GetObject()->SetPosition(pointer.world); }
    void DragEnded(const WorldPointer&) override { heard += "let go "; }
};

TEST_F(PointerHandlerTest, WhatIsDraggedByTheThingAroundItGetsNoClick) {
    auto sledge = Object::New("Sledge")->Add<Sledge>();
    auto passenger = Add({0, 0, 0}, sledge->GetObject())->Add<Bell>();
    const Vector2 middle{512, 384}, near{515, 384}, far{589, 384}; // one unit is 77 pixels
    auto drag = [&](Vector2 to, PointerPhase end) {
        using enum PointerPhase;
        for (auto [phase, position] : {std::pair(Down, middle), {Move, to}, {end, to}, {Gone, to}}) {
            Input::AddFingerEvent(0, phase, position);
            Frames(1);
        }
        return std::exchange(passenger->heard, "") + "| " + std::exchange(sledge->heard, "");
    };
    EXPECT_EQ(drag(near, PointerPhase::Up), "enter down up click leave | ");
    EXPECT_EQ(drag(far, PointerPhase::Up), "enter down leave up enter leave | pull let go ");
    EXPECT_NEAR(sledge->GetObject()->Position().x, 1, 0.01f);

    sledge->GetObject()->SetPosition({});
    passenger->SetEnabled(false); // so the press goes to the sledge itself
    EXPECT_EQ(drag(far, PointerPhase::Cancel), "| enter down leave pull let go up ");
}

} // namespace
