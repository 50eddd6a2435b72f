#include "engine/base/Pace.h"

#include <gtest/gtest.h>

TEST(PaceTest, NoMoreTurnsComeThanAskedForAndALateOneIsNotMadeUpFor) {
    using namespace std::chrono;
    Pace pace;
    const auto begin = steady_clock::now();
    auto turn = [&](int count) {
        for (int i = 0; i < count; ++i) pace.Hold(200);
        return steady_clock::now() - begin;
    };
    EXPECT_GT(turn(21), milliseconds(95));
    std::this_thread::sleep_for(milliseconds(60));
    EXPECT_GT(turn(21), milliseconds(250));
}
