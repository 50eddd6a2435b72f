#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasMask.h"
#include "engine/canvas/CanvasShadow.h"
#include "engine/canvas/CanvasText.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "tests/engine/PixelAt.h"
#include "tests/engine/canvas/CanvasPage.h"

using namespace testing;

namespace {

class CanvasTest : public CanvasPage {
protected:
    CanvasTest() { Display::Open("World", Window::Kind::Headless, {400, 200}); }
    ~CanvasTest() override {
        MainLoop::Close();
        Display::Close();
    }
    // The first letter of the color at a point of the screen, from the upper left.
    char At(int x, int y) {
        const Color is = PixelAt({float(x), float(y)});
        return is.r > 0.8f ? 'r' : is.g > 0.8f ? 'g' : is.b > 0.8f ? 'b' : '-';
    }
    std::string Row(int y) {
        Display::Draw();
        std::string row;
        for (int x = 15; x < 400; x += 20) row += At(x, y);
        return row;
    }
};

TEST_F(CanvasTest, PartsAreDrawnInTheOrderOfTheTree) {
    Open(R"(<Object>
        <Canvas referenceSize="400 200"/>
        <Object name="Ground"><CanvasImage color="#ff0000"/></Object>
        <Object name="Card" position="0 0 5"><CanvasRect size="200 100"/><CanvasImage color="#00ff00"/></Object>
        <Object name="Window"><CanvasRect size="40 200"/><CanvasMask/>
            <Object name="Wide"><CanvasRect size="300 60"/><CanvasMask/>
                <Object name="Wider"><CanvasRect size="400 100"/><CanvasImage color="#0000ff"/></Object>
            </Object>
        </Object>
    </Object>)");
    EXPECT_EQ(Row(100), "rrrrrggggbbggggrrrrr");
    EXPECT_EQ(Row(60), "rrrrrggggggggggrrrrr"); // shows a mask within a mask
    Frames(1);
    EXPECT_FALSE(Display::Draw()); // nothing has changed, so nothing is redrawn

    Find("Card")->SetSiblingIndex(0);
    EXPECT_EQ(Row(100), "rrrrrrrrrbbrrrrrrrrr");

    // A canvas with its own order is drawn separately from its parent, and isn't clipped by the parent's
    // masks.
    Find("Wider")->Add<Canvas>()->hasOwnOrder = true;
    EXPECT_EQ(Row(60), "bbbbbbbbbbbbbbbbbbbb");
    Find("Wider")->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(Row(100), "rrrrrrrrrrrrrrrrrrrr");
}

// Each image fills a centered rectangle of 200 by 100. The test checks a row near its middle and one near its
// lower edge.
TEST_F(CanvasTest, ImagesShowAsMuchAsTheyAreFilled) {
    const auto stripes = std::make_shared<RenderTexture>(30, 10); // red, green, red
    std::vector<uint8_t> pixels;
    for (int i = 0; i < 300; ++i) {
        const bool isGreen = i % 30 / 10 == 1;
        pixels.insert(pixels.end(), {uint8_t(isGreen ? 0 : 255), uint8_t(isGreen ? 255 : 0), 0, 255});
    }
    stripes->Write(pixels);
    struct Case {
        const char *image, *inside, *below;
        bool isStriped = false;
    };
    for (const Case& c : {
             Case{R"(fillKind="Horizontal" fill="0.7")", "-----rrrrrrr--------", "-----rrrrrrr--------"},
             Case{R"(fillKind="Vertical" fill="0.5")", "--------------------", "-----rrrrrrrrrr-----"},
             Case{R"(fillKind="Radial" fill="0.25")", "----------rrrrr-----", "--------------------"},
             Case{"", "-----rrrgggrrrr-----", "--------------------", true},
             Case{R"(stretches="true")", "-----rrrgggrrrr-----", "-----rrrgggrrrr-----", true},
             Case{R"(slices="10 0 10 0")", "-----gggggggggr-----", "-----gggggggggr-----", true},
             Case{R"(fillKind="Horizontal" fill="0.4")", "-----rrrg-----------", "--------------------",
                  true},
         }) {
        Open(std::string(
                 R"(<Object><Canvas referenceSize="400 200"/><Object name="Image"><CanvasRect size="200 100"/>
            <CanvasImage )") +
             c.image + "/></Object></Object>");
        const auto image = Find("Image")->Get<CanvasImage>();
        if (c.isStriped)
            image->sprite = Sprite(stripes);
        else
            image->color = {1, 0, 0, 1};
        EXPECT_EQ(Row(80), c.inside) << c.image;
        EXPECT_EQ(Row(140), c.below) << c.image;
        page->Destroy();
        Frames(1);
    }
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Image"><CanvasRect size="200 100"/>
        <CanvasShadow color="#0000ff" offset="40 -40"/><CanvasImage color="#00ff00"/></Object></Object>)");
    EXPECT_EQ(Row(120), "-----ggggggggggbb---");
    Find("Image")->Get<CanvasShadow>()->SetEnabled(false);
    EXPECT_EQ(Row(120), "-----gggggggggg-----");
}

