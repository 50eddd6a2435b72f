#include "app/qvui/CarouselSwipe.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

class CarouselSwipeTest : public PageTest {};

// On a page that is wider than it is high, a swipe takes 60 points.
TEST_F(CarouselSwipeTest, AFingerHasToMoveFarEnough) {
    Sheet(".slides { position: absolute; inset: 0 }");
    auto slides = Add("slides");
    auto swipe = Make<CarouselSwipe>(slides, [] { return CarouselSwipe::Position{1, 3}; });
    std::string heard;
    swipe->Swiped.Add(*swipe, [&](bool isForward) { heard += isForward ? "forward " : "back "; });
    Frames(1);
    for (float end : {140.f, 139.f, 260.f, 261.f}) {
        Touch(PointerPhase::Down, {200, 150});
        Touch(PointerPhase::Down, {300, 150}, 1); // a second finger has no effect
        Touch(PointerPhase::Move, {end, 150});
        EXPECT_EQ(slides->Style().translate, Translation(Length::Percent((end - 200) / 4 - 100), 0));
        Touch(PointerPhase::Up, {end, 150});
        Touch(PointerPhase::Up, {300, 150}, 1);
    }
    EXPECT_EQ(heard, "forward back ");
}
