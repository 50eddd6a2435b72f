#include "app/qvui/TeacherPin.h"
#include "app/qvui/events/LoginEvents.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/TextField.h"
#include "tests/engine/ui/PageTest.h"

class TeacherPinTest : public PageTest {
protected:
    TeacherPinTest() {
        page->Add(Resources::Load<LayoutTemplate>("Layouts/Components/EnterCode")->Instantiate());
        pin = Make<TeacherPin>(page);
        input = page->Q<TextField>("HiddenInput");
        LoginEvents::TeacherPinEntered.Add(*pin,
                                           [this](const std::string& digits) { entered.push_back(digits); });
        pin->ResetAndFocus();
        Frames(1);
    }
    // Shows each box as a character: o is filled, ^ is the next to fill, and . is empty.
    std::string Boxes() {
        std::string all;
        for (auto& box : page->QAll("PseudoInput"))
            all += box->HasClass("enter-code__pseudo-input--has-value") ? 'o'
                   : box->HasClass("pseudo-input--focused")             ? '^'
                                                                        : '.';
        return all;
    }

    Held<TeacherPin> pin;
    Ref<TextField> input;
    std::vector<std::string> entered;
};

TEST_F(TeacherPinTest, BoxesShowWhatIsTyped) {
    struct {
        const char *text, *boxes;
    } steps[] = {
        {"1", "o^...."},    {"12", "oo^..."},     {"12a", "oo^..."},
        {"12a3", "ooo^.."}, {"1", "o^...."},      {"12345678", "o^...."}, // too long, so the old text stays
        {"", "^....."},     {"987654", "oooooo"},
    };
    for (auto& [text, boxes] : steps) {
        input->SetText(text);
        EXPECT_EQ(Boxes(), boxes) << text;
    }
    EXPECT_THAT(entered, testing::ElementsAre("987654"));
    EXPECT_FALSE(input->HasFocus());
}

TEST_F(TeacherPinTest, APageThatHasGoneWantsNoKeyboard) {
    pin->SetInvalid();
    pin->Hide();
    int opened = 0;
    input->On<FocusIn>({}, [&](FocusIn&) { ++opened; });
    Seconds(2);
    EXPECT_EQ(opened, 0);
}

TEST_F(TeacherPinTest, AWrongPinIsShownForASecond) {
    input->SetText("111111");
    pin->SetInvalid();
    input->SetText("222222");
    Seconds(0.9);
    EXPECT_TRUE(page->Q("EnterCodeForm")->HasClass("enter-code--error"));
    EXPECT_EQ(Boxes(), "......");
    Seconds(0.2);
    EXPECT_EQ(Boxes(), "^.....");
    EXPECT_TRUE(input->HasFocus());
    input->SetText("333333");
    EXPECT_THAT(entered, testing::ElementsAre("111111", "333333"));
}
