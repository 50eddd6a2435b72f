#include "older/activities/SortingBoard.h"
#include "tests/engine/canvas/CanvasPage.h"

namespace {

class SortingBoardTest : public CanvasPage {
protected:
    SortingBoardTest() {
        Write("Place.xml", "<Object><CanvasRect/><CanvasImage/><UISortingDropTarget/></Object>");
        Write(
            "Card.xml",
            R"(<Object name="Card"><CanvasRect/><CanvasImage/><CanvasGroup/><UISortingObject sortingImage="#Picture"
            sortingWord="#Word"/><Object name="Picture"><CanvasImage/></Object><Object name="Word"><CanvasText/></Object></Object>)");
        Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Board"><SoundSource/>
            <SortingBoard dropTargetTemplate="Place" sortingTemplate="Card" dropTargetObjsContainer="#Places"
                sortingObjectsContainer="#Homes" sortingObjectsCanvas="#Cards" correctSequenceEffect="#Stars"/>
            <Object name="Places"><CanvasRect anchorMin="0 0.5" anchorMax="1 1"/><CanvasRow spacing="60"/></Object>
            <Object name="Homes"><CanvasRect anchorMin="0 0" anchorMax="1 0.5"/><CanvasRow spacing="60"/></Object>
            <Object name="Cards"/><Object name="Stars"><ParticleSystem/></Object></Object></Object>)");
        board = Find("Board")->Get<SortingBoard>();
        board->Solved.Add(*board, [this] { ++solved; });
        board->Begin(4, {{.word = "one"}, {.word = "two"}, {.word = "three"}, {.word = "four"}});
        Frames(2);
    }
    static Vector2 OnScreen(const Ref<Object>& object) {
        return Camera::Main()->WorldToScreen(object->Position());
    }
    void Drag(int card, const Ref<Object>& to) {
        const auto cards = page->GetAllBelow<UISortingObject>();
        const auto found = std::ranges::find(cards, card, [](auto& each) { return each->SortedPosition(); });
        Touch({OnScreen((*found)->GetObject()), {200, 100}, OnScreen(to)});
    }
    void Place(int card, int place) { Drag(card, Find("Places")->Child(size_t(place))); }
    // The card in each place, or a dot if it's empty.
    std::string Order() {
        std::string order;
        for (auto& place : page->GetAllBelow<UISortingDropTarget>())
            order += place->IsFree() ? "." : std::to_string(place->OccupyingObject()->SortedPosition());
        return order;
    }

    Ref<SortingBoard> board;
    int solved = 0;
};

TEST_F(SortingBoardTest, WrongCardsGlideHomeAndCanBeSortedAgain) {
    for (auto [card, place] : {std::pair(0, 0), {1, 1}, {2, 3}, {3, 2}}) Place(card, place);
    EXPECT_EQ(Order(), "0132");
    Seconds(1.2);
    EXPECT_EQ(Order(), "0132"); // children get time to look at them
    Seconds(0.2);
    EXPECT_EQ(Order(), "01..");
    Seconds(0.6);
    Place(2, 2);
    EXPECT_EQ(solved, 0);
    Place(3, 3);
    EXPECT_EQ(Order(), "0123");
    EXPECT_EQ(solved, 1);
}

TEST_F(SortingBoardTest, ACardThatIsPulledOutFreesItsPlace) {
    for (auto [card, place] : {std::pair(0, 1), {1, 0}, {2, 2}, {3, 3}}) Place(card, place);
    Seconds(0.5);
    Drag(0, Find("Homes")); // before the misplaced cards go home
    Seconds(2);
    EXPECT_EQ(Order(), "1.23");
    Place(0, 2); // the place is taken
    EXPECT_EQ(Order(), "1.23");
    Seconds(1);
    Place(0, 1);
    Seconds(2);
    EXPECT_EQ(Order(), "..23");
    board->OnUndoButtonClicked();
    EXPECT_EQ(Order(), "....");
}

} // namespace
