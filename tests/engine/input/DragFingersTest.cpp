#include "engine/input/DragFingers.h"

#include "tests/engine/EngineTest.h"

#include <array>

namespace {

class DragFingersTest : public EngineTest {
protected:
    static constexpr float Slip = 10; // in pixels

    DragFingersTest() {
        fingers.Add(0, {});
        fingers.Add(1, {});
    }
    // The speeds are in pixels per second, one for each finger.
    int LeaderAfter(double seconds, std::array<float, 2> speeds) {
        for (double end = Clock::UnscaledTime() + seconds; Clock::UnscaledTime() < end - 1e-6; Frames(1))
            for (int finger : {0, 1}) {
                at[size_t(finger)] += speeds[size_t(finger)] * float(Clock::SteppedFrameLength());
                fingers.Follow(finger, {at[size_t(finger)], 0});
            }
        return fingers.Leader();
    }

    DragFingers fingers{[](Vector2 movement) { return movement.Length() / Slip; }};
    std::array<float, 2> at{};
};

TEST_F(DragFingersTest, TheOneThatMovesLeadsUntilItRestsAndAnotherOneMoves) {
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        EXPECT_EQ(LeaderAfter(0.5, {0, 200}), 1) << "beside a thumb";
        EXPECT_EQ(LeaderAfter(0.5, {10, 200}), 1) << "which slips a little";
        for (float speed : {30.f, 200.f, 2000.f})
            EXPECT_EQ(LeaderAfter(1, {speed, speed}), 1) << "side by side, " << speed;
        EXPECT_EQ(LeaderAfter(0.5, {200, 0}), 0);
    }
}

TEST_F(DragFingersTest, WhatASlipHidesIsNotMadeUpFor) {
    fingers.Follow(0, {0, -9});
    EXPECT_EQ(fingers.Leader(), DragFingers::Nobody);
    fingers.Follow(0, {0, -30});
    EXPECT_EQ(fingers.LeaderMovement(), Vector2(0, -20));
    fingers.Remove(0);
    EXPECT_EQ(fingers.Leader(), DragFingers::Nobody);
}

} // namespace
