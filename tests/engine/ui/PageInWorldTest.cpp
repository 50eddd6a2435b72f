#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Document.h"
#include "tests/engine/PixelAt.h"
#include "tests/engine/ui/PageTest.h"

namespace {

// A world of 40 x 30 units on a screen of 400 x 300 pixels, with a sign of 200 x 100 points in it.
class PageInWorldTest : public PageTest {
protected:
    PageInWorldTest() {
        Display::Open("World", Window::Kind::Headless, {400, 300});
        Object::New("Camera")->Add<Camera>()->halfHeight = 15;
        sign = Object::New("Sign");
        auto world = std::make_shared<PanelSettings>();
        world->referenceSize = {200, 100};
        world->pointsPerUnit = 10;
        world->theme = std::make_shared<StyleSheet>(
            "Button { width: 40px; height: 20px; background-color: #f00 }", "test.css");
        auto document = sign->Add<Document>();
        document->SetSettings(world);
        button = document->Root()->Add<Button>();
        button->Clicked.Add([this] { ++clicks; });
    }
    ~PageInWorldTest() override {
        MainLoop::Close();
        Display::Close();
    }
    int ClicksAt(Vector2 place) { // measured from the lower left
        clicks = 0;
        for (auto phase : {PointerPhase::Down, PointerPhase::Up}) {
            Input::AddFingerEvent(0, phase, place);
            Frames(2);
        }
        return clicks;
    }
    bool IsRed(int x, int y) { // measured from the lower left, too
        Display::Draw();
        return PixelAt({float(x), float(300 - y)}).r == 1;
    }

    Ref<Object> sign;
    Ref<Button> button;
    int clicks = 0;
};

} // namespace

TEST_F(PageInWorldTest, IsDrawnAndTappedWhereItsObjectIs) {
    Frames(1);
    EXPECT_TRUE(IsRed(105, 195)) << "its upper left corner";
    EXPECT_EQ(ClicksAt({105, 195}), 1);
    EXPECT_EQ(ClicksAt({145, 195}), 0);

    sign->localPosition = {8, -4};
    sign->localScale = {0.5f, 0.5f, 1};
    Frames(1);
    EXPECT_FALSE(IsRed(105, 195));
    EXPECT_TRUE(IsRed(232, 132));
    EXPECT_EQ(ClicksAt({232, 132}), 1);

    auto card = Object::New("Card");
    card->localPosition = sign->localPosition;
    card->Add<BoxCollider>()->size = {20, 20};
    card->Add<SpriteRenderer>()->order = 1;
    EXPECT_EQ(ClicksAt({232, 132}), 0) << "a thing in the world is on top";
    card->Get<SpriteRenderer>()->order = -1;
    EXPECT_EQ(ClicksAt({232, 132}), 1);

    page->SetTakesHits(true); // a page that covers the screen
    EXPECT_EQ(ClicksAt({232, 132}), 0);
    page->SetTakesHits(false);
    sign->SetActive(false);
    Frames(1);
    EXPECT_FALSE(IsRed(232, 132));
    EXPECT_EQ(ClicksAt({232, 132}), 0);
}
