#include "app/media/LineFit.h"
#include "app/media/SoundSliderView.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Slider.h"
#include "tests/engine/ui/PageTest.h"

class SoundSliderTest : public PageTest {
protected:
    SoundSliderTest() {
        Sheet(".sound-slider__letters { flex-direction: row } .sound-slider__word { align-self: flex-start }"
              ".grapheme { width: 40px } .slider__handle { width: 60px; height: 60px }"
              "Slider { margin-left: -30px; margin-right: -30px }");
    }
    void Show(const SoundSliderData& data) {
        slider = SoundSliderView::Instantiate();
        slider->SetSoundSliderStyles(data);
        page->Add(slider->Top());
        slider->SetVerticalMargins(0, 0);
        slider->Top()->Style().marginLeft = 60;
        Frames(2);
    }
    void Show(const char* markup) { Show({.graphemeData = GraphemeData::ParseGraphemesFromString(markup)}); }
    // Returns the highlighted letters.
    std::string Lit() {
        std::string lit;
        for (auto& letter : slider->Top()->QAll<Label>("LetterLabel"))
            if (!letter->Parent()->Parent()->HasClass("grapheme--faded")) lit += letter->Text();
        return lit;
    }
    Vector2 HandleMiddle() { return slider->Handle()->PanelBox().Center(); }

    Held<SoundSliderView> slider;
};

TEST_F(SoundSliderTest, LettersLightUpWhenTheHandleReachesThem) {
    struct Case {
        const char* markup;
        float value;
        const char* lit;
    };
    for (auto [markup, value, lit] : std::initializer_list<Case>{
             {"cat", 0, ""},
             {"cat", 0.01f, "c"},
             {"cat", 0.34f, "ca"},
             {"cat", 1.5f, "cat"},
             {"[the]", 0.01f, "the"},
             {"don't", 0.61f, "dont"}, // the apostrophe is a picture, and is read together with the t
             {"hi!", 0.4f, "hi!"},
         }) {
        Show(markup);
        slider->SetProgress(value);
        EXPECT_EQ(Lit(), lit) << markup << " at " << value;
        slider->Top()->RemoveFromParent();
    }
}

TEST_F(SoundSliderTest, TheFriendHoldsHisMouthAsTheLetterIsSaid) {
    Show("am");
    for (auto [value, areLipsClosed] : {std::pair(0.2f, false), {0.8f, true}, {0.3f, false}}) {
        slider->SetProgress(value);
        EXPECT_EQ(slider->Top()->HasClass("sound-slider--humming"), areLipsClosed) << value;
    }
}

TEST_F(SoundSliderTest, OneBarRunsUnderANameWithAnApostrophe) {
    Sheet(".sound-slider__letters { flex-direction: row } .grapheme__letter { position: absolute }");
    Show("[D'Arcy]");
    const auto bars = slider->Top()->QAll("SliderMarker");
    for (auto& bar : bars) EXPECT_EQ(bar->PanelBox().y, bars.front()->PanelBox().y);
}

TEST_F(SoundSliderTest, WholeWordsAreLitFromTheStartAndPartsFollowTheirNeighbours) {
    auto letters = GraphemeData::ParseGraphemesFromString("cat");
    Show({.graphemeData = letters, .type = SoundSliderType::SightWord});
    EXPECT_EQ(Lit(), "cat");
    EXPECT_EQ(slider->Top()->QAll({}, "grapheme--sight-word").size(), 3u);
    slider->SetProgress(0, false);
    EXPECT_EQ(Lit(), "");

    Show({.graphemeData = letters,
          .GraphemeDataPrepend = GraphemeData::ParseGraphemesFromString("un"),
          .GraphemeDataAppend = GraphemeData::ParseGraphemesFromString("s")});
    slider->SetProgress(0.1f);
    EXPECT_EQ(Lit(), "unc");
    slider->SetProgress(1);
    EXPECT_EQ(Lit(), "uncats");
}

