#include "engine/input/FingerTrail.h"
#include "tests/engine/EngineTest.h"

class FingerTrailTest : public EngineTest {
protected:
    float SpeedAfter(std::initializer_list<float> places) { // one per frame
        FingerTrail trail;
        for (float x : places) {
            trail.AppendSample({x, 0});
            Frames(1);
        }
        return trail.ComputeVelocity({*std::rbegin(places), 0}).x;
    }
};

TEST_F(FingerTrailTest, AThrowIsAsFastAsTheFingerLastMoved) {
    EXPECT_NEAR(SpeedAfter({0, 10, 20, 30}), 600, 1);
    EXPECT_NEAR(SpeedAfter({10, 20, 30, 40, 30, 20, 10}), -600, 1) << "back to where it has just been";
    EXPECT_EQ(SpeedAfter({0, 10, 20, 20, 20, 20, 20, 20}), 0) << "rested before it was lifted";
}
