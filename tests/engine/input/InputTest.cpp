#include "engine/input/Input.h"
#include "tests/engine/ui/PageTest.h"

using testing::ElementsAre;

class InputTest : public PageTest {
protected:
    void Point(int finger, PointerPhase phase, Vector2 position) {
        Input::AddFingerEvent(finger, phase, position);
    }

    // The touches in the next frame, such as "0 Began, 1 Stationary".
    std::string Next() {
        Frames(1);
        static const char* phases[] = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
        std::string text;
        for (const auto& touch : Input::Touches())
            text +=
                (text.empty() ? "" : ", ") + std::to_string(touch.finger) + " " + phases[int(touch.phase)];
        return text;
    }
};

TEST_F(InputTest, EachFingerIsListedFromItsFirstFrameToItsLast) {
    Point(0, PointerPhase::Down, {10, 20});
    EXPECT_EQ(Next(), "0 Began");
    EXPECT_TRUE(Input::IsFirstTouchNew() && Input::IsMousePressed() && Input::IsMouseHeld());
    Point(3, PointerPhase::Down, {50, 50});
    Point(3, PointerPhase::Up, {50, 50}); // a quick tap within one frame
    EXPECT_EQ(Next(), "0 Stationary, 3 Began");
    Point(0, PointerPhase::Move, {11, 21});
    EXPECT_EQ(Next(), "0 Moved, 3 Ended");
    Next(); // fingers are lifted one at a time, with a frame in between
    Point(0, PointerPhase::Up, {12, 22});
    Point(0, PointerPhase::Down, {90, 90}); // and touches again immediately
    EXPECT_EQ(Next(), "0 Ended");
    EXPECT_EQ(Input::Touches()[0].position, (Vector2{12, 22}));
    EXPECT_EQ(Next(), "0 Began");
    Point(0, PointerPhase::Cancel, {90, 90});
    EXPECT_EQ(Next(), "0 Cancelled");
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, NoFingerThatHasGoneIsDownWhenSomebodyComesBack) {
    Point(0, PointerPhase::Down, {10, 20});
    Frames(2);
    MainLoop::BackgroundEntered(true);
    Frames(5);
    Point(0, PointerPhase::Up, {10, 20}); // hidden windows may or may not get this
    Frames(5);
    MainLoop::BackgroundEntered(false);
    EXPECT_EQ(Next(), "0 Cancelled");
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, FurtherFingersAreIgnoredWithoutMultiTouch) {
    Input::SetMultiTouch(false);
    Point(0, PointerPhase::Down, {10, 20});
    Point(1, PointerPhase::Down, {50, 50});
    EXPECT_EQ(Next(), "0 Began");
    Point(1, PointerPhase::Up, {50, 50});
    Point(0, PointerPhase::Up, {10, 20});
    EXPECT_EQ(Next(), "0 Ended");
    Point(0, PointerPhase::Down, {10, 20});
    Seconds(1.1); // a thumb holding the device
    Point(1, PointerPhase::Down, {50, 50});
    EXPECT_EQ(Next(), "0 Stationary, 1 Began");
    for (int finger : {0, 1}) Point(finger, PointerPhase::Up, {10, 20});
    Next();
    Input::SetMultiTouch(true);
    Point(0, PointerPhase::Down, {10, 20});
    Point(1, PointerPhase::Down, {50, 50});
    EXPECT_EQ(Next(), "0 Began, 1 Began");
}

TEST_F(InputTest, AFingerThatThrowsLiftsAtOnceBesideAThumb) {
    for (int finger : {0, 1}) Point(finger, PointerPhase::Down, {10, 20});
    Next();
    Point(0, PointerPhase::Move, {500, 20});
    Next();
    Point(1, PointerPhase::Up, {10, 20});
    Point(0, PointerPhase::Up, {500, 20});
    EXPECT_EQ(Next(), "0 Ended, 1 Ended");
}

