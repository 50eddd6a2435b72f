#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <set>

TEST(RandomTest, NoiseMakesSmoothHillsThatAreAlwaysTheSame) {
    float lowest = 1, highest = 0;
    for (int i = -5000; i < 5000; ++i) {
        const Vector2 place{float(i) / 100, 0};
        const float height = Random::Noise(place);
        lowest = std::min(lowest, height);
        highest = std::max(highest, height);
        EXPECT_LT(std::abs(Random::Noise(place + Vector2{0.01f, 0}) - height), 0.02f);
        Random::Value();
        EXPECT_EQ(Random::Noise(place), height);
    }
    EXPECT_LT(lowest, 0.1f);
    EXPECT_GE(lowest, 0);
    EXPECT_GT(highest, 0.9f);
    EXPECT_LE(highest, 1);
}

TEST(RandomTest, NothingComesTwiceInARow) {
    Random::Seed(1);
    std::set<int> drawn;
    for (int i = 0, last = -1; i < 100; ++i) {
        const int next = Random::IndexExcept(4, last);
        EXPECT_NE(next, last);
        drawn.insert(last = next);
    }
    EXPECT_EQ(drawn, (std::set{0, 1, 2, 3}));
    EXPECT_EQ(Random::IndexExcept(1, 0), 0);
}
