#include "engine/base/Task.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class TransitionsTest : public PageTest {
protected:
    TransitionsTest() {
        Sheet(".box { transition-property: translate, opacity; transition-duration: 100ms;"
              "       transition-timing-function: linear }"
              ".box--right { translate: 100px 0 } .box--faint { opacity: 0 }"
              ".box--still { transition-duration: 0ms } .box--hidden { display: none }"
              ".box--springy { transition-timing-function: OutBack }"
              ".box--slow { transition-duration: 200ms; transition-delay: 100ms }");
        box = Add("box");
        box->On<TransitionEnd>({}, [this](TransitionEnd& event) { ends.push_back(event.property); });
        Frames(1);
    }
    float Right() { return box->Resolved().translate.x.value; }

    Ref<Element> box;
    std::vector<Property> ends;
};
} // namespace

TEST_F(TransitionsTest, RunsForItsTimeAndReportsItsEndOnce) {
    box->AddClass("box--right");
    Frames(1);
    EXPECT_EQ(Right(), 0);
    Frames(3);
    EXPECT_NEAR(Right(), 50, 0.1f);
    Frames(2);
    EXPECT_THAT(ends, IsEmpty());
    Frames(1);
    EXPECT_EQ(Right(), 100);
    Seconds(1);
    EXPECT_THAT(ends, ElementsAre(Property::translate));
}

TEST_F(TransitionsTest, GoesAnyWayThatTweensGo) {
    box->AddClass("box--springy");
    box->AddClass("box--right");
    Frames(5);
    EXPECT_NEAR(Right(), 100 * float(Ease(Ease::OutBack)(2 / 3.0)), 0.1f);
    EXPECT_GT(Right(), 100);
}

TEST_F(TransitionsTest, TurnsAroundFromWhatIsShownInTheNewStylesTime) {
    box->AddClass("box--right");
    Frames(4);
    box->RemoveClass("box--right");
    box->AddClass("box--slow");
    Frames(1 + 6); // one frame, plus the delay
    EXPECT_NEAR(Right(), 66.7f, 0.1f) << "as far as it had come in the frame of the change";
    Frames(6);
    EXPECT_NEAR(Right(), 33.3f, 0.1f);
    Frames(6);
    EXPECT_EQ(Right(), 0);
    EXPECT_THAT(ends, ElementsAre(Property::translate)) << "the one that was turned around did not arrive";
}

// Each case makes a change within one frame, and lists the box's position in that frame and four frames
// later.
TEST_F(TransitionsTest, KnowsWhenToAnimate) {
    struct Case {
        const char* what;
        std::function<void()> before, change;
        float now, later;
    };
    auto add = [this](const char* name) { return [this, name] { box->AddClass(name); }; };
    const Case cases[] = {
        {"a class", [] {}, add("box--right"), 0, 50},
        {"an inline value", [] {}, [&] { box->Style().translate = Vector2{100, 0}; }, 0, 50},
        {"from 20 points to 200 % of 50",
         [&] {
             box->AddClass("box--still"), box->Style().width = 50, box->Style().translate = Vector2{20, 0};
         },
         [&] {
             box->RemoveClass("box--still"), box->Style().translate = Translation(Length::Percent(200), 0);
         },
         40, 120},
        {"while hidden", add("box--hidden"), add("box--right"), 100, 100},
        {"in the call that shows it", add("box--hidden"),
         [&] { box->RemoveClass("box--hidden"), box->AddClass("box--right"); }, 0, 50},
        {"in the call that hides it", [] {},
         [&] { box->AddClass("box--hidden"), box->AddClass("box--right"); }, 100, 100},
        {"with transitions switched off", [] {},
         [&] { box->AddClass("box--still"), box->AddClass("box--right"); }, 100, 100},
        {"with transitions switched on again", add("box--still"),
         [&] { box->RemoveClass("box--still"), box->AddClass("box--right"); }, 0, 50},
        {"with no inline durations", [&] { box->Style().transitionDuration = std::vector<float>(); },
         add("box--right"), 100, 100},
        {"with durations given back", [&] { box->Style().transitionDuration.Unset(); }, add("box--right"), 0,
         50},
        {"below something hidden", [&] { page->Style().display = DisplayStyle::None; }, add("box--right"),
         100, 100},
        {"moved within the page", [&] { page->Style().display.Unset(); },
         [&] { Add("")->Add(box), box->AddClass("box--right"); }, 0, 50},
    };
    for (auto& [what, before, change, now, later] : cases) {
        for (auto& name : box->Classes())
            if (name != "box") box->RemoveClass(name);
        box->Style().translate.Unset();
        Seconds(1);
        before();
        Frames(1);
        change();
        Frames(1);
        EXPECT_NEAR(Right(), now, 0.1f) << what;
        Frames(3);
        EXPECT_NEAR(Right(), later, 0.1f) << what;
    }
}

