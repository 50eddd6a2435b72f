#include "app/media/Textbox.h"
#include "app/media/ButtonSound.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"
#include "tests/engine/ui/PageTest.h"

class TextboxTest : public PageTest {
protected:
    TextboxTest() {
        Sheet(".textbox__line { flex-direction: row } .sound-button { height: "
              "40px }");
        box = Textbox::Instantiate();
        page->Add(box->Top());
    }
    Held<Textbox> box;
};

TEST_F(TextboxTest, EachLineIsARow) {
    box->BuildTextbox("[m] is for [a_long]\n[[Softly]]");
    Frames(1);
    auto lines = box->Top()->Q("ElementContainer");
    ASSERT_EQ(lines->ChildCount(), 2u);
    EXPECT_EQ(lines->Child(0)->QAll("SoundButtonTemplate").size(), 2u);
    EXPECT_EQ(box->GetAllLabelTexts(), (std::vector<std::string>{"m", "is for", "a", "Softly"}));
    EXPECT_TRUE(box->GetFirstLabelWithCharacter("S")->HasClass("text-coal-fifty"));

    box->Clear();
    box->BuildTextboxGraphemeMarkup("(sh)ip/[the] end");
    EXPECT_EQ(box->GetAllLabelTexts(), std::vector<std::string>{"ship\nthe end"});
}

TEST_F(TextboxTest, AFullStopStaysBesideItsButton) {
    Sheet(".textbox__line { flex-direction: row; flex-wrap: wrap } .textbox__joined { flex-direction: row }");
    box->BuildTextbox("Hum [mmm]. Now sing it!");
    EXPECT_EQ(box->GetAllLabelTexts(), (std::vector<std::string>{"Hum", "m", ".", "Now sing it!"}));
    for (float width : {400.f, 60.f}) {
        box->Top()->Style().width = width;
        Frames(1);
        const Rect button = box->Top()->Q("SoundButtonTemplate")->PanelBox();
        const Rect stop = box->GetFirstLabelWithCharacter(".")->PanelBox();
        EXPECT_NEAR(stop.x, button.Right(), 1) << width;
        EXPECT_LT(stop.y, button.Bottom()) << width;
    }
}

TEST_F(TextboxTest, AButtonSoundsWhereverTheFingerLifts) {
    std::string heard;
    LessonEvents::PlayOneShot.Add(*page, [&](SoundFileType sound) { heard += EnumName(sound); });
    box->BuildTextbox("[sss]");
    Frames(1);
    auto button = box->Top()->Q("SoundButtonTemplate");
    EXPECT_EQ(button->Q<Label>()->Text(), "s");
    EXPECT_TRUE(button->HasClass("sound-button--has-triple-letters"));
    const Vector2 middle = button->PanelBox().Center();
    Touch(PointerPhase::Down, middle);
    EXPECT_TRUE(button->HasClass("sound-button--active"));
    Touch(PointerPhase::Up, middle + Vector2{0, 200});
    EXPECT_FALSE(button->HasClass("sound-button--active"));
    EXPECT_EQ(heard, "Sss");
}

TEST_F(TextboxTest, TapsBesideAButtonGoToWhatIsBelow) {
    Sheet(".fullscreen { position: absolute; inset: 0 }");
    int taps = 0;
    Add<Button>("fullscreen")->Clicked.Add([&] { ++taps; });
    auto hint = Add("fullscreen");
    hint->SetTakesHits(false);
    const auto views = Textbox::AddHint(TextboxData::ParseSoundButtonsAndGreyText("It says [m]"), hint);
    Frames(1);
    Tap(hint->Q<Label>()->PanelBox().Center());
    EXPECT_EQ(taps, 1);
    Tap(hint->Q("SoundButtonTemplate")->PanelBox().Center());
    EXPECT_EQ(taps, 1);
}

TEST_F(TextboxTest, AButtonShowsTheNewestLettersAlone) {
    auto button = ButtonSound::Instantiate();
    page->Add(button->Top());
    for (const char* letters : {"sh", "m"}) {
        button->ShowLetters(GraphemeData::ParseGraphemesFromString(letters));
        Frames(1);
        std::string seen;
        for (auto& label : button->Top()->QAll("LetterLabel"))
            if (label->IsDisplayed()) seen += static_cast<Label&>(*label).Text();
        EXPECT_EQ(seen, letters);
    }
}

TEST_F(TextboxTest, TheLargestSizeThatFitsAcrossAndDown) {
    box->BuildTextbox("Zez");
    Frames(1);
    auto largest = [&](const char* text, float height, int lines) {
        return box->GetLargestSizeThatFits({"Zez", text}, {40, 20, 30}, height, lines);
    };
    EXPECT_EQ(largest("a", 100, 2), 40);
    EXPECT_EQ(largest("a", 80, 2), 30);
    EXPECT_EQ(largest("a", 10, 2), 20);
    EXPECT_EQ(largest("so many words that forty points are too large", 100, 1), 20);
}
