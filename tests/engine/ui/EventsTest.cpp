#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class EventsTest : public PageTest {
protected:
    // A card at (0, 0) with a button of 100 by 50 at its top, and a list at (200, 0). All of them record the
    // events they receive.
    EventsTest() {
        Sheet(
            ".card { position: absolute; width: 200px; height: 200px } .button { width: 100px; height: 50px }"
            ".list { left: 200px } .button:active { opacity: 0.5 }");
        card = Add("card"), list = Add("card list"), button = Add("button", card),
        icon = Add("button", button);
        for (auto& [element, name] : {std::pair(card, "card"), {list, "list"}, {button, "button"}}) {
            element->SetName(name);
            Tell<PointerDown>(element, "down"), Tell<PointerUp>(element, "up"), Tell<Click>(element, "click");
            Tell<PointerLeave>(element, "leave"), Tell<PointerCancel>(element, "cancel");
            Tell<CaptureLost>(element, "lost"), Tell<PointerMove>(element, "move");
        }
        Frames(1);
    }
    template <class E> void Tell(Ref<Element> element, const char* what) {
        element->On<E>({}, [this, what](E& event) { heard.push_back(event.current->Name() + " " + what); });
    }
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    Ref<Element> card, list, button, icon;
    std::vector<std::string> heard;
};
} // namespace

TEST_F(EventsTest, RunDownToTheTargetAndUpAgain) {
    std::string way;
    auto add = [&](Ref<Element> element, char letter, Phase phase) {
        return element->On<Click>(
            {},
            [&way, letter, this](Click& event) {
                way += letter;
                EXPECT_EQ(event.target, icon);
            },
            phase);
    };
    add(card, 'u', Phase::Up), add(button, 'B', Phase::Down), add(icon, 'i', Phase::Up);
    HandlerId first = add(card, 'C', Phase::Down);
    icon->Once<Click>({}, [&](Click&) { way += '1'; });
    Tap({5, 5});
    EXPECT_EQ(std::exchange(way, {}), "CBi1u");
    card->Off(first);
    button->On<Click>({}, [](Click& event) { event.Stop(); }, Phase::Down);
    Tap({5, 5});
    EXPECT_EQ(way, "B");
}

TEST_F(EventsTest, AClickIsDownAndUpOverTheSameElement) {
    Touch(PointerPhase::Down, {5, 5});
    EXPECT_EQ((Frames(1), button->Resolved().opacity), 0.5f);
    Touch(PointerPhase::Move, {300, 5});
    Touch(PointerPhase::Move, {50, 5});
    Touch(PointerPhase::Up, {50, 5});
    EXPECT_EQ((Frames(1), button->Resolved().opacity), 1);
    EXPECT_THAT(Heard(), ElementsAre("button down", "card down", "button leave", "card leave", "list move",
                                     "list leave", "button move", "card move", "button up", "card up",
                                     "button click", "card click"));
    Touch(PointerPhase::Down, {5, 5});
    Touch(PointerPhase::Up, {5, 100});
    EXPECT_THAT(Heard(), ElementsAre("button down", "card down", "button leave", "card up", "card click"));
    Touch(PointerPhase::Down, {5, 5});
    Touch(PointerPhase::Up, {300, 100});
    EXPECT_THAT(Heard(), ElementsAre("button down", "card down", "button leave", "card leave", "list up"));
}

TEST_F(EventsTest, AnElementMayLeaveItsPageWhenTheFingerLeavesIt) {
    icon->On<PointerLeave>({}, [&](PointerLeave&) { icon->RemoveFromParent(); });
    Touch(PointerPhase::Move, {5, 5});
    Touch(PointerPhase::Move, {5, 150});
    EXPECT_FALSE(icon);
    EXPECT_THAT(Heard(), ElementsAre("button move", "card move", "button leave", "card move"));
}

TEST_F(EventsTest, ACapturedPointerStaysWithItsHolder) {
    Touch(PointerPhase::Down, {5, 5});
    button->CapturePointer(0);
    Heard();
    Touch(PointerPhase::Move, {300, 5});
    Touch(PointerPhase::Move, {8, 5});
    EXPECT_EQ(panel->Holder(0), button);
    Touch(PointerPhase::Up, {8, 5});
    EXPECT_THAT(Heard(), ElementsAre("button leave", "button move", "card move", "button move", "card move",
                                     "button up", "card up", "button lost", "card lost", "button click",
                                     "card click"));
    EXPECT_FALSE(panel->Holder(0));

    Touch(PointerPhase::Down, {5, 5}, 1);
    card->StealPointer(1); // as a list does when it starts scrolling
    EXPECT_THAT(Heard(), ElementsAre("button down", "card down", "button cancel", "card cancel"));
    button->CapturePointer(1);
    button->BringToFront();
    EXPECT_TRUE(button->HoldsPointer(1));
    button->RemoveFromParent();
    Touch(PointerPhase::Up, {5, 5}, 1);
    EXPECT_THAT(Heard(), ElementsAre("card lost", "button lost", "card up"));
}