TEST_F(InputTest, ASlowScreenKeepsUpWithAChildWhoDrumsWithBothHands) {
    Clock::SetSteppedRate(15);
    for (int slap = 0; slap < 30; ++slap) {
        for (int finger = 0; finger < 10; ++finger) Point(finger, PointerPhase::Down, {10, 20});
        Seconds(0.1);
        for (int finger = 0; finger < 10; ++finger) Point(finger, PointerPhase::Up, {10, 20});
        Seconds(0.2);
    }
    Seconds(0.4);
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, ATapAfterLongDrummingIsHeardSoon) {
    Clock::SetSteppedRate(10);
    for (int tap = 0; tap < 100; ++tap) {
        for (PointerPhase phase : {PointerPhase::Down, PointerPhase::Up}) Point(0, phase, {10, 20});
        Next();
    }
    Point(0, PointerPhase::Down, {90, 20});
    Seconds(1);
    ASSERT_EQ(Next(), "0 Stationary");
    EXPECT_EQ(Input::Touches()[0].downPosition, (Vector2{90, 20}));
}

TEST_F(InputTest, ASlowScreenLosesNoStrokeOfAQuickPencil) {
    Clock::SetSteppedRate(8);
    int strokes = 0;
    for (int frame = 0; frame < 80; ++frame) {
        if (frame < 20) {
            Point(0, PointerPhase::Down, {10, 20});
            for (PointerPhase phase : {PointerPhase::Move, PointerPhase::Up}) Point(0, phase, {300, 20});
        }
        if (Next() == "0 Began") ++strokes;
    }
    EXPECT_EQ(strokes, 20);
}

// The layer below the pages only gets touches where there is no page.
static std::vector<PointerPhase> below;
static const PointerHook
    belowThePages({.order = PointerLayer::World,
                   .handle = [](int, PointerPhase phase, Vector2) { below.push_back(phase); },
                   .takesPointersAt = [](Vector2) { return true; },
                   .hasPageAt = [](Vector2) { return false; },
                   .scrollPageAt = [](Vector2, Vector2) { return false; }});

TEST_F(InputTest, FingersReachThePageAndWhatLiesBelowIt) {
    Sheet(".box { position: absolute; left: 100px; top: 0; width: 100px; height: 300px }");
    auto box = Add("box");
    int clicks = 0;
    box->On<Click>({}, [&](Click&) { ++clicks; });
    Frames(1);
    EXPECT_TRUE(Input::IsOverUi({150, 10}));
    EXPECT_FALSE(Input::IsOverUi({50, 10}));

    below.clear();
    Point(0, PointerPhase::Down, {150, 10});
    Point(0, PointerPhase::Up, {150, 10});
    Frames(2);
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(below, ElementsAre());

    Point(0, PointerPhase::Move, {50, 10}); // the mouse leaves the box
    Point(0, PointerPhase::Down, {50, 10});
    Point(0, PointerPhase::Move, {150, 10}); // drags something in the world across the box
    Frames(1);
    Point(0, PointerPhase::Up, {150, 10});
    Point(0, PointerPhase::Move, {151, 10});
    Frames(1);
    EXPECT_EQ(clicks, 1);
    using enum PointerPhase;
    EXPECT_THAT(below, ElementsAre(Move, Down, Move, Up, Gone));
}

TEST_F(InputTest, KeysAndTextsComeInTheirOrder) {
    std::string heard;
    HandlerId keys = Input::KeyPressed.Add([&](const Key& key) { heard += "[" + key.name + "]"; });
    HandlerId texts = Input::Typed.Add([&](const std::string& text) { heard += text; });
    Input::Type("Mia");
    Input::Press({.name = "Backspace"});
    Input::Type("la");
    EXPECT_FALSE(Input::IsKeyPressed("Backspace"));
    Frames(1);
    EXPECT_EQ(heard, "Mia[Backspace]la");
    EXPECT_TRUE(Input::IsKeyPressed("Backspace"));
    Frames(1);
    EXPECT_FALSE(Input::IsKeyPressed("Backspace"));
    Input::KeyPressed.Remove(keys);
    Input::Typed.Remove(texts);
}
