#include "app/media/DragAndDropActivityHandler.h"
#include "app/media/DragAndDropItem.h"
#include "app/media/MatchWordItem.h"
#include "app/media/MatchWordSlot.h"
#include "app/media/SoundFileType.h"
#include "app/media/SpellingItem.h"
#include "app/qvui/events/DragAndDropEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

// Slots are 50 points wide, at 0, 100 and 200. Items are dragged up to them.
class DragAndDropTest : public PageTest {
protected:
    DragAndDropTest() {
        Sheet(".drag-and-drop__item, .match-word__item { position: absolute; left: 0; top: 0; width: 50px; "
              "height: 50px; transition: translate 300ms } "
              ".drag-and-drop__item--dragging { transition-duration: 0ms } "
              ".drag-and-drop__card, .match-word__card { height: 50px } .drag-and-drop__slot { width: 50px; "
              "height: 50px }");
        LessonEvents::PlayOneShot.Add(*page, [this](SoundFileType sound) { told += EnumName(sound) + " "; });
    }
    template <class S> Held<S> Place(Held<S> slot, float x) {
        page->Add(slot->Top());
        slot->Top()->Style().position = PositionStyle::Absolute;
        slot->Top()->Style().left = x;
        return slot;
    }
    template <class I> Held<I> Place(Held<I> item, Vector2 home) {
        page->Add(item->Top());
        item->SetStartPosition(home);
        Frames(2);
        return item;
    }
    void Drag(const Held<Element>& top, Vector2 way) {
        const Vector2 start = top->PanelBox().Center();
        Touch(PointerPhase::Down, start);
        Touch(PointerPhase::Move, start + way);
        Frames(1);
        Touch(PointerPhase::Up, start + way);
        Frames(1);
    }
    static Vector2 At(const UIView& view) { return view.Top()->PanelBox().Position(); }

    std::string told;
};

TEST_F(DragAndDropTest, AnItemStaysUnderTheFingerAndSnapsIntoTheClosestFreeSlot) {
    std::vector<Held<DragAndDropSlot>> slots;
    for (int i = 0; i < 3; ++i) {
        slots.push_back(Place(DragAndDropSlot::Instantiate(i), 100.f * float(i)));
        slots.back()->Filled.Add(*page, [this, i] { told += std::to_string(i) + "+ "; });
        slots.back()->Emptied.Add(*page, [this, i] { told += std::to_string(i) + "- "; });
    }
    auto first = Place(DragAndDropItem::Instantiate(slots, 1), {0, 200});
    auto second = Place(DragAndDropItem::Instantiate(slots, 2), {100, 200});

    Touch(PointerPhase::Down, {10, 210});
    for (Vector2 finger : {Vector2{60, 100}, {110, 40}, {0, 40}, {399, 40}}) {
        Touch(PointerPhase::Move, finger);
        Frames(1);
        EXPECT_EQ(At(*first), (Vector2{std::clamp(finger.x - 10, 0.f, 350.f), finger.y - 10}));
    }
    Touch(PointerPhase::Move, {115, 40});
    Touch(PointerPhase::Up, {115, 40});
    EXPECT_TRUE(slots[1]->IsCorrect());
    Seconds(0.5);
    EXPECT_EQ(At(*first), (Vector2{100, 0}));

    Drag(second->Top(), {0, -180}); // the slot is taken
    Seconds(0.5);
    EXPECT_EQ(At(*second), (Vector2{100, 200}));
    Drag(first->Top(), {0, 10}); // back into its own slot
    Drag(first->Top(), {100, 0});
    EXPECT_FALSE(slots[2]->IsCorrect());
    Drag(first->Top(), {0, 100}); // misses all slots
    Seconds(0.5);
    EXPECT_EQ(At(*first), (Vector2{0, 200}));
    EXPECT_EQ(told, "1+ 1- 1+ 1- 2+ 2- ");

    slots[0]->Top()->Style().left = 70; // so that the item touches all of them
    slots[2]->Top()->Style().left = 130;
    Drag(first->Top(), {105, -200});
    EXPECT_TRUE(slots[1]->HasItem());
}

TEST_F(DragAndDropTest, ASlotThatAnotherFingerHasFilledIsTaken) {
    std::vector<Held<DragAndDropSlot>> slots{Place(DragAndDropSlot::Instantiate(0), 0)};
    auto held = Place(DragAndDropItem::Instantiate(slots, 1), {0, 200});
    auto quick = Place(DragAndDropItem::Instantiate(slots, 0), {100, 200});
    Touch(PointerPhase::Down, {25, 225}, 1);
    Touch(PointerPhase::Move, {25, 50}, 1);
    Drag(quick->Top(), {-100, -200});
    Touch(PointerPhase::Up, {25, 50}, 1);
    EXPECT_TRUE(quick->CurrentSlot());
    EXPECT_FALSE(held->CurrentSlot());
}