TEST_F(EventsTest, HitsGoThroughWhatTakesNone) {
    auto cover = Add("card"), badge = Add("button", cover);
    Frames(1);
    EXPECT_EQ(panel->ElementAt({5, 100}), cover);
    cover->Style().scale = 0;
    panel->Update();
    EXPECT_EQ(panel->ElementAt({5, 100}), card) << "what has shrunk to nothing covers nothing";
    cover->Style().scale = 1;
    panel->Update();
    cover->SetTakesHits(false);
    EXPECT_EQ(panel->ElementAt({5, 100}), card);
    EXPECT_EQ(panel->ElementAt({5, 5}), badge);
    cover->SetTakesHitsInTree(false);
    EXPECT_EQ(panel->ElementAt({5, 5}), icon);
    EXPECT_FALSE(Panels::IsOverUi({5, 5})) << "the world is seen below the cards";

    auto above = Make<Panel>(settings, 1);
    above->Root()->SetTakesHits(true);
    Frames(1);
    EXPECT_EQ(Panels::ElementAt({5, 295}), above->Root());
    above->SetOrder(-1);
    EXPECT_EQ(Panels::ElementAt({5, 295}), icon);
    EXPECT_EQ(Panels::ElementAt({5, 5}), above->Root());
}

TEST_F(EventsTest, WhatIsDisabledHearsNothing) {
    button->SetFocusable(true);
    button->Focus();
    EXPECT_EQ(panel->Focused(), button);
    button->SetEnabled(false);
    EXPECT_FALSE(panel->Focused());
    Tap({5, 5});
    EXPECT_THAT(Heard(), ElementsAre("card down", "card up")) << "no click goes past it either";
    button->SetEnabled(true);
    button->On<PointerDown>({}, [&](PointerDown&) { card->SetEnabled(false); });
    Tap({5, 5});
    EXPECT_THAT(Heard(), ElementsAre("button down", "card down"));
}

TEST_F(EventsTest, WhatIsHiddenLosesTheFingerAndTheKeyboard) {
    Sheet(".card { position: absolute; width: 100px; height: 100px }");
    auto around = Add("card"), card = Add("card", around);
    card->SetFocusable(true);
    int clicks = 0;
    card->On<Click>(*page, [&](Click&) { ++clicks; });
    Frames(1);
    card->Focus();
    Touch(PointerPhase::Down, {50, 50});
    card->CapturePointer(0);
    around->Style().display = DisplayStyle::None;
    Frames(1);
    EXPECT_FALSE(card->HasFocus());
    EXPECT_FALSE(card->HoldsPointer(0));
    around->Style().display = DisplayStyle::Flex;
    Frames(1);
    Touch(PointerPhase::Up, {50, 50});
    EXPECT_EQ(clicks, 0);
}

TEST_F(EventsTest, StepsRunAfterALayoutWhileTheirElementIsInAPanel) {
    std::vector<float> widths;
    int every = 0, never = 0;
    auto later = Make<Element>();
    later->Schedule({}, [&] { widths.push_back(later->Box().width); });
    Frames(3);
    EXPECT_THAT(widths, IsEmpty()) << "it waits for a panel";
    page->Add(later);
    later->ScheduleEvery({}, 50, [&] { ++every; }, [&] { return every == 4; });
    later->Schedule({}, [&] { ++never; }, 10).Cancel();
    Frames(1);
    EXPECT_THAT(widths, ElementsAre(400));
    EXPECT_EQ(every, 1);
    Frames(3);
    EXPECT_EQ(every, 2);
    Seconds(1);
    EXPECT_EQ(every, 4);
    later->Schedule({}, [&] { ++never; }, 100);
    later->RemoveFromParent();
    Frames(1);
    page->Add(later);
    Seconds(1);
    EXPECT_EQ(never, 0);
}

TEST_F(EventsTest, AStepWhoseConditionFailsEndsAlone) {
    int count = 0;
    page->ScheduleEvery({}, 0, [] {}, []() -> bool { throw std::runtime_error("no condition"); });
    page->ScheduleEvery({}, 0, [&] { ++count; });
    Frames(3);
    EXPECT_GT(count, 1);
    EXPECT_THAT(std::exchange(log, {}), ElementsAre(testing::HasSubstr("no condition")));
}

TEST_F(EventsTest, GeometryHandlersMaySettleASize) {
    auto square = Add("");
    square->Style().flexShrink = 0;
    std::vector<Rect> boxes;
    square->On<GeometryChanged>({}, [&](GeometryChanged& event) {
        boxes.push_back(event.box);
        square->Style().height = event.box.width;
    });
    Frames(2);
    EXPECT_THAT(boxes, ElementsAre(Rect{0, 0, 400, 0}, Rect{0, 0, 400, 400}));
}

TEST_F(EventsTest, PointsGoFromOneElementToAnother) {
    card->Style().translate = Vector2{10, 20};
    card->Style().scale = 2;
    card->Style().transformOrigin = Translation(0, 0);
    button->SetOffset({5, 0, 0});
    button->SetRotation(90);
    Frames(1);
    // Rotated around its center (50, 25), the button covers x from 25 to 75 and y from -25 to 75 on the card.
    EXPECT_EQ(button->Box(), (Rect{0, 0, 100, 50}));
    Rect box = button->PanelBox();
    EXPECT_NEAR(box.x, 10 + 2 * 30, 0.01f);
    EXPECT_NEAR(box.height, 200, 0.01f);
    Vector2 corner = button->To(list, {0, 0}); // its top left corner is now at the top right
    EXPECT_NEAR(corner.x, 10 + 2 * 80 - 200, 0.01f);
    EXPECT_NEAR(corner.y, 20 - 2 * 25, 0.01f);
}
