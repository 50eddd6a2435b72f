#include "app/qvui/PageView.h"
#include "app/qvui/SheetModalView.h"
#include "app/qvui/TappableView.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/ui/PageTest.h"

class ViewsTest : public PageTest {};

TEST_F(ViewsTest, AViewFindsItsElementsHiddenBeforeItListens) {
    struct Steps : UIView {
        using UIView::UIView;
        void SetVisualElements() override { told = IsHidden() ? "hidden, found" : "found"; }
        void RegisterButtonCallbacks() override { told += ", listens"; }
        std::string told;
    };
    EXPECT_EQ(Make<Steps>(Add("card"), true)->told, "hidden, found, listens");
    EXPECT_EQ(Make<Steps>(Add("card"))->told, "found, listens");
    EXPECT_THROW(Make<Steps>(page->Q("Nobody")), MissingError);
}

TEST_F(ViewsTest, APageShownAgainWhileItLeavesStays) {
    auto view = Make<PageView>(Add("qvui-page"), true);
    auto shown = view->ShowAsync();
    Seconds(0.2);
    auto hidden = view->HideAsync();
    Seconds(0.1);
    EXPECT_TRUE(shown.IsDone());
    view->Show();
    Seconds(1);
    EXPECT_TRUE(hidden.IsDone());
    EXPECT_FALSE(view->IsHidden());
    EXPECT_TRUE(view->Top()->HasClass("qvui-page--active"));

    auto last = view->HideAsync();
    Seconds(0.3);
    EXPECT_FALSE(view->IsHidden()) << "the page is still moving away";
    Seconds(0.1);
    EXPECT_TRUE(view->IsHidden());
}

TEST_F(ViewsTest, ASheetClosedWhileItOpensStaysClosed) {
    auto view = Make<SheetModalView>(Add("sheet"), true);
    view->Show();
    view->Hide();
    Seconds(0.1);
    EXPECT_TRUE(view->IsHidden());
    EXPECT_FALSE(view->Top()->HasClass("sheet--active"));
}

class CardsTest : public PageTest {
protected:
    struct Card : TappableView {
        using TappableView::TappableView;
        void OnTapped(const PointerUp&) override { ++taps; }
        int taps = 0;
    };
    CardsTest() {
        Sheet(".card { position: absolute; left: 100px; top: 100px; width: 100px; height: 100px }"
              ".small { position: absolute; left: 0; top: 0; width: 40px; height: 40px }"
              ".list { position: absolute; inset: 0 }");
        card = Make<Card>(Add("card"));
        Frames(1);
    }
    float Scale() { return card->Top()->Resolved().scale.x; }

    Held<Card> card;
    const Vector2 on{150, 150}, off{20, 20};
};

TEST_F(CardsTest, ACardIsTappedWhereTheFingerLifts) {
    Touch(PointerPhase::Down, on);
    Seconds(0.2);
    EXPECT_FLOAT_EQ(Scale(), 0.95f);
    Touch(PointerPhase::Move, off);
    Seconds(0.4);
    EXPECT_FLOAT_EQ(Scale(), 1) << "a card isn't pressed while the finger is beside it";
    Touch(PointerPhase::Move, on);
    Touch(PointerPhase::Up, on);
    EXPECT_EQ(card->taps, 1);

    Touch(PointerPhase::Down, on);
    Touch(PointerPhase::Up, off);
    EXPECT_EQ(card->taps, 1);
}

TEST_F(CardsTest, ASecondFingerOnACardDoesNothing) {
    Touch(PointerPhase::Down, on, 1);
    Tap(on);
    EXPECT_EQ(card->taps, 0);
    Touch(PointerPhase::Up, on, 1);
    EXPECT_EQ(card->taps, 1);
}

TEST_F(CardsTest, ACardCanBePressedAgainAfterItsFingerWasTaken) {
    Touch(PointerPhase::Down, on);
    page->StealPointer(0); // scrolling does the same
    Touch(PointerPhase::Up, on);
    EXPECT_EQ(card->taps, 0);
    Touch(PointerPhase::Down, on, 1);
    Touch(PointerPhase::Up, on, 1);
    EXPECT_EQ(card->taps, 1);
}

TEST_F(CardsTest, AFingerThatSlipsOnACardInAListTapsIt) {
    const float millimeter = SimulatedDevice::I().dotsPerInch / 25.4f; // in points; here, a point is a pixel
    for (float length : {200.f, 2000.f}) {
        SCOPED_TRACE(length > 400 ? "in a list that scrolls" : "in a list that has nothing to scroll");
        auto list = Add<ScrollView>("list");
        list->SetHorizontal(true);
        list->Content()->Style().width = length;
        auto inList = Make<Card>(Add("card", list->Content()));
        Seconds(0.5); // new cards ignore taps at first
        auto slip = [&](Vector2 way) {
            Touch(PointerPhase::Down, on);
            for (float part : {0.3f, 0.6f, 1.f}) Touch(PointerPhase::Move, on + way * part);
            Touch(PointerPhase::Up, on + way);
            return std::exchange(inList->taps, 0);
        };
        EXPECT_EQ(slip({3 * millimeter, 0}), 1);
        EXPECT_EQ(slip({0, 4 * millimeter}), 1) << "across the list";
        EXPECT_EQ(slip({4 * millimeter, 0}), length > 400 ? 0 : 1) << "along the list";
        EXPECT_EQ(slip({0, 60}), 0) << "off the card";
        list->RemoveFromParent();
    }
}

TEST_F(CardsTest, ASmallerCardOnTopTakesItsOwnTaps) {
    auto small = Make<Card>(Add("small", card->Top()));
    Frames(1);
    Tap({110, 110});
    EXPECT_EQ(small->taps, 1);
    EXPECT_EQ(card->taps, 0);
}