TEST_F(DragAndDropTest, TheLastFingerThatHoldsAnItemLetsItGo) {
    std::vector<Held<DragAndDropSlot>> slots{Place(DragAndDropSlot::Instantiate(0), 0)};
    auto item = Place(DragAndDropItem::Instantiate(slots, 0), {100, 200});
    Touch(PointerPhase::Down, {110, 210});
    Touch(PointerPhase::Move, {60, 110});
    Frames(1);
    Touch(PointerPhase::Down, {80, 130}, 1);
    Touch(PointerPhase::Up, {60, 110});
    Frames(10);
    EXPECT_EQ(At(*item), (Vector2{50, 100}));
    for (float way = 1; way < 10; ++way) Touch(PointerPhase::Move, {80 - 7 * way, 130 - 12 * way}, 1);
    Touch(PointerPhase::Up, {17, 22}, 1);
    EXPECT_TRUE(slots[0]->IsCorrect());
}

TEST_F(DragAndDropTest, AnItemThatIsSentHomeStaysUnderTheFingerThatHasTakenIt) {
    std::vector<Held<DragAndDropSlot>> slots{Place(DragAndDropSlot::Instantiate(0), 0)};
    auto item = Place(DragAndDropItem::Instantiate(slots, 1), {100, 200});
    Drag(item->Top(), {-100, -200});
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        Seconds(0.5);
        Touch(PointerPhase::Down, {25, 25});
        Touch(PointerPhase::Move, {35, 45});
        slots[0]->DetachItem();
        Seconds(0.5);
        EXPECT_EQ(At(*item), (Vector2{10, 20}));
        Touch(PointerPhase::Move, {35, 25});
        Touch(PointerPhase::Up, {35, 25});
        EXPECT_TRUE(item->CurrentSlot());
    }
}

TEST_F(DragAndDropTest, APageThatJudgesADropAtOnceCanSendItHome) {
    std::vector<Held<DragAndDropSlot>> slots{Place(DragAndDropSlot::Instantiate(0), 0)};
    auto item = Place(DragAndDropItem::Instantiate(slots, 1), {0, 200});
    slots[0]->Filled.Add(*page, [&] { slots[0]->DetachItem(); });
    Drag(item->Top(), {0, -190});
    Seconds(0.5);
    EXPECT_EQ(At(*item), (Vector2{0, 200}));
    EXPECT_FALSE(item->CurrentSlot());
}

TEST_F(DragAndDropTest, RightTilesDingAndWrongOnesGoHome) {
    std::vector<Held<SpellingSlot>> slots;
    for (int i = 0; i < 2; ++i) {
        slots.push_back(Place(SpellingSlot::Instantiate(i), 100.f * float(i)));
        slots[size_t(i)]->Filled.Add(*page, [&, i] { slots[size_t(i)]->MarkItemCorrectness(false); });
    }
    auto o = Place(SpellingItem::Instantiate(slots, 1, {.letter = "o"}), {0, 200});
    auto n = Place(SpellingItem::Instantiate(slots, 0, {.letter = "n"}), {100, 200});
    Drag(n->Top(), {-100, -190});
    EXPECT_FALSE(slots[0]->HasItem()) << "it is not enabled yet";
    Seconds(0.5);
    for (auto& slot : slots) slot->SetEnabled(true);

    Drag(o->Top(), {0, -190});
    Drag(o->Top(), {0, 100});
    EXPECT_TRUE(slots[0]->HasItem()) << "it can't be taken while it is judged";
    Seconds(2);
    EXPECT_EQ(At(*o), (Vector2{0, 200}));
    EXPECT_FALSE(o->Top()->HasClass("drag-and-drop__item--incorrect"));
    Drag(n->Top(), {-100, -190});
    Seconds(1);
    Drag(o->Top(), {100, -190});
    EXPECT_EQ(told, "SfxIncorrect SfxDing SfxCorrect ");
}

TEST_F(DragAndDropTest, TheRightWordDroppedBesideThePictureIsReported) {
    int returned = 0;
    DragAndDropEvents::CorrectAnswerReturned.Add(*page, [&] { ++returned; });
    auto slot = Place(MatchWordSlot::Instantiate(), 0.f);
    for (bool isRight : {false, true}) {
        auto card = Place(MatchWordItem::Instantiate(slot), {200, 200});
        card->SetData("fox", isRight, false);
        Drag(card->Top(), {10, 10});
        EXPECT_EQ(returned, int(isRight));
        slot->AttachItem(card.Get());
        EXPECT_EQ(slot->IsCorrect(), isRight);
        card->Top()->RemoveFromParent();
    }
}

TEST_F(DragAndDropTest, OnlyTheLastRequestSounds) {
    auto handler = Make<DragAndDropActivityHandler>(page);
    handler->ScheduleIncorrectAudio(300);
    Seconds(0.1);
    handler->ScheduleIncorrectAudio(300);
    Seconds(0.25);
    EXPECT_EQ(told, "");
    Seconds(0.1);
    EXPECT_EQ(told, "SfxIncorrect ");
}
