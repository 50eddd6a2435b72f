#include "engine/input/ScrollMotion.h"

#include <gtest/gtest.h>

// Returns how far a list moves when an accelerating finger drags it by 150 points in a sixth of a second.
static float Swipe(int picturesASecond) {
    ScrollMotion list;
    list.range = 10000;
    list.BeginDrag();
    const float frame = 1 / float(picturesASecond);
    const int frames = picturesASecond / 6;
    for (int i = 1; i <= frames; ++i) {
        list.FollowTo(150 * std::pow(float(i) / float(frames), 2.f));
        list.Advance(frame);
    }
    list.LetGo();
    while (!list.IsResting()) list.Advance(frame);
    return list.offset;
}

TEST(ScrollMotionTest, ASwipeMovesAsFarHoweverManyPicturesASecondTheScreenShows) {
    const float usual = Swipe(60);
    EXPECT_GT(usual, 500);
    for (int picturesASecond : {30, 144}) EXPECT_NEAR(Swipe(picturesASecond), usual, usual / 20);
}
