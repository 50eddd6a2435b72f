#include "engine/ui/InlineStyle.h"
#include "tests/engine/draw/ShapesTest.h"
#include "tests/engine/ui/PageTest.h"

// Compares the final pixels of a page. Panels draw to a texture the same way as to the screen.
class DrawingTest : public PageTest {
protected:
    DrawingTest() { settings->target = std::make_shared<RenderTexture>(400, 300); }
    ~DrawingTest() override {
        page->Clear();
        settings->target = nullptr;
    }

    Color At(int x, int y) { return PixelAt({float(x), float(y)}, settings->target->AsTarget()); }
    void Expect(int x, int y, Color color) {
        Color is = At(x, y);
        for (auto [found, wanted] :
             {std::pair(is.r, color.r), {is.g, color.g}, {is.b, color.b}, {is.a, color.a}})
            EXPECT_NEAR(found, wanted, 0.01f) << "at " << x << ", " << y;
    }
    bool IsInked(int y, int fromX, int toX) {
        for (int x = fromX; x < toX; ++x)
            if (At(x, y) != Color::Clear()) return true;
        return false;
    }

    Window window{"Pages", Window::Kind::Headless, {64, 64}};
    Painter painter;
};

TEST_F(DrawingTest, BoxesMoveClipFadeAndCoverOneAnother) {
    Sheet(".red { width: 100px; height: 100px; background-color: #f00; overflow: hidden; border-radius: 50% }"
          ".blue { position: absolute; left: 50px; width: 100px; height: 100px; background-color: #00f }"
          ".late { opacity: 0.5; translate: 200px 0; scale: 0.5; transform-origin: 0 0 }"
          ".text { color: #0f0; font-size: 40px; width: 300px; height: 100px; align-items: center }");
    auto red = Add("red"), blue = Add("blue", red), late = Add("blue late");
    Add<Label>("text")->SetText("HHH");
    Frames(1);
    Panels::DrawTextures(painter);
    Expect(25, 50, {1, 0, 0, 1});
    Expect(75, 50, {0, 0, 1, 1});
    Expect(98, 2, Color::Clear());   // rounded corners also clip the content
    Expect(120, 50, Color::Clear()); // and so do straight edges
    Expect(275, 25, {0, 0, 0.5f, 0.5f});
    Expect(275, 60, Color::Clear());
    EXPECT_TRUE(IsInked(125, 100, 200)) << "the text is in the middle";
    EXPECT_FALSE(IsInked(125, 0, 100));

    red->BringToFront();
    late->Style().display = DisplayStyle::None;
    Frames(1);
    Panels::DrawTextures(painter);
    Expect(275, 25, Color::Clear());
    Expect(25, 150, {1, 0, 0, 1});
}

TEST_F(DrawingTest, TextsFollowTheirStyleInABoxThatStays) {
    Sheet(".text { color: #0f0; font-size: 40px; width: 300px; height: 100px } .in { padding-left: 200px } "
          ".low { justify-content: flex-end }");
    const auto text = Add<Label>("text");
    text->SetText("HHH");
    Frames(1);
    for (const char* name : {"in", "low"}) {
        text->AddClass(name);
        Frames(1);
        settings->target->AsTarget().Fill(Color::Clear());
        Panels::DrawTextures(painter);
        EXPECT_FALSE(IsInked(25, 0, 100)) << name;
        text->RemoveClass(name);
        Frames(1);
    }
}

TEST_F(DrawingTest, NoWordOfASentenceIsAloneOnItsLastLine) {
    const auto sentence = Add<Label>("");
    sentence->SetText("One two three four");
    sentence->Style().width = sentence->MeasureText("One two three").x + 1;
    Frames(1);
    EXPECT_FLOAT_EQ(sentence->TextSize().x, sentence->MeasureText("three four").x);
}

// Edges are aligned to whole pixels, except during movement.
TEST_F(DrawingTest, ColorsChangeWhereTheyAre) {
    Sheet(".box { position: absolute; left: 10.4px; width: 20px; height: 20px; background-color: #f00; "
          "transition-duration: 1000ms } .cold { background-color: #00f } .gone { translate: 40px }");
    auto box = Add("box");
    auto edgeAfter = [&](const char* name) {
        Frames(5);
        box->AddClass(name);
        Frames(5);
        settings->target->AsTarget().Fill(Color::Clear());
        Panels::DrawTextures(painter);
        return At(10, 10).a;
    };
    EXPECT_EQ(edgeAfter("cold"), 1);
    EXPECT_LT(edgeAfter("gone"), 1);
}

TEST_F(DrawingTest, PicturesKeepTheirShapeUnlessTheirStyleStretchesThem) {
    Sheet(".box { width: 100px; height: 50px; flex-shrink: 0 } .stretched { background-size: 100% 100% }"
          ".round { width: 60px; border-radius: 50% }");
    const auto square = std::make_shared<RenderTexture>(20, 20);
    const Color red{1, 0, 0, 1};
    square->AsTarget().Fill(red);
    for (const char* classes : {"box", "box stretched", "box round"})
        Add(classes)->Style().backgroundImage = Sprite(square);
    Frames(1);
    Panels::DrawTextures(painter);
    Expect(50, 25, red);
    Expect(10, 25, Color::Clear());
    Expect(10, 75, red);
    Expect(30, 125, red);
    Expect(7, 102, Color::Clear()); // clipped by the rounded corner of its box
}

TEST_F(DrawingTest, APictureStaysUntilTheNextOneIsThere) {
    Sheet(".sign { width: 100px; height: 100px }");
    const auto sign = Add("sign");
    auto shown = [&](int frames) {
        Frames(frames);
        settings->target->AsTarget().Fill(Color::Clear());
        Panels::DrawTextures(painter);
        return At(50, 50);
    };
    sign->Style().backgroundImage = Sprite(LargePicture(Red));
    shown(1);
    EXPECT_EQ(shown(10), Red);
    sign->Style().backgroundImage = Sprite(LargePicture(Green));
    EXPECT_EQ(shown(1), Red);
    EXPECT_EQ(shown(10), Green);

    for (const auto& hidden : {sign, page}) {
        hidden->SetDisplayed(false);
        shown(1);
        sign->Style().backgroundImage = Sprite(LargePicture(Red));
        hidden->SetDisplayed(true);
        EXPECT_EQ(shown(1), Color::Clear()) << "it comes back as something else, not with its old look";
        EXPECT_EQ(shown(10), Red);
    }
}

TEST_F(DrawingTest, PicturesOutOfViewArentLoaded) {
    Sheet(".window { width: 100px; height: 100px; overflow: hidden }"
          ".sign { margin-left: 200px; width: 100px; height: 100px }");
    const auto sign = Add("sign", Add("window"));
    for (int i = 0; i < 3; ++i) {
        sign->Style().backgroundImage = Sprite(LargePicture(Red));
        Frames(1);
        Panels::DrawTextures(painter);
        settings->target->Finish();
    }
    EXPECT_FALSE(Picture::AreLoading());
}
