#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/ListView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ParticleElement.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;

namespace {
class ControlsTest : public EngineTest {
protected:
    ControlsTest() { SimulatedDevice::I().dotsPerInch = 96; }
    void TearDown() override {
        panel = nullptr;
        EngineTest::TearDown();
    }
    // In points from the top left. Here, a point is a pixel.
    static Vector2 OnScreen(Vector2 p) { return {p.x, Screen::Size().y - p.y}; }
    void Down(Vector2 p, int finger = 0) {
        Input::AddFingerEvent(finger, PointerPhase::Down, OnScreen(p)), Frames(2);
    }
    void Move(Vector2 from, Vector2 to, int frames, int finger = 0) {
        for (int i = 1; i <= frames; ++i) {
            const Vector2 place = from + (to - from) * (float(i) / float(frames));
            Input::AddFingerEvent(finger, PointerPhase::Move, OnScreen(place));
            Frames(1);
        }
    }
    void Up(Vector2 p, int finger = 0) {
        Input::AddFingerEvent(finger, PointerPhase::Up, OnScreen(p)), Frames(2);
    }

    static void Fix(const Ref<Element>& element, float width, float height) {
        element->Style().width = width, element->Style().height = height, element->Style().flexShrink = 0.f;
    }

    Held<Panel> panel = Make<Panel>();
    Ref<Element> root = panel->Root();
};
} // namespace

TEST_F(ControlsTest, ASliderFollowsTheFingerThatHoldsItsHandle) {
    auto slider = root->Add<Slider>();
    slider->SetRange(0, 10);
    slider->Style().width = 220.f;
    slider->Handle()->Style().width = 20.f;
    slider->Handle()->Style().height = 20.f;
    std::vector<std::string> heard;
    root->On<ValueChanged<float>>(*slider,
                                  [&](auto& e) { heard.push_back(std::to_string(int(e.newValue))); });
    slider->LetGo.Add(*slider, [&] { heard.push_back("let go"); });
    Frames(2);
    Down({15, 10});
    EXPECT_EQ(slider->Value(), 0) << "a handle does not jump when it is taken";
    Move({15, 10}, {115, 300}, 1);
    Input::AddFingerEvent(1, PointerPhase::Down, OnScreen({200, 10})),
        Frames(2); // a second finger has no effect
    Input::AddFingerEvent(1, PointerPhase::Gone, OnScreen({200, 10})), Frames(2);
    Up({115, 300});
    EXPECT_THAT(heard, ElementsAre("5", "let go"));
    slider->SetValue(5);
    slider->SetValueWithoutEvent(10);
    EXPECT_EQ(heard.size(), 2u);
    EXPECT_EQ(slider->Handle()->PanelBox().x, 200);
}

TEST_F(ControlsTest, AThumbOnASliderLeavesItToTheFingerThatMoves) {
    auto slider = root->Add<Slider>();
    slider->Style().width = 220.f;
    Fix(slider->Handle(), 20, 20);
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        slider->SetValue(0);
        Frames(2);
        Down({15, 10}, 1);
        Down({5, 10});
        Move({5, 10}, {117, 10}, int(rate / 4)); // the first 12 points count as a slip
        EXPECT_NEAR(slider->Value(), 0.5f, 0.01f);
        Up({15, 10}, 1);
        Move({117, 10}, {167, 10}, int(rate / 4));
        EXPECT_NEAR(slider->Value(), 0.75f, 0.01f);
        Up({167, 10});
    }
}

