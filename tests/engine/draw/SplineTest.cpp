#include "engine/draw/Spline.h"

#include <gtest/gtest.h>

namespace {

// Goes up and over to the right, then straight on.
Spline Bow() {
    Spline spline;
    spline.Add({.position = {0, 0}, .right = {0, 4}});
    spline.Add({.position = {6, 3}, .right = {1, 0}});
    spline.Add({.position = {9, 3}, .left = {-1, 0}});
    return spline;
}

void ExpectAt(Vector2 is, Vector2 wanted) { EXPECT_LT((is - wanted).Length(), 1e-4f) << is.x << ' ' << is.y; }

TEST(SplineTest, EachPieceTakesAnEqualShareOfTheProgress) {
    const Spline bow = Bow();
    ExpectAt(bow.At(-1), {0, 0});
    ExpectAt(bow.At(0.25f), {2.625f, 3}); // halfway; control points: (0, 0), (0, 4), (5, 3), (6, 3)
    ExpectAt(bow.At(0.5f), {6, 3});
    ExpectAt(bow.At(0.75f), {7.5f, 3});
    ExpectAt(bow.At(2), {9, 3});
}

TEST(SplineTest, PointsKeepADistanceAndJoinedTangentsOneDirection) {
    Spline bow = Bow();
    EXPECT_THROW(bow.Insert(1, {.position = {6, 3.005f}}), std::invalid_argument);
    EXPECT_THROW(bow.Insert(2, {.position = {6, 3.005f}}), std::invalid_argument);
    bow.Insert(1, {.position = {3, 3}, .left = {-2, 0}, .right = {0, 3}});
    ExpectAt(bow[1].left, {0, -2});
    bow.Set(1, {.position = {3, 3}, .left = {-2, 0}, .right = {0, 3}, .isBroken = true});
    ExpectAt(bow[1].left, {-2, 0});
    bow.Remove(1);
    EXPECT_EQ(bow.Count(), 3u);
    ExpectAt(bow.At(0.5f), {6, 3});
}

} // namespace
