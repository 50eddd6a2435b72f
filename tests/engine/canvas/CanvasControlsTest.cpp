#include "engine/base/Maths.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasPager.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasTextField.h"
#include "engine/canvas/CanvasToggle.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/physics/Body.h"
#include "engine/physics/ContactHandler.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panels.h"
#include "engine/ui/TextField.h"
#include "tests/engine/canvas/CanvasPage.h"

using namespace testing;

namespace {

using CanvasControlsTest = CanvasPage;

// A picture that can be dragged to one of several places.
class Sorted : public Script, public DragHandler, public ContactHandler {
public:
    ::Ref<Object> place;

private:
    void DragBegan(const WorldPointer&) override { GetObject()->localScale = {1.25f, 1.25f, 0}; }
    void Dragged(const WorldPointer& pointer) override { GetObject()->SetPosition(pointer.world); }
    void DragEnded(const WorldPointer&) override {
        if (place) GetObject()->SetPosition(place->Position());
    }
    void TriggerEntered(const Contact& with) override { place = with.object; }
    void TriggerLeft(const Contact& with) override {
        if (place == with.object) place = nullptr;
    }
};
COMPONENT(Sorted)

TEST_F(CanvasControlsTest, PicturesAreSortedIntoPlacesOfTheirRow) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Places" position="0 50"><CanvasRect size="400 100"/><CanvasRow expandsWidth="true" align="MiddleCenter"/>
            <Object name="First"><CanvasRect size="80 80"/><CanvasImage/><BoxCollider size="80 80" isTrigger="true"/></Object>
            <Object name="Second"><CanvasRect size="80 80"/><CanvasImage/><BoxCollider size="80 80" isTrigger="true"/></Object>
        </Object>
        <Object name="Home" position="0 -50"><CanvasRect size="80 80"/>
            <Object name="Card"><CanvasRect size="60 60"/><CanvasImage/><BoxCollider size="60 60" isTrigger="true"/>
                <Body gravityScale="0"/><Sorted/></Object></Object></Object>)");
    const auto card = Find("Card");
    Touch({{200, 50}, {200, 100}, {120, 140}, {120, 140}, {120, 140}});
    EXPECT_EQ(card->Get<Sorted>()->place, Find("First"));
    const auto liesIn = [&](const char* place) {
        return (card->Position().Flat() - Find(place)->Position().Flat()).Length() < 0.001f;
    };
    EXPECT_TRUE(liesIn("First"));
    // Drags the card out of a place that it still covers.
    Touch({{100, 150}, {250, 150}, {280, 140}, {280, 140}, {280, 140}});
    EXPECT_TRUE(liesIn("Second"));
    Seconds(0.2);
    EXPECT_TRUE(liesIn("Second"));
}

TEST_F(CanvasControlsTest, OneToggleOfAGroupIsOn) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Sizes"><CanvasToggleGroup/>
        <Object name="Small" position="-100 0"><CanvasRect size="50 50"/><CanvasImage/>
            <CanvasToggle isOn="true" group="#Sizes" mark="#Tick"/><Object name="Tick"/></Object>
        <Object name="Large" position="100 0"><CanvasRect size="50 50"/><CanvasImage/>
            <CanvasToggle group="#Sizes"/></Object></Object></Object>)");
    const auto group = Find("Sizes")->Get<CanvasToggleGroup>();
    std::string told;
    for (const auto& toggle : group->Toggles())
        toggle->Changed.Add(
            [&told, toggle](bool on) { told += toggle->GetObject()->name + (on ? " on " : " off "); });
    Touch({{100, 100}}); // taps the toggle that's already on
    EXPECT_EQ(told, "");
    Touch({{300, 100}});
    EXPECT_EQ(std::exchange(told, ""), "Small off Large on ");
    EXPECT_FALSE(Find("Tick")->IsActive());
    group->allowsNone = true;
    Touch({{300, 100}});
    group->Toggles()[0]->Set(true);
    EXPECT_EQ(told, "Large off Small on ");
}

TEST_F(CanvasControlsTest, ASliderFollowsTheFinger) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Slider"><CanvasRect size="200 40"/><CanvasImage/>
            <CanvasSlider high="10" handle="#Handle" filled="#Filled"/>
            <Object name="Filled"><CanvasRect anchorMin="0 0" anchorMax="0 1"/></Object>
            <Object name="Handle"><CanvasRect size="40 40"/><CanvasImage/></Object>
        </Object></Object>)");
    const auto slider = Find("Slider")->Get<CanvasSlider>();
    std::string told;
    slider->DragStarted.Add([&] { told += "start "; });
    slider->DragStopped.Add([&] { told += "stop"; });
    Touch({{110, 100}, {160, 100}, {210, 190}}); // grabs the handle off center
    EXPECT_FLOAT_EQ(slider->Value(), 5);
    EXPECT_EQ(told, "start stop");
    EXPECT_FLOAT_EQ(Find("Filled")->Get<CanvasRect>()->Size().x, 100);
    Touch({{280, 100}});
    EXPECT_FLOAT_EQ(slider->Value(), 9);
    slider->interactable = false;
    Touch({{120, 100}, {200, 100}});
    EXPECT_FLOAT_EQ(slider->Value(), 9);
}