TEST_F(ControlsTest, AScrollViewTakesTheFingerFromWhatIsInIt) {
    auto view = root->Add<ScrollView>();
    view->Style().height = 100.f;
    int clicks = 0;
    for (int i = 0; i < 10; ++i) {
        auto button = view->Content()->Add<Button>();
        button->Style().height = 50.f;
        button->Style().flexShrink = 0.f;
        button->Clicked.Add(*button, [&] { ++clicks; });
    }
    view->SetOffset({0, 9999});
    Frames(2);
    EXPECT_EQ(view->Offset().y, 400) << "as far as there is content";
    view->SetOffset({0, 100});

    Down({10, 70}), Move({10, 70}, {12, 67}, 2), Up({12, 67});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(view->Offset().y, 100) << "a trembling finger taps";

    Down({10, 90}), Move({10, 90}, {10, 40}, 5), Up({10, 40});
    float dragged = view->Offset().y;
    EXPECT_GT(dragged, 130);
    Frames(10);
    EXPECT_GT(view->Offset().y, dragged + 10) << "it goes on by itself";
    Seconds(3);
    float rest = view->Offset().y;
    Frames(10);
    EXPECT_EQ(view->Offset().y, rest);

    view->SetOffset({});
    Down({10, 20}), Move({10, 20}, {10, 90}, 5);
    EXPECT_LT(view->Offset().y, -10) << "elastic";
    Up({10, 90}), Seconds(1);
    EXPECT_EQ(view->Offset().y, 0);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, AFingerScrollsWhileAThumbRestsOnTheList) {
    auto view = root->Add<ScrollView>();
    Fix(view, 300, 200);
    auto button = view->Content()->Add<Button>();
    int clicks = 0;
    button->Clicked.Add(*button, [&] { ++clicks; });
    Fix(button, 300, 2000), Frames(2);

    constexpr int thumb = 1;
    const Vector2 corner{290, 190};
    Down(corner, thumb), Down({10, 150}), Move({10, 150}, {10, 50}, 5);
    EXPECT_NEAR(view->Offset().y, 100, 13);
    Up({10, 50}), Up(corner, thumb), Seconds(3);
    EXPECT_EQ(clicks, 0) << "once the list has scrolled, the thumb doesn't tap either";

    view->SetOffset({});
    Down({10, 150}), Move({10, 150}, {10, 120}, 5), Down(corner, thumb), Move({10, 120}, {10, 50}, 5);
    Up(corner, thumb), Up({10, 50}), Seconds(3);
    EXPECT_EQ(clicks, 0) << "nor does one that comes while it scrolls";

    view->SetOffset({});
    Down(corner, thumb), Move(corner, corner - Vector2{0, 20}, 5, thumb); // moves a little before it rests
    Down({10, 150}), Move({10, 150}, {10, 50}, 5);
    EXPECT_GT(view->Offset().y, 80);
}

TEST_F(ControlsTest, AScrollViewStaysWhereItIsPut) {
    auto view = root->Add<ScrollView>();
    view->Style().height = 100.f;
    auto fill = [&](float height) {
        view->Content()->Clear();
        view->Content()->Add<Element>()->Style().height = height;
    };
    fill(500), Frames(2);
    view->SetOffset({0, 9999}), Frames(1);
    EXPECT_EQ(view->Offset().y, 400) << "as far as there is content";

    root->Style().display = DisplayStyle::None;
    Frames(1);
    fill(1000), view->SetOffset({0, 700}), Frames(3);
    EXPECT_EQ(view->Offset().y, 700) << "hidden, with new content that has no layout yet";
    root->Style().display = DisplayStyle::Flex;
    Frames(2);
    EXPECT_EQ(view->Offset().y, 700);

    Down({10, 90}), Move({10, 90}, {10, 40}, 5);
    float held = view->Offset().y;
    Frames(30), Up({10, 40}), Frames(30);
    EXPECT_NEAR(view->Offset().y, held, 1) << "the finger has stopped before it was lifted";

    auto slider = view->Content()->Add<Slider>();
    slider->Style().height = 50.f, slider->Style().position = PositionStyle::Absolute;
    slider->Style().top = held, slider->Style().width = 200.f;
    Frames(1), Down({10, 20}), Move({10, 20}, {12, 90}, 5), Up({12, 90});
    EXPECT_NEAR(view->Offset().y, held, 1) << "what is in it holds the finger";
}

