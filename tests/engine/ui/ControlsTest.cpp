#include "engine/device/PretendedDevice.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;

namespace {
class ControlsTest : public EngineTest {
protected:
    void TearDown() override {
        panel = nullptr;
        EngineTest::TearDown();
    }
    // In points from the top left, as the panel has one for each pixel.
    static Vector2 Screen(Vector2 p) { return {p.x, 768 - p.y}; }
    void Down(Vector2 p) { Input::Point(0, PointerPhase::Down, Screen(p)), Frames(2); }
    void Move(Vector2 from, Vector2 to, int frames) {
        for (int i = 1; i <= frames; ++i) {
            Input::Point(0, PointerPhase::Move, Screen(from + (to - from) * (float(i) / float(frames))));
            Frames(1);
        }
    }
    void Up(Vector2 p) { Input::Point(0, PointerPhase::Up, Screen(p)), Frames(2); }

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
    root->On<ValueChanged<float>>(*slider, [&](auto& e) { heard.push_back(std::to_string(int(e.now))); });
    slider->On<CaptureLost>(*slider, [&](CaptureLost&) { heard.push_back("let go"); });
    Frames(2);
    Down({15, 10});
    EXPECT_EQ(slider->Value(), 0) << "a handle does not jump when it is taken";
    Move({15, 10}, {115, 300}, 1);
    Up({115, 300});
    EXPECT_THAT(heard, ElementsAre("5", "let go"));
    slider->SetValue(5);
    slider->SetValueWithoutEvent(10);
    EXPECT_EQ(heard.size(), 2u);
    EXPECT_EQ(slider->Handle()->PanelBox().x, 200);
}

TEST_F(ControlsTest, AScrollViewTakesTheFingerFromWhatLiesInIt) {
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

TEST_F(ControlsTest, ATextFieldIsTypedInto) {
    auto field = root->Add<TextField>();
    field->Style().width = 100.f;
    field->SetMaxLength(12);
    std::vector<std::string> heard;
    field->On<ValueChanged<std::string>>(*field, [&](auto& e) {
        heard.push_back(e.now);
        if (e.now == "no") field->SetText("yes");
    });
    Frames(2);
    Input::Type("lost"), Frames(1);
    Down({5, 10}), Up({5, 10});
    EXPECT_TRUE(PretendedDevice::I().isKeyboardOpen);

    auto press = [&](const char* key, bool shift = false, bool control = false) {
        Input::Press({.name = key, .shift = shift, .control = control}), Frames(1);
    };
    Input::Type("cafe\u0301s"), Frames(1); // the accent is a letter of its own
    press("Left"), press("Backspace");
    EXPECT_EQ(field->Text(), "cafs") << "a letter goes with its accent";
    press("Home"), press("Right", true), press("Right", true), press("X", false, true);
    EXPECT_EQ(field->Text(), "fs");
    EXPECT_EQ(PretendedDevice::I().clipboard, "ca");
    press("End"), press("V", false, true), press("V", false, true);
    EXPECT_EQ(field->Text(), "fscaca");
    field->Paste("<b>\nand more</b>");
    EXPECT_EQ(field->Text(), "fscaca<b>and") << "one line, of so many letters";
    press("A", false, true);
    heard.clear();
    Input::Type("no"), Frames(1);
    EXPECT_THAT(heard, ElementsAre("no", "yes"));
    field->SetEditable(false);
    press("Backspace");
    EXPECT_EQ(field->Text(), "yes");
    field->SetEnabled(false);
    Frames(1);
    EXPECT_FALSE(PretendedDevice::I().isKeyboardOpen);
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