TEST_F(SoundSliderTest, TheHandleStaysUnderTheFingerWhateverItsScale) {
    for (float scale : {1.f, 0.5f, 1.6f}) {
        Show("(sh)o[the]");
        slider->SetHandleScale(scale);
        Frames(1);
        const Vector2 grip = Vector2{10, 0} * scale, start = HandleMiddle();
        Touch(PointerPhase::Down, start + grip);
        EXPECT_NEAR(HandleMiddle().x, start.x, 0.01f) << "it doesn't jump, scale " << scale;
        for (float way : {20.f, 50.f, 90.f, 70.f}) {
            Touch(PointerPhase::Move, start + grip + Vector2{way, 0});
            EXPECT_NEAR(HandleMiddle().x, start.x + way, 0.01f) << scale;
        }
        Touch(PointerPhase::Up, start + grip);
        slider->Top()->RemoveFromParent();
    }
}

TEST_F(SoundSliderTest, AnEnlargedHandleStaysClearOfTheLetters) {
    Show("cat");
    const float top = slider->Handle()->PanelBox().y;
    for (float scale : {2.f, 0.5f, 1.f}) {
        slider->SetHandleScale(scale);
        Frames(1);
        EXPECT_NEAR(slider->Handle()->PanelBox().y, top, 0.01f) << scale;
    }
}

TEST_F(SoundSliderTest, AllWordsOfAPageFitIntoIt) {
    auto row = Add("");
    row->Style().flexDirection = FlexDirection::Row;
    row->Style().flexWrap = FlexWrap::Wrap;
    std::vector<Held<SoundSliderView>> sliders;
    for (const char* word : {"a", "jumping", "frogs"}) {
        auto& added = sliders.emplace_back(SoundSliderView::Instantiate());
        added->SetSoundSliderStyles({.graphemeData = GraphemeData::ParseGraphemesFromString(word)});
        row->Add(added->Top());
        added->Top()->Style().flexShrink = 0;
    }
    for (Vector2 room : {Vector2{400, 300}, {200, 300}, {390, 120}}) {
        row->Style().width = room.x;
        Frames(1);
        SoundSliderView::FitInto(room, sliders);
        Frames(1);
        for (auto& each : sliders) {
            const Rect box = each->Top()->Q("RootContainer")->PanelBox();
            EXPECT_LE(box.Right(), room.x + 0.1f);
            EXPECT_LE(box.Bottom(), room.y + 0.1f);
        }
        EXPECT_GT(sliders[0]->Scale(), 0.4f);
    }
}

TEST_F(SoundSliderTest, AGraphemeShowsNothingOfTheFormerOne) {
    struct Case {
        GraphemeData grapheme;
        const char* looks;
    };
    auto view = GraphemeView::Instantiate();
    for (auto& [grapheme, looks] : std::initializer_list<Case>{
             {{.letter = "t", .bottomStyle = GraphemeBottomStyle::Fast},
              "grapheme--semi-tall grapheme--fast "},
             {{.letter = "'"}, "grapheme--flat-right "},
             {{.letter = "B"}, "grapheme--tall "},
             {{.letter = "igh", .topStyle = GraphemeTopStyle::Digraph},
              "grapheme--tall grapheme--has-digraph grapheme--has-digraph--wide "},
             {{.letter = "a"}, ""},
         }) {
        view->SetGraphemeStyles(grapheme);
        std::string now;
        for (auto& look : view->Top()->Classes()) now += look + " ";
        EXPECT_EQ(now, looks);
        EXPECT_EQ(bool(view->Top()->Q({}, "grapheme__apostrophe")), grapheme.letter == "'");
    }
}

TEST(LineFitTest, ThreeWordsTakeTwoLinesWhereThatMakesThemMuchLarger) {
    const LineFit words{.sizes = {{300, 150}, {300, 150}, {300, 150}}, .minScaleOnOneLine = 0.6f};
    EXPECT_NEAR(words.ScaleFor({610, 400}), 1, 0.01f) << "on a tablet";
    EXPECT_NEAR(words.ScaleFor({610, 220}), 0.65f, 0.01f) << "on a phone";
    EXPECT_EQ(LineFit().NarrowestWidth(610), 610) << "a page without words";
}