TEST_F(ControlsTest, ALineShowsWhereAListIsAndHowMuchFollows) {
    auto view = root->Add<ScrollView>();
    Fix(view, 300, 100);
    auto thing = view->Content()->Add<Element>();
    auto thumb = view->Q({}, "scroll-view__thumb");
    Fix(thing, 300, 400), Frames(2);
    EXPECT_EQ(thumb->PanelBox().height, 25);
    EXPECT_EQ(thumb->PanelBox().y, 0);
    view->SetOffset({0, 300}), Frames(1);
    EXPECT_EQ(thumb->PanelBox().Bottom(), 100);
    Fix(thing, 300, 90), Frames(2);
    EXPECT_FALSE(thumb->IsDisplayed());
}

TEST_F(ControlsTest, ScrollViewsWithinEachOtherShareTheFinger) {
    auto page = root->Add<ScrollView>(), shelf = page->Content()->Add<ScrollView>();
    shelf->SetHorizontal(true);
    Fix(page, 300, 200), Fix(shelf, 300, 100), Fix(shelf->Content()->Add<Element>(), 2000, 100);
    auto button = page->Content()->Add<Button>();
    int clicks = 0;
    button->Clicked.Add(*button, [&] { ++clicks; });
    Fix(button, 300, 1000);
    Frames(2);

    Down({100, 50}), Move({100, 50}, {40, 52}, 5), Up({40, 52});
    Seconds(1.5); // still gliding, but out of view
    float along = shelf->Offset().x;
    EXPECT_GT(along, 50);
    Down({100, 90}), Move({100, 90}, {102, 30}, 5);
    EXPECT_GT(page->Offset().y, 30);
    EXPECT_NEAR(shelf->Offset().x, along, 1);
    Up({102, 30}), Seconds(3), page->SetOffset({}), Frames(1);

    Down({290, 150}), Move({290, 150}, {500, 150}, 3), Up({500, 150}); // off the page
    Down({10, 190}), Up({10, 190});
    EXPECT_EQ(clicks, 1) << "the next tap has nothing to do with it";
    EXPECT_EQ(page->Offset().y, 0);

    page->SetOffset({0, 300}), Frames(1);
    Down({10, 190}), Move({10, 190}, {10, 300}, 1);
    Move({10, 300}, {10, 350}, 2), Up({10, 350});
    EXPECT_LT(page->Offset().y, 260) << "a quick finger is out in its first frame";
}

TEST_F(ControlsTest, AWheelScrollsTheInnermostThatCanStillMove) {
    auto ground = root->Add<Element>();
    auto page = ground->Add<ScrollView>(), list = page->Content()->Add<ScrollView>();
    auto shelf = page->Content()->Add<ScrollView>();
    shelf->SetHorizontal(true);
    Fix(ground, 400, 200), Fix(page, 300, 200), Fix(list, 300, 100), Fix(shelf, 300, 300);
    Fix(list->Content()->Add<Element>(), 300, 130), Fix(shelf->Content()->Add<Element>(), 2000, 300);
    Frames(2);
    const float notch = std::min(Screen::Size().x, Screen::Size().y) / 8;
    auto turn = [&](Vector2 place, Vector2 points) {
        Input::TurnWheel(OnScreen(place), points / notch);
        Seconds(1);
        return std::vector{page->Offset().y, list->Offset().y, shelf->Offset().x};
    };
    const auto areAt = [](std::vector<float> offsets) {
        return testing::Pointwise(testing::FloatNear(0.01f), offsets);
    };
    EXPECT_THAT(turn({10, 50}, {0, 20.5f}), areAt({0, 20.5f, 0}))
        << "parts of a notch, as a trackpad makes them";
    EXPECT_THAT(turn({10, 50}, {0, 500}), areAt({0, 30, 0})) << "one turn moves one thing";
    EXPECT_THAT(turn({10, 50}, {0, 40}), areAt({40, 30, 0}));
    EXPECT_THAT(turn({10, 50}, {0, -15}), areAt({40, 15, 0}));
    EXPECT_THAT(turn({10, 150}, {0, 100}), areAt({40, 15, 100})) << "an upright wheel";
    EXPECT_THAT(turn({10, 150}, {-25, 3}), areAt({40, 15, 75}));
    EXPECT_THAT(turn({350, 150}, {0, -10}), areAt({30, 15, 75})) << "on the ground beside the page";
    const auto sheet = root->Add<Element>();
    sheet->Style().position = PositionStyle::Absolute;
    sheet->Style().left = 0.f, sheet->Style().top = 0.f;
    Fix(sheet, 400, 400), Frames(1);
    EXPECT_THAT(turn({350, 150}, {0, -10}), areAt({30, 15, 75})) << "what is covered stays";
}