TEST_F(CanvasControlsTest, ADraggedCardScrollsItsViewAndIsNotClicked) {
    // Two pages, each with a column of cards.
    const std::string column = R"(<CanvasRect size="400 200"/><CanvasImage/><CanvasMask/>
        <CanvasScrollView content="#List"/><Object name="List"><CanvasRect anchorMin="0 1" anchorMax="1 1" pivot="0.5 1"/>
            <CanvasColumn expandsWidth="true"/><CanvasFit height="true"/>
            <Object name="Card"><CanvasRect size="400 150"/><CanvasImage/><CanvasButton/></Object>
            <Object><CanvasRect size="400 350"/></Object></Object>)";
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Pager"><CanvasImage/><CanvasPager content="#Pages"/>
            <Object name="Pages"><CanvasRect anchorMin="0 0" anchorMax="1 1"/>
                <Object name="First">)" +
         column + R"(</Object>
                <Object name="Second"><CanvasRect size="400 200"/></Object>
            </Object></Object></Object>)");
    int clicks = 0;
    Find("Card")->Get<CanvasButton>()->Clicked.Add([&] { ++clicks; });
    Touch({{200, 150}, {200, 170}}); // a child's finger slips a little
    EXPECT_EQ(clicks, 1);

    const auto view = Find("First")->Get<CanvasScrollView>();
    const auto list = Find("List");
    const float top = list->localPosition.y;
    Touch({{200, 50}, {200, 90}, {200, 140}, {200, 140}, {200, 140}, {200, 140}, {200, 140}, {200, 140}});
    EXPECT_NEAR(list->localPosition.y, top + 50, 12);
    EXPECT_EQ(clicks, 1);
    Touch({{200, 190}, {200, 150}, {200, 60}}); // pulls the list past its upper end
    EXPECT_GT(view->Position().y, 1);
    Seconds(1);
    EXPECT_FLOAT_EQ(view->Position().y, 1);
    view->SetPosition({0, 0});
    EXPECT_FLOAT_EQ(list->localPosition.y, top + 300);

    // When moved sideways, the same finger turns the page.
    const auto pager = Find("Pager")->Get<CanvasPager>();
    std::vector<int> settled;
    pager->Settled.Add([&](int page) { settled.push_back(page); });
    Touch({{300, 100}, {250, 100}, {100, 100}});
    EXPECT_EQ(pager->CurrentPage(), 1);
    Seconds(1);
    EXPECT_FLOAT_EQ(Find("Second")->Position().x, 0);
    pager->GoToNext();
    pager->Reset();
    Frames(1);
    EXPECT_FLOAT_EQ(Find("First")->Position().x, 0);
    pager->highestPage = 0;
    pager->GoToNext();
    Seconds(1);
    EXPECT_THAT(settled, ElementsAre(1, 0));
    pager->highestPage = -1;
    const auto third = Object::New("Third");
    third->Add<CanvasRect>()->SetSize({400, 200});
    pager->AddPage(third);
    pager->GoTo(2);
    pager->GoTo(3);
    Seconds(1);
    EXPECT_THAT(settled, ElementsAre(1, 0, 2));
    EXPECT_EQ(clicks, 1);
}

TEST_F(CanvasControlsTest, WhenOneOfTwoFingersOnAListLiftsTheOtherGoesOnScrolling) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><CanvasImage/><CanvasScrollView content="#List"/>
        <Object name="List"><CanvasRect size="400 2000"/></Object></Object>)");
    const auto point = [&](int finger, PointerPhase phase, float y) {
        Input::AddFingerEvent(finger, phase, {200, y});
        Frames(1);
    };
    const auto draw = [&](int finger, float from, float to) {
        for (float way = 0.1f; way < 1.05f; way += 0.1f)
            point(finger, PointerPhase::Move, Lerp(from, to, way));
        Seconds(0.2);
    };
    const auto list = Find("List");
    SimulatedDevice::I().dotsPerInch = 96; // allows 12 units of slip
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        for (int finger : {0, 1}) point(finger, PointerPhase::Down, 50);
        draw(0, 50, 100);
        draw(1, 50, 100);
        point(1, PointerPhase::Up, 100);
        const float before = list->localPosition.y;
        draw(0, 100, 180);
        EXPECT_GT(list->localPosition.y, before + 60);
        point(0, PointerPhase::Up, 180);
    }
}

