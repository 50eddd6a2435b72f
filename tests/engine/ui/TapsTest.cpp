#include "engine/base/Task.h"
#include "engine/input/Input.h"
#include "engine/ui/SecondTap.h"
#include "tests/engine/ui/PageTest.h"

namespace {

// Two pages with a button in the same position, and another button next to it that's always there.
class TapsTest : public PageTest {
protected:
    TapsTest() {
        Sheet(".button { position: absolute; left: 100px; top: 100px; width: 100px; height: 60px; }"
              ".button:active { scale: 0.8; }"
              ".beside { left: 250px; }"
              ".lower { translate: 0 30px; }"
              ".gone { translate: 0 150px; }");
        first = Add<Button>("button");
        second = Add<Button>("button");
        beside = Add<Button>("button beside");
        second->SetDisplayed(false);
        for (auto& [button, name] : {std::pair(first, "1"), {second, "2"}, {beside, "b"}})
            button->Clicked.Add(*button, [this, text = name] { heard += text; });
        Frames(1);
    }
    // Touches as reported by the window.
    void Touch(PointerPhase phase, Vector2 place, int finger = 0) {
        Input::AddFingerEvent(finger, phase, {place.x, 300 - place.y});
        Frames(1);
    }
    void Tap(Vector2 place) { Touch(PointerPhase::Down, place), Touch(PointerPhase::Up, place); }
    static Task<> CoverSoon(Ref<Element> button) {
        co_await NextFrame();
        button->SetDisplayed(false);
    }
    void TurnPage() {
        first->SetDisplayed(false);
        second->SetDisplayed(true);
    }
    // Waits for this many seconds, then taps.
    std::string TapAfter(double seconds, Vector2 place = {150, 130}) {
        Seconds(seconds);
        heard.clear();
        Tap(place);
        Frames(1);
        return heard;
    }

    Ref<Button> first, second, beside;
    std::string heard;
};

TEST_F(TapsTest, ASecondTapDoesNotReachWhatTheFirstHasOpened) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    EXPECT_EQ(TapAfter(0), "1");
    EXPECT_EQ(TapAfter(0.1), "");
    EXPECT_EQ(TapAfter(0.1, {165, 145}), "") << "a finger that taps twice is never quite in its place";
    EXPECT_EQ(TapAfter(0, {300, 130}), "b");
}

TEST_F(TapsTest, ASecondTapDoesNotReachWhatALongPressHasOpened) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    Touch(PointerPhase::Down, {150, 130}), Seconds(1.5), Touch(PointerPhase::Up, {150, 130});
    EXPECT_EQ(heard, "1");
    EXPECT_EQ(TapAfter(0.1), "");
}

TEST_F(TapsTest, ASecondTapDoesNotReachWhatTwoFingersHaveOpened) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    const auto tapWithBoth = [this] {
        for (const auto phase : {PointerPhase::Down, PointerPhase::Up})
            Touch(phase, {115, 130}), Touch(phase, {185, 130}, 1);
    };
    tapWithBoth(), Seconds(0.1), tapWithBoth(), Frames(2);
    EXPECT_EQ(heard, "1");
}

TEST_F(TapsTest, WhatHasBeenThereForAMomentRespondsToFurtherTaps) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    EXPECT_EQ(TapAfter(0), "1");
    EXPECT_EQ(TapAfter(0.2), "");
    EXPECT_EQ(TapAfter(0.2), "2");
}

TEST_F(TapsTest, AButtonThatStaysMayLeadElsewhere) {
    first->Clicked.Add(*first, [] { SecondTap::TargetChanged(); });
    EXPECT_EQ(TapAfter(0), "1");
    EXPECT_EQ(TapAfter(0.2), "");
    EXPECT_EQ(TapAfter(0.4), "1");
}

TEST_F(TapsTest, NeitherASlidingFingerNorAThumbHidesTheFirstTap) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    const Vector2 thumb{150, 170};
    Touch(PointerPhase::Down, thumb, 1), Seconds(1);
    Touch(PointerPhase::Down, {110, 130});
    Touch(PointerPhase::Move, {150, 130});
    Touch(PointerPhase::Up, {150, 130});
    EXPECT_EQ(heard, "1");
    Touch(PointerPhase::Up, thumb, 1);
    EXPECT_EQ(TapAfter(0.1), "");
}

TEST_F(TapsTest, AFingerThatHasSlidToAButtonMayTapIt) {
    Touch(PointerPhase::Down, {300, 130}), Touch(PointerPhase::Move, {150, 130});
    Touch(PointerPhase::Up, {150, 130});
    EXPECT_EQ(TapAfter(0), "1");
}

TEST_F(TapsTest, WhenTwoFingersLiftTogetherTheSecondFindsWhatTheFirstHasChanged) {
    const auto liftBoth = [this] {
        heard.clear();
        Touch(PointerPhase::Down, {150, 130}), Touch(PointerPhase::Down, {300, 130}, 1);
        for (int finger : {0, 1})
            Input::AddFingerEvent(finger, PointerPhase::Up, {finger ? 300.f : 150.f, 170});
        Seconds(1);
        return heard;
    };
    EXPECT_EQ(liftBoth(), "1b") << "as two digits that are typed with both thumbs";
    first->Clicked.Add(*first, [this] { CoverSoon(beside).Forget(); });
    EXPECT_EQ(liftBoth(), "1");
}

TEST_F(TapsTest, TheSameButtonRespondsAtOnce) {
    const Vector2 edge{102, 130}; // the button shrinks away from here while it's pressed
    Touch(PointerPhase::Down, edge), Frames(5), Touch(PointerPhase::Up, edge);
    EXPECT_EQ(heard, "1");
    EXPECT_EQ(TapAfter(0.02, {112, 130}), "1");
    first->AddClass("lower"), Frames(1);
    EXPECT_EQ(TapAfter(0, {112, 150}), "1") << "although it has moved";
}

TEST_F(TapsTest, AThumbKeepsNoPlaceForAPageThatSlidesAway) {
    const auto sheet = Add("button beside");
    Frames(1);
    Touch(PointerPhase::Down, {260, 110}, 1), Seconds(1);
    sheet->AddClass("gone"), Frames(2);
    EXPECT_EQ(TapAfter(1, {300, 130}), "b");
}

TEST_F(TapsTest, TheWorldBelowAPageThatHasGoneIsNotTappedEither) {
    first->Clicked.Add(*first, [this] { first->RemoveFromParent(); });
    EXPECT_EQ(TapAfter(0), "1");
    for (const bool isTap : {false, true}) {
        Tap({150, 130});
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].IsTap(), isTap);
        Seconds(0.45);
    }
}

TEST_F(TapsTest, WhatHasJustComeCanBeDragged) {
    const auto tile = Add("button");
    tile->SetDisplayed(false);
    tile->On<PointerDown>(*tile, [&](PointerDown& event) {
        tile->StealPointer(event.pointer);
        heard += "taken";
    });
    tile->On<PointerUp>(*tile, [&](PointerUp&) { heard += " dropped"; });
    first->Clicked.Add(*first, [&] { tile->SetDisplayed(true); });
    EXPECT_EQ(TapAfter(0), "1");
    heard.clear();
    Touch(PointerPhase::Down, {150, 130});
    Touch(PointerPhase::Move, {190, 130});
    Touch(PointerPhase::Up, {190, 130});
    EXPECT_EQ(heard, "taken dropped");
}

} // namespace