TEST_F(ControlsTest, AListMakesFewRowsAndSelectsOne) {
    auto list = root->Add<ListView>();
    list->Style().height = 132.f;
    std::vector<std::string> names, heard;
    for (int i = 0; i < 100; ++i) names.push_back("Child " + std::to_string(i));
    int made = 0;
    auto make = [&] {
        ++made;
        auto row = Make<Element>();
        row->Add<Label>()->SetTakesHits(false);
        auto avatar = row->Add<Button>();
        avatar->Style().width = 20.f, avatar->Style().height = 20.f;
        avatar->On<PointerUp>({}, [&](PointerUp& event) { event.Stop(), heard.push_back("avatar"); });
        return row;
    };
    auto bind = [&](Element& row, size_t index) { row.Q<Label>()->SetText(names[index]); };
    list->SetRows(make, bind);
    list->SetCount(names.size());
    list->RowSelected.Add(*list, [&](size_t index) {
        heard.push_back(names[index]);
        if (index == 50) list->ClearSelection();
    });
    auto textAt = [&](float y) {
        auto row = panel->ElementAt({500, y});
        return row && row->HasClass("list-view__row") ? row->Q<Label>()->Text() : "";
    };
    Frames(2);
    list->SetOffset({0, 50 * 66}), Frames(1);
    EXPECT_EQ(textAt(10), "Child 50");
    EXPECT_EQ(textAt(130), "Child 51");
    EXPECT_LE(made, 4);

    auto tap = [&](Vector2 at) { Down(at), Up(at); };
    tap({500, 10}), tap({500, 10}), tap({500, 70}), tap({500, 70});
    EXPECT_THAT(heard, ElementsAre("Child 50", "Child 50", "Child 51"));
    heard.clear();
    tap({5, 30});
    Down({500, 100}), Move({500, 100}, {500, 60}, 4), Up({500, 60}), Seconds(2);
    EXPECT_THAT(heard, ElementsAre("avatar")) << "a finger that scrolls selects nothing";

    names = {"Mia"};
    list->SetCount(1), Frames(2);
    EXPECT_EQ(textAt(10), "Mia");
    EXPECT_EQ(textAt(80), "");
}

TEST_F(ControlsTest, ATextFieldIsTypedInto) {
    auto field = root->Add<TextField>();
    field->Style().width = 100.f;
    field->SetMaxLength(12);
    std::vector<std::string> heard;
    field->On<ValueChanged<std::string>>(*field, [&](auto& e) {
        heard.push_back(e.newValue);
        if (e.newValue == "no") field->SetText("yes");
    });
    Frames(2);
    Input::Type("lost"), Frames(1);
    Down({5, 10}), Up({5, 10});
    EXPECT_TRUE(SimulatedDevice::I().isKeyboardOpen);

    auto press = [&](const char* key, bool shift = false, bool control = false) {
        Input::Press({.name = key, .shift = shift, .control = control}), Frames(1);
    };
    Input::Type("cafe\u0301s"), Frames(1); // the accent is a separate character
    press("Left"), press("Backspace");
    EXPECT_EQ(field->Text(), "cafs") << "a letter goes with its accent";
    press("Home"), press("Right", true), press("Right", true), press("X", false, true);
    EXPECT_EQ(field->Text(), "fs");
    EXPECT_EQ(SimulatedDevice::I().clipboard, "ca");
    press("End"), press("V", false, true), press("V", false, true);
    EXPECT_EQ(field->Text(), "fscaca");
    field->ReplaceSelection("<b>\nand more</b>");
    EXPECT_EQ(field->Text(), "fscaca<b>and") << "one line, of this many letters";
    press("A", false, true);
    heard.clear();
    Input::Type("no"), Frames(1);
    EXPECT_THAT(heard, ElementsAre("no", "yes"));
    field->SetKeyboard(KeyboardKind::Email);
    Input::Type(" @ home.example"), Frames(1);
    EXPECT_EQ(field->Text(), "yes@home.exa") << "an address has no spaces";
    field->SetEditable(false);
    press("Backspace");
    EXPECT_EQ(field->Text(), "yes@home.exa");
    field->SetEnabled(false);
    Frames(1);
    EXPECT_FALSE(SimulatedDevice::I().isKeyboardOpen);
}

