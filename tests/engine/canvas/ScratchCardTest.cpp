#include "engine/canvas/ScratchCard.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "tests/engine/draw/ShapesTest.h"

namespace {

class ScratchCardTest : public ShapesTest {};

TEST_F(ScratchCardTest, FingersRubASurfaceAway) {
    auto card = Object::New("Card")->Add<ScratchCard>();
    card->area = Object::New("Area")->Add<SpriteRenderer>();
    card->area->GetObject()->localPosition = {10, 5, 0};
    card->area->size = {10, 5}; // from (50, 25) to (150, 75) on the screen
    auto touchable = card->GetObject()->Add<BoxCollider>();
    touchable->offset = {10, 5};
    touchable->size = {10, 5};
    std::vector<float> told;
    card->CoveredChanged.Add([&](float covered) { told.push_back(covered); });
    auto rub = [&](Vector2 from, Vector2 to) {
        Input::AddFingerEvent(1, PointerPhase::Down, from);
        Frames(1);
        Input::AddFingerEvent(1, PointerPhase::Move, to);
        Frames(1);
        Input::AddFingerEvent(1, PointerPhase::Up, to);
        Frames(2);
    };

    rub({100, 70}, {100, 70}); // there's nothing to scratch off yet
    card->SetSurface(Sprite(Filled(Red)));
    EXPECT_EQ(card->CoveredShare(), 1);

    rub({30, 50}, {170, 50});
    EXPECT_NEAR(card->CoveredShare(), 0.8f, 0.03f);
    // Only the movement was reported: the finger went down beside the card, which changed nothing.
    EXPECT_EQ(told, std::vector{card->CoveredShare()});
    const Target texture = card->Texture()->AsTarget();
    const Vector2 size = card->Texture()->Size(), middle = size / 2, above{middle.x, size.y / 5};
    EXPECT_LT(PixelAt(middle, texture).a, 0.02f);
    Expect(above, Red, texture);

    card->takesTouches = false;
    rub({60, 70}, {140, 70});
    EXPECT_EQ(told.size(), 1u);
    card->UncoverAll();
    EXPECT_EQ(told.back(), 0);
    Expect(above, Color::Clear(), texture);
}

TEST_F(ScratchCardTest, CoversAtOnceHoweverLargeItsSurfaceIs) {
    auto card = Object::New("Card")->Add<ScratchCard>();
    card->SetSurface(Sprite(LargePicture(Red)));
    Expect({0.5f, 0.5f}, Red, card->Texture()->AsTarget());
}

} // namespace
