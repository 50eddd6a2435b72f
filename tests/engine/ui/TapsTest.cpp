#include "engine/input/Input.h"
#include "tests/engine/ui/PageTest.h"

namespace {

// Two pages with a button in the same place, and one beside it that always stays.
class TapsTest : public PageTest {
protected:
    TapsTest() {
        Sheet(".button { position: absolute; left: 100px; top: 100px; width: 100px; height: 60px; }"
              ".button:active { scale: 0.8; }"
              ".beside { left: 250px; }"
              ".arriving { translate: 0 150px; }"
              ".moving { transition: translate 300ms; }");
        first = Add<Button>("button moving");
        second = Add<Button>("button moving");
        beside = Add<Button>("button beside");
        second->SetDisplayed(false);
        for (auto& [button, name] : {std::pair(first, "1"), {second, "2"}, {beside, "b"}})
            button->Clicked.Add(*button, [this, text = name] { heard += text; });
        Frames(1);
    }
    // As the window tells of them: Input holds back whoever taps too early.
    void Touch(PointerPhase phase, Vector2 place, int finger = 0) {
        Input::Point(finger, phase, {place.x, 300 - place.y});
        Frames(1);
    }
    void Tap(Vector2 place) { Touch(PointerPhase::Down, place), Touch(PointerPhase::Up, place); }
    void TurnPage() {
        first->SetDisplayed(false);
        second->SetDisplayed(true);
    }
    // After so many seconds.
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

TEST_F(TapsTest, WhatHasJustComeUnderAFingerIsNotAnswered) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    EXPECT_EQ(TapAfter(0), "1");
    EXPECT_EQ(TapAfter(0.1), "");
    EXPECT_EQ(TapAfter(0.1, {165, 145}), "") << "a finger that taps twice is never quite in its place";
    EXPECT_EQ(TapAfter(0, {300, 130}), "b");
}

TEST_F(TapsTest, TapsInARowCountAgainAfterAPause) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    EXPECT_EQ(TapAfter(0), "1");
    for (int tap = 0; tap < 8; ++tap) EXPECT_EQ(TapAfter(0.2), "") << tap;
    EXPECT_EQ(TapAfter(0.6), "2");
}

TEST_F(TapsTest, ASlidingFingerLeavesItsPlaceBehindToo) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    Touch(PointerPhase::Down, {20, 20}, 1); // a thumb that rests on the screen
    Touch(PointerPhase::Down, {120, 130});
    Touch(PointerPhase::Move, {160, 130});
    Touch(PointerPhase::Up, {160, 130});
    EXPECT_EQ(heard, "1");
    Touch(PointerPhase::Move, {40, 20}, 1);
    Touch(PointerPhase::Up, {40, 20}, 1);
    EXPECT_EQ(TapAfter(0.1, {160, 130}), "");
    EXPECT_EQ(TapAfter(0.6, {160, 130}), "2");
}

TEST_F(TapsTest, AThumbThatRestsBesideTheButtonChangesNothing) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    const Vector2 thumb{150, 170};
    Touch(PointerPhase::Down, thumb, 1), Frames(10);
    EXPECT_EQ(TapAfter(0, {150, 150}), "1");
    Touch(PointerPhase::Up, thumb, 1);
    EXPECT_EQ(TapAfter(0.1, {150, 150}), "");
}

TEST_F(TapsTest, WhatArrivesIsAnsweredOnceItRests) {
    second->AddClass("arriving"), Frames(1);
    first->Clicked.Add(*first, [this] {
        TurnPage();
        second->RemoveClass("arriving");
    });
    EXPECT_EQ(TapAfter(0), "1");
    EXPECT_EQ(TapAfter(0.5), "") << "it came 0.2 s ago";
    EXPECT_EQ(TapAfter(0.6), "2");
}

TEST_F(TapsTest, TwoThingsTappedInQuickSuccessionDontAnswerWhatTheFirstBrings) {
    const auto above = Make<Panel>(settings, 1);
    const auto card = above->Root()->Add<Button>();
    card->AddClass("button"), card->AddClass("beside");
    const auto ground = above->Root()->Add<Button>();
    ground->AddClass("button");
    card->Clicked.Add(*card, [&] { heard += "card"; });
    above->Root()->SetDisplayed(false), Frames(1);
    first->Clicked.Add(*first, [&] { above->Root()->SetDisplayed(true); });
    card->Clicked.Add(*card, [&] { above->Root()->SetDisplayed(false); });

    EXPECT_EQ(TapAfter(0), "1");
    EXPECT_EQ(TapAfter(0.2, {300, 130}), "");
    EXPECT_EQ(TapAfter(0.25, {300, 130}), "card");
    EXPECT_EQ(TapAfter(0.1), "1") << "what it has covered is known";
}