TEST_F(CanvasControlsTest, AWheelScrollsAShelfAndTurnsPages) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Pager"><CanvasImage/><CanvasPager content="#Pages"/>
            <Object name="Pages"><CanvasRect anchorMin="0 0" anchorMax="1 1"/>
                <Object><CanvasRect size="400 200"/><CanvasImage/>
                    <CanvasScrollView content="#Row" horizontal="true" vertical="false"/>
                    <Object name="Row"><CanvasRect size="450 200"/></Object></Object>
                <Object><CanvasRect size="400 200"/></Object>
            </Object></Object></Object>)");
    const auto shelf = Find("Row")->Parent()->Get<CanvasScrollView>();
    const auto pager = Find("Pager")->Get<CanvasPager>();
    const auto turn = [this](float notches) {
        Input::TurnWheel({200, 100}, {0, notches}); // 25 units per notch
        Seconds(1);
    };
    shelf->SetPosition({});
    turn(1);
    EXPECT_FLOAT_EQ(shelf->Position().x, 0.5f);
    turn(9);
    EXPECT_FLOAT_EQ(shelf->Position().x, 1);
    EXPECT_EQ(pager->CurrentPage(), 0);
    turn(0.1f);
    EXPECT_EQ(pager->CurrentPage(), 1);
}

TEST_F(CanvasControlsTest, AKeyTapsAButtonUnlessAPageCoversIt) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Veil"><CanvasRect anchorMin="0 0" anchorMax="1 1"/><CanvasImage/><CanvasButton tapKey="Escape"/>
            <Object><CanvasRect size="200 100"/><CanvasImage/></Object></Object></Object>)");
    int taps = 0;
    Find("Veil")->Get<CanvasButton>()->Clicked.Add([&] { ++taps; });
    const auto press = [this] {
        Input::Press({.name = "Escape"});
        Frames(4);
    };
    press();
    EXPECT_EQ(taps, 1);
    const auto panel = Make<Panel>(std::make_shared<PanelSettings>());
    panel->Root()->Add<Element>()->Style().height = 800;
    Frames(1);
    press();
    EXPECT_EQ(taps, 1);
}

TEST_F(CanvasControlsTest, OnlyOneFieldTakesWhatIsTypedOnCanvasesAndPagesTogether) {
    const auto panel = Make<Panel>(std::make_shared<PanelSettings>());
    const auto onPage = panel->Root()->Add<TextField>();
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Name"><CanvasRect size="200 40"/><CanvasImage/><CanvasTextField text="Zi" maxLength="3"/></Object></Object>)");
    const auto field = Find("Name")->Get<CanvasTextField>();
    const auto type = [&](const char* text) {
        Input::Type(text);
        Frames(1);
        return onPage->Text() + "|" + field->Text();
    };
    std::string told;
    field->Changed.Add([&](const std::string& text) { told += text + " "; });
    field->Blurred.Add([&](const std::string& text) { told += text + "."; });
    onPage->Focus();
    EXPECT_EQ(type("a"), "a|Zi");
    Touch({{200, 100}});
    EXPECT_FALSE(onPage->HasFocus());
    EXPECT_EQ(type("m"), "a|Zim");
    EXPECT_EQ(type("o"), "a|Zim") << "there is no room for more";
    onPage->Focus();
    EXPECT_EQ(type("b"), "ab|Zim");
    field->Focus();
    Touch({{200, 190}}); // taps next to the field
    EXPECT_EQ(type("c"), "ab|Zim");
    EXPECT_EQ(told, "Zim Zim.Zim.");

    // Taps next to the field with one finger while another one lifts.
    field->Focus();
    Input::AddFingerEvent(0, PointerPhase::Down, {20, 190});
    Frames(1);
    Input::AddFingerEvent(1, PointerPhase::Down, {200, 190});
    Frames(1);
    Input::AddFingerEvent(0, PointerPhase::Up, {20, 190});
    Frames(1);
    Input::AddFingerEvent(1, PointerPhase::Up, {200, 190});
    Frames(3);
    EXPECT_FALSE(field->IsFocused());

    EXPECT_EQ(field->GetObject()->Copy()->Get<CanvasTextField>()->Text(), "Zim");
    EXPECT_THAT(log, IsEmpty());
}

} // namespace