TEST_F(ControlsTest, ATextFieldOfSeveralLinesWrapsBreaksAndScrolls) {
    auto field = root->Add<TextField>();
    field->SetLines(2);
    field->Style().width = root->Add<Label>()->MeasureText("one two").x + 10;
    field->Focus();
    Frames(2);
    float line = field->Box().height / 2;
    auto press = [&](const char* key) { Input::Press({.name = key}), Frames(1); };

    Input::Type("one two three"), press("Return"), Input::Type("four"), Frames(1);
    EXPECT_EQ(field->Text(), "one two three\nfour");
    EXPECT_EQ(field->Box().height, 2 * line);
    Down({2, line / 2}), Up({2, line / 2});
    EXPECT_EQ(field->Caret(), 8u) << "the first line has gone up, and 'three' is there";
    press("Up"), press("Delete"), press("Down"), press("Down"), press("Delete");
    EXPECT_EQ(field->Text(), "ne two three\nour");
}

TEST_F(ControlsTest, AToggleTurnsWithATap) {
    auto toggle = root->Add<Toggle>();
    toggle->Style().height = 50.f;
    int heard = 0;
    toggle->On<ValueChanged<bool>>(*toggle, [&](auto&) { ++heard; });
    Frames(2);
    Down({5, 10}), Up({5, 10});
    EXPECT_TRUE(toggle->IsOn());
    toggle->Set(true);
    toggle->SetWithoutEvent(false);
    EXPECT_EQ(heard, 1);
}

TEST_F(ControlsTest, AValueThatAHandlerChangesIsReportedAfterTheFirstOne) {
    std::string heard;
    auto toggle = root->Add<Toggle>();
    toggle->On<ValueChanged<bool>>({}, [&](auto& event) {
        heard += "toggle(";
        if (event.newValue) toggle->Set(false);
        heard += ") ";
    });
    auto slider = root->Add<Slider>();
    slider->On<ValueChanged<float>>({}, [&](auto& event) {
        heard += "slider(";
        if (event.newValue == 1) slider->SetValue(0.5f);
        heard += ") ";
    });
    toggle->Set(true);
    slider->SetValue(1);
    EXPECT_EQ(heard, "toggle() toggle() slider() slider() ");

    auto field = root->Add<TextField>();
    field->On<ValueChanged<std::string>>({}, [&](auto&) { root->Clear(); });
    field->Focus();
    Input::Type("1234"), Frames(1);
    EXPECT_FALSE(field) << "it has gone with its page";
}

