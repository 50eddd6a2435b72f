#include "engine/device/SimulatedDevice.h"
#include "engine/input/Input.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include "tests/engine/ui/PageTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {
class KeysTest : public PageTest {
protected:
    // Covers the page with a sheet that has a card in its middle.
    Ref<Element> AddSheet(const std::string& name, const std::string& key) {
        auto sheet = Add("sheet");
        sheet->tapKey = key;
        Add("card", sheet);
        sheet->On<Click>(*sheet, [this, name, ground = Ref<Element>(sheet)](Click& click) {
            heard.push_back(click.target == ground ? name : "the card of " + name);
        });
        return sheet;
    }
    std::vector<std::string> Press(const std::string& key, bool shift = false) {
        Seconds(1); // until everything opened by the last key responds
        Input::Press({.name = key, .shift = shift});
        Frames(4);
        return std::exchange(heard, {});
    }

    std::vector<std::string> heard;
};
} // namespace

TEST_F(KeysTest, AKeyTapsWhatAFingerCouldTap) {
    Sheet(".sheet { position: absolute; inset: 0; } .card { margin: 60px 100px; height: 180px; }"
          ".reach { position: absolute; inset: -20px; }");
    auto save = Add<Button>("");
    save->SetText("Save");
    Add("reach", save); // enlarges the touch area for children's fingers
    save->tapKey = "Return";
    save->Clicked.Add(*save, [this] { heard.push_back("saved"); });
    auto beside = AddSheet("a page beside the screen", "Return");
    beside->Style().left = Length::Percent(100), beside->Style().right = Length::Percent(-100);
    EXPECT_THAT(Press("Return"), ElementsAre("saved"));
    EXPECT_THAT(Press("Escape"), IsEmpty());
    save->SetEnabled(false);
    EXPECT_THAT(Press("Return"), IsEmpty());
    save->SetEnabled(true);

    AddSheet("the first", "Escape");
    auto second = AddSheet("the second", "Escape"), question = AddSheet("the question", "");
    EXPECT_THAT(Press("Escape"), IsEmpty()) << "the question wants an answer";
    question->SetDisplayed(false);
    EXPECT_THAT(Press("Escape"), ElementsAre("the second"));
    second->SetDisplayed(false);
    EXPECT_THAT(Press("Escape"), ElementsAre("the first"));
    EXPECT_THAT(Press("Return"), IsEmpty()) << "the button is below";
}

TEST_F(KeysTest, PressingAKeyTwiceMeansTheSameThingTwice) {
    Sheet(".button { width: 60px; height: 40px; }");
    const auto addPage = [this](const std::string& name) {
        auto next = Add<Button>("button");
        next->tapKey = "Return";
        next->Clicked.Add(*next, [this, name, next = Ref<Button>(next)] {
            heard.push_back(name);
            next->SetDisplayed(false);
        });
        return next;
    };
    addPage("second")->Style().left = 200;
    addPage("first");
    EXPECT_THAT(Press("Return"), ElementsAre("first"));
    Input::Press({.name = "Return"});
    Frames(4);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_THAT(Press("Return"), ElementsAre("second"));
}

TEST_F(KeysTest, ReturnGoesOnFromAFieldAndEndsNothingElse) {
    auto name = Add<TextField>("");
    auto save = Add<Button>("");
    save->SetText("Save");
    save->tapKey = "Return";
    save->Clicked.Add(*save, [&] { heard.push_back(name->Text()); });
    name->Focus();
    Input::Type("Nora"), Frames(1);
    EXPECT_THAT(Press("Return"), ElementsAre("Nora"));
    EXPECT_FALSE(name->HasFocus());

    save->SetEnabled(false);
    name->Focus();
    Press("Return");
    EXPECT_TRUE(name->HasFocus()) << "there is something to correct";
    SimulatedDevice::I().keyboardHeight = 100;
    Press("Return");
    EXPECT_FALSE(name->HasFocus()) << "a keyboard on the screen has covered the page";
}

TEST_F(KeysTest, TabLeadsToAllFieldsThatCanBeReached) {
    Sheet(".below { height: 400px; flex-shrink: 0; } .window { height: 50px; }"
          ".page { position: absolute; left: 0; right: 0; bottom: 0; height: 100px; }");
    std::vector<Ref<Element>> fields{Add<TextField>("")};
    auto window = Add<ScrollView>("window");
    Add("below", window->Content());
    fields.push_back(Add<TextField>("", window->Content()));
    Add<TextField>("", Add("page"));                                                // the last page covers it
    Add<TextField>("", Add("page"))->Parent()->Style().left = Length::Percent(100); // off the screen
    fields.push_back(Add<TextField>("", Add("page")));
    fields.push_back(nullptr);
    for (const auto& field : fields) {
        Press("Tab");
        EXPECT_EQ(Pointers::Focused(), field);
    }
    for (size_t i = fields.size() - 1; i-- > 0;) {
        Press("Tab", true);
        EXPECT_EQ(Pointers::Focused(), fields[i]);
    }
}

TEST_F(KeysTest, ADoubleClickSelectsAWord) {
    auto field = Add<TextField>("");
    field->SetText("Don't rub it!");
    Frames(2);
    const auto clickOn = [&](const char* before) {
        const Vector2 at{field->PanelBox().x + Add<Label>("")->MeasureText(before).x + 2, 10};
        Tap(at), Tap(at);
        Seconds(1);
        return field->Selection();
    };
    EXPECT_EQ(clickOn("Do"), "Don't");
    EXPECT_EQ(clickOn("Don't ru"), "rub");
    EXPECT_EQ(clickOn("Don't rub it!"), "");
    Tap({5, 10}), Seconds(1), Tap({5, 10});
    EXPECT_EQ(field->Selection(), "") << "two separate clicks";
}