TEST_F(TransitionsTest, AnElementsFirstStylesAnimateNothing) {
    auto created = Add("box box--right");
    Frames(1);
    EXPECT_EQ(created->Resolved().translate.x.value, 100);
}

TEST_F(TransitionsTest, NoEndIsReportedForWhatIsHiddenTakenOutOrAlreadyThere) {
    box->AddClass("box--right");
    Frames(2);
    box->AddClass("box--hidden");
    Seconds(1);
    box->RemoveClass("box--hidden");
    box->RemoveClass("box--right");
    Frames(2);
    Held<Element> held = box;
    box->RemoveFromParent();
    Seconds(1);
    page->Add(held);
    Frames(1);
    box->AddClass("box--faint");
    box->RemoveClass("box--faint");
    Seconds(1);
    EXPECT_THAT(ends, IsEmpty());
}

TEST_F(TransitionsTest, ParentsHearOfItsEndOnRequest) {
    int own = 0, below = 0;
    page->On<TransitionEnd>({}, [&](TransitionEnd&) { ++own; });
    page->On<TransitionEnd>({}, [&](TransitionEnd& event) { below += event.target == box; }, Phase::Up);
    box->AddClass("box--right");
    Seconds(1);
    EXPECT_EQ(own, 0);
    EXPECT_EQ(below, 1);
}

// A timer's progress bar, for example, moves on in every frame.
TEST_F(TransitionsTest, WhatChangesItsAimInEachFrameTakesNoLongerWithTime) {
    struct Bar : Element {
        void Restyled() override { ++restyled; }
        int restyled = 0;
    };
    auto bar = Add<Bar>("box");
    for (int i = 0; i < 100; ++i) bar->Style().translate = Vector2{float(i), 0}, Frames(1);
    EXPECT_LE(bar->restyled, 300);
}

// An endless spinner removes its class at the end of each turn, and adds it again a moment later.
TEST_F(TransitionsTest, ASpinnerSpinsForEver) {
    Sheet(".spin { rotate: 360deg; transition-property: rotate; transition-duration: 100ms }");
    int turns = 0;
    box->On<TransitionEnd>({}, [&](TransitionEnd&) {
        ++turns;
        box->RemoveClass("spin");
        box->Schedule({}, [&] { box->AddClass("spin"); }, 10);
    });
    Frames(1);
    box->AddClass("spin");
    Seconds(1);
    EXPECT_GE(turns, 6);
}

TEST_F(TransitionsTest, TheWaitEndsWithTheLastTransition) {
    auto framesUntilDone = [&](double limit) {
        auto done = box->TransitionsDone(limit);
        int frames = 0;
        for (; !done.IsOver() && frames < 60; ++frames) Frames(1);
        return frames;
    };
    EXPECT_EQ(framesUntilDone(0), 2) << "nothing runs: a style pass, then the next frame";
    box->AddClass("box--right");
    EXPECT_EQ(framesUntilDone(0), 8);
    box->RemoveClass("box--right");
    EXPECT_LT(framesUntilDone(50), 6);
    Held<Element> held = box;
    box->RemoveFromParent();
    EXPECT_EQ(framesUntilDone(0), 0) << "out of its page";
}