TEST_F(ControlsTest, AFieldOnAScrollingPageIsFocusedByATapAndSelectsAlongItsText) {
    auto view = root->Add<ScrollView>();
    view->Style().height = 100.f;
    auto field = view->Content()->Add<TextField>();
    auto below = view->Content()->Add<Button>();
    below->Style().height = 400.f;
    field->SetKeyboard(KeyboardKind::Email);
    field->SetText("wéeks");
    Frames(2);
    auto at = [&](const char* text) { return below->MeasureText(text).x; };

    Down({5, 15}), Move({5, 15}, {7, 1}, 3), Up({7, 1}), Seconds(2);
    EXPECT_FALSE(field->HasFocus()) << "the finger scrolled";
    view->SetOffset({});
    Down({at("wé"), 10}), Move({at("wé"), 10}, {at("wée"), 10}, 3), Up({at("wée"), 10}), Seconds(1);
    EXPECT_EQ(field->Selection(), "") << "a finger slips while it taps";
    Down({at("wé"), 10}), Move({at("wé"), 10}, {at("wéek"), 12}, 3);
    EXPECT_EQ(field->Selection(), "ek");
    Up({300, 90});
    EXPECT_TRUE(field->HasFocus());
    EXPECT_EQ(SimulatedDevice::I().keyboardKind, KeyboardKind::Email);
    SimulatedDevice::I().CloseKeyboard();
    Screen::Turn(ScreenOrientation::Portrait), Frames(2);
    EXPECT_TRUE(SimulatedDevice::I().isKeyboardOpen) << "again after a rotation";

    // The page may move when the keyboard closes. The tap must still reach its target.
    int clicks = 0;
    below->Clicked.Add(*below, [&] { ++clicks; });
    field->On<FocusOut>(*field, [&](FocusOut&) { below->Style().top = 300; });
    Down({50, 60}), Frames(5), Up({50, 60});
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(field->HasFocus());
}

TEST_F(ControlsTest, AListThatScrollsToShowAFieldKeepsTheFinger) {
    auto view = root->Add<ScrollView>();
    view->Style().height = 100.f;
    auto field = view->Content()->Add<TextField>();
    view->Content()->Add<Element>()->Style().height = 400.f;
    field->On<FocusIn>({}, [&](FocusIn&) { view->SetOffset({0, 50}); });
    Frames(2);
    Down({5, 10}), Move({5, 10}, {60, 10}, 3);
    EXPECT_TRUE(field->HasFocus());
    EXPECT_TRUE(view->HoldsPointer(0));
}

TEST_F(ControlsTest, ASafeAreaKeepsItsContentFromTheEdges) {
    auto area = root->Add<SafeArea>();
    Screen::Turn(ScreenOrientation::LandscapeLeft);
    Frames(2);
    SimulatedDevice::I().safeAreaInsets = {.top = 40, .bottom = 20}; // in portrait orientation
    Frames(2);
    Vector2 size = Screen::Size();
    EXPECT_EQ(area->Content()->PanelBox(), (Rect{40, 0, size.x - 60, size.y}));
    area->IgnoreLeft(true);
    panel->Update();
    EXPECT_EQ(area->Content()->PanelBox().x, 0);

    // If a page is drawn to a texture, its settings provide the safe area.
    auto settings = std::make_shared<PanelSettings>();
    settings->referenceSize = {100, 100};
    settings->target = std::make_shared<RenderTexture>(200, 200);
    settings->safeAreaInsets = {.right = 30};
    panel->SetSettings(settings);
    Frames(2);
    EXPECT_EQ(area->Content()->PanelBox(), (Rect{0, 0, 85, 100}));
}

TEST_F(ControlsTest, ParticlesPlayWhenTheyAreShown) {
    auto stars = root->Add<ParticleElement>();
    stars->Effect() = {};
    stars->Effect().rate = 50;
    stars->Effect().duration = 0.5f;
    stars->Effect().life = {0.2f, 0.2f};
    stars->playsByItself = true;
    auto show = [&](bool on) { root->Style().display = on ? DisplayStyle::Flex : DisplayStyle::None; };
    show(false), Frames(3);
    EXPECT_FALSE(stars->IsPlaying());
    show(true), Frames(3);
    EXPECT_TRUE(stars->IsPlaying());
    Seconds(0.8);
    EXPECT_FALSE(stars->IsPlaying());
    show(false), Frames(1), show(true), Frames(3);
    EXPECT_FALSE(stars->IsPlaying()) << "it has played";
    stars->restartsWhenShown = true;
    show(false), Frames(1), show(true), Frames(3);
    EXPECT_TRUE(stars->IsPlaying());
    stars->Stop(), Seconds(0.3);
    EXPECT_FALSE(stars->IsPlaying());
}