TEST_F(CanvasTest, AnImageWithoutAPictureIsPaintedByItsMaterialEvenIfItHasSlices) {
    Open(R"(<Object><Canvas referenceSize="400 200"/><Object name="Image"><CanvasRect size="200 100"/>
        <CanvasImage slices="10 0 10 0"/></Object></Object>)");
    Find("Image")->Get<CanvasImage>()->material =
        std::make_shared<Material>("vec4 Paint(vec2 uv) { return vec4(0, 1, 0, 1); }");
    EXPECT_EQ(Row(80), "-----gggggggggg-----");
}

TEST_F(CanvasTest, ACanvasFillsTheScreenWhereverItsCameraIs) {
    Open(R"(<Object><Canvas referenceSize="200 200" match="1"/>
        <Object name="Dot"><CanvasRect anchorMin="1 1" anchorMax="1 1" pivot="1 1" size="20 20"/></Object>
    </Object>)");
    const auto dot = Find("Dot")->Get<CanvasRect>();
    for (Vector2 at : {Vector2{}, Vector2{30, 7}}) {
        Camera::Main()->GetObject()->SetPosition({at, -10});
        Frames(1);
        EXPECT_EQ(dot->FromScreen({400, 200}), Vector2());
        EXPECT_TRUE(dot->Contains(Camera::Main()->ScreenToWorld({390, 190}).Flat()));
        EXPECT_FALSE(dot->Contains(Camera::Main()->ScreenToWorld({370, 190}).Flat()));
    }
    Display::Resize({200, 400});
    Frames(1);
    EXPECT_EQ(page->Get<Canvas>()->Size(), Vector2(100, 200));
    EXPECT_EQ(dot->GetObject()->localPosition.Flat(), Vector2(50, 100));
}

TEST_F(CanvasTest, TextsWhoseLettersChangePlacesAreDrawnAgain) {
    Open(R"(<Object><Canvas referenceSize="400 200"/>
        <Object name="Words"><CanvasText text="This beg bat hut" fontSize="20"/></Object></Object>)");
    Display::Draw();
    Find("Words")->Get<CanvasText>()->text = "This bet bag hug";
    EXPECT_TRUE(Display::Draw());
}

TEST_F(CanvasTest, FingersReachWhatIsDrawnOnTop) {
    Open(R"(<Object>
        <Canvas referenceSize="400 200"/>
        <Object name="Sheet"><CanvasRect size="400 100"/><CanvasImage/><CanvasButton/>
            <Object name="Left" position="-100 0"><CanvasRect size="100 50"/><CanvasImage/><CanvasButton/>
                <Object name="Label"><CanvasText text="Go"/></Object>
            </Object>
            <Object name="Window" position="100 0"><CanvasRect size="50 50"/><CanvasMask/>
                <Object name="Right"><CanvasRect size="100 50"/><CanvasImage/><CanvasButton/></Object>
            </Object>
        </Object>
    </Object>)");
    std::string clicked;
    for (const auto& button : page->GetAllBelow<CanvasButton>())
        button->Clicked.Add([&clicked, button] { clicked += button->GetObject()->name + " "; });
    const auto tap = [&](Vector2 at) {
        for (PointerPhase phase : {PointerPhase::Down, PointerPhase::Up}) {
            Input::AddFingerEvent(0, phase, at);
            Frames(1);
        }
        return std::exchange(clicked, "");
    };
    EXPECT_EQ(tap({100, 100}), "Left ");
    EXPECT_EQ(tap({300, 100}), "Right ");
    EXPECT_EQ(tap({340, 100}), "Sheet "); // the rest of the button is masked
    EXPECT_EQ(tap({200, 180}), "");
    EXPECT_TRUE(Input::IsOverUi({100, 100}));

    // An object in the world can be in front of the canvas or behind it.
    const auto stone = Object::New("Stone")->Add<BoxCollider>();
    stone->size = {100, 100};
    const auto picture = stone->GetObject()->Add<SpriteRenderer>();
    EXPECT_EQ(tap({100, 100}), "Left ");
    picture->order = 1;
    EXPECT_EQ(tap({100, 100}), "");
    stone->GetObject()->Destroy();

    Find("Left")->localScale = {0, 1, 0}; // shrunk to nothing
    EXPECT_EQ(tap({100, 100}), "Sheet ");
    Find("Left")->localScale = {1, 1, 0};
    const auto group = Find("Left")->Add<CanvasGroup>();
    group->interactable = false;
    EXPECT_EQ(tap({100, 100}), "");
    group->blocksHits = false;
    EXPECT_EQ(tap({100, 100}), "Sheet ");
    page->Get<Canvas>()->takesPointers = false;
    EXPECT_EQ(tap({100, 100}), "");
    EXPECT_FALSE(Input::IsOverUi({100, 100}));
}

} // namespace