TEST_F(TapsTest, TheSameButtonAnswersAtOnce) {
    const Vector2 edge{102, 130}; // from which it gives way while it is pressed
    Touch(PointerPhase::Down, edge), Frames(5), Touch(PointerPhase::Up, edge);
    EXPECT_EQ(TapAfter(0.02, {112, 130}), "1");
    first->AddClass("arriving"), Frames(3);
    EXPECT_EQ(TapAfter(0, {150, 165}), "1") << "although it moves";
}

TEST_F(TapsTest, TheWorldBelowAPageThatHasGoneWaitsToo) {
    first->Clicked.Add(*first, [this] { first->RemoveFromParent(); });
    const Vector2 place{150, 130};
    EXPECT_EQ(TapAfter(0), "1");
    Touch(PointerPhase::Down, place);
    EXPECT_TRUE(Input::Touches().empty());
    Touch(PointerPhase::Up, place);
    Seconds(0.65);
    Touch(PointerPhase::Down, place);
    EXPECT_FALSE(Input::Touches().empty());
}

TEST_F(TapsTest, ADragIsNoTapThatComesTooEarly) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    const auto tile = Add("button");
    tile->SetDisplayed(false);
    tile->On<PointerDown>(*tile, [&](PointerDown& event) {
        tile->TakePointer(event.pointer);
        heard += "taken ";
    });
    tile->On<PointerMove>(*tile, [&](PointerMove& event) { heard += std::to_string(int(event.position.x)); });
    tile->On<PointerUp>(*tile, [&](PointerUp&) { heard += " dropped"; });
    first->Clicked.Add(*first, [&] { tile->SetDisplayed(true); });
    const float slip = Input::LongestSlip();
    const auto drag = [&] {
        heard.clear();
        for (float way : {0.f, slip - 1, slip + 1})
            Touch(way ? PointerPhase::Move : PointerPhase::Down, {150 + way, 130});
        Frames(1);
        Touch(PointerPhase::Up, {150 + slip + 1, 130});
        return heard;
    };
    const auto dragWhatComes = [&] {
        first->SetDisplayed(true), second->SetDisplayed(false), Seconds(3);
        EXPECT_EQ(TapAfter(0), "1");
        return drag();
    };
    for (double rate : {30, 60, 144}) {
        Clock::SetSteppedRate(rate);
        tile->SetDisplayed(false);
        EXPECT_EQ(dragWhatComes(), "taken " + std::to_string(int(150 + slip + 1)) + " dropped") << rate;
    }
    tile->RemoveFromParent();
    EXPECT_EQ(dragWhatComes(), "") << "a button isn't dragged, so it was tapped too early";
}

TEST_F(TapsTest, WhatNeverRestsIsAnsweredInTheEnd) {
    first->Clicked.Add(*first, [this] { TurnPage(); });
    int steps = 0;
    second->ScheduleEvery(*second, 0, [&] { second->SetOffset({float(++steps % 7), 0, 0}); });
    for (auto [seconds, answer] : {std::pair(0.6, ""), {0.7, "2"}}) {
        first->SetDisplayed(true), second->SetDisplayed(false), Seconds(3);
        EXPECT_EQ(TapAfter(0), "1");
        EXPECT_EQ(TapAfter(seconds), answer) << seconds;
    }
}

TEST_F(TapsTest, WhatArrivesFromBehindACoverIsSeenFirst) {
    const auto cover = Add<Button>("button");
    cover->SetDisplayed(false);
    first->Clicked.Add(*first, [&] {
        first->SetDisplayed(false), cover->SetDisplayed(true);
        cover->Schedule(*cover, [&] { cover->SetDisplayed(false), second->SetDisplayed(true); }, 500);
    });
    int steps = 0;
    second->ScheduleEvery(*second, 0, [&] { second->SetOffset({float(++steps % 7), 0, 0}); });
    for (auto [seconds, answer] : {std::pair(1.0, ""), {1.3, "2"}}) {
        first->SetDisplayed(true), second->SetDisplayed(false), Seconds(3);
        EXPECT_EQ(TapAfter(0), "1");
        EXPECT_EQ(TapAfter(seconds), answer) << seconds;
    }
}

} // namespace
