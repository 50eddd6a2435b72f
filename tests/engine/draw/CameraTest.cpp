#include "engine/draw/DepthOfField.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/engine/draw/ShapesTest.h"

namespace {

class CameraTest : public ShapesTest {
protected:
    // Adds a square to the world.
    ::Ref<SpriteRenderer> Square(Vector3 center, float side, Color color, ::Ref<Object> parent = {}) {
        auto square = Object::New("Square", parent)->Add<SpriteRenderer>();
        square->sprite = Sprite(white);
        square->size = {side, side};
        square->color = color;
        square->GetObject()->localPosition = center;
        return square;
    }
    // Adds a mask, four units wide, in the middle of the screen.
    void MaskMiddle(const ::Ref<Object>& group) {
        auto mask = Object::New("Mask", group)->Add<SpriteMask>();
        mask->GetObject()->localPosition = {10, 5, 0};
        mask->sprite = Sprite(white);
        mask->size = {4, 4};
    }

    std::shared_ptr<RenderTexture> white = Filled(Color::White());
};

TEST_F(CameraTest, PointsConvertBothWays) {
    EXPECT_EQ(camera->ScreenToWorld({0, 0}, 10), Vector3(0, 0, 0));
    EXPECT_EQ(camera->ViewToWorld({1, 1}), Vector3(20, 10, -10));
    EXPECT_EQ(camera->WorldToScreen({5, 9, 3}), (Vector2{50, 90}));

    camera->halfHeight = 2.5f;
    camera->GetObject()->SetRotation(90);
    Vector3 world = camera->ScreenToWorld({130, 80});
    EXPECT_NEAR(world.x, 8.5f, 1e-4f); // with the camera turned, up on the screen is left in the world
    EXPECT_NEAR(world.y, 6.5f, 1e-4f);
    Vector2 screen = camera->WorldToScreen(world);
    EXPECT_NEAR(screen.x, 130, 1e-3f);
    EXPECT_NEAR(screen.y, 80, 1e-3f);
}

TEST_F(CameraTest, LayersThenOrdersThenNearnessDecideWhatIsOnTop) {
    Square({5, 5, 0}, 8, Red)->sortingLayer = SortingLayer::Foreground;
    Square({5, 5, -5}, 8, Green)->order = 300;
    Square({15, 5, 1}, 8, Blue)->order = 2;
    Square({15, 5, 0}, 8, Green)->order = 2;
    Square({15, 5, -1}, 8, Red)->order = 1;
    Display::Draw();
    Expect({50, 50}, Red);
    Expect({150, 50}, Green);
}

TEST_F(CameraTest, AGroupIsDrawnAsOneAtItsOwnOrder) {
    auto group = Object::New("Card")->Add<SortingGroup>();
    group->order = 2;
    Square({5, 5, 0}, 8, Green, group->GetObject())->order = -50;
    Square({5, 5, 0}, 4, Blue, group->GetObject())->order = -40;
    Square({5, 5, 0}, 6, Red)->order = 1;
    Display::Draw();
    Expect({20, 50}, Green);
    Expect({50, 50}, Blue);

    group->order = 0;
    Display::Draw();
    Expect({50, 50}, Red);
    group->SetEnabled(false); // now its members are sorted individually
    group->order = 2;
    Display::Draw();
    Expect({50, 50}, Red);
}

TEST_F(CameraTest, SpritesShowInsideTheMasksOfTheirGroup) {
    auto card = Object::New("Card")->Add<SortingGroup>()->GetObject();
    auto character = Object::New("Character", card);
    Square({10, 5, 0}, 10, Red, character)->insideMask = true;
    Square({10, 1, 0}, 2, Green, character);
    MaskMiddle(card);
    Square({18, 5, 0}, 2, Blue)->insideMask = true; // not in a group with a mask
    Display::Draw();
    Expect({100, 50}, Red);
    Expect({119, 69}, Red);
    Expect({122, 50}, Black);
    Expect({100, 90}, Green);
    Expect({180, 50}, Black);
}

TEST_F(CameraTest, SpritesShowOutsideTheMasksOfTheirGroup) {
    auto card = Object::New("Card")->Add<SortingGroup>()->GetObject();
    Square({10, 5, 0}, 10, Green, card)->insideMask = true;
    Square({10, 5, 0}, 10, Red, card)->outsideMask = true;
    MaskMiddle(card);
    Square({18, 5, 0}, 2, Blue)->outsideMask = true; // no mask applies here
    Display::Draw();
    Expect({100, 50}, Green);
    Expect({119, 69}, Green);
    Expect({122, 50}, Red);
    Expect({100, 90}, Red);
    Expect({155, 50}, Black);
    Expect({180, 50}, Blue);
}

TEST_F(CameraTest, WhatIsOutOfFocusIsBlurred) {
    Square({5, 5, 0}, 10, Red);
    auto lens = camera->GetObject()->Add<DepthOfField>();
    Display::Draw();
    Expect({99, 50}, Red);
    Expect({100, 50}, Black);
    lens->focusDistance = 0.1f;
    Display::Draw();
    Expect({90, 50}, Red);
    Expect({110, 50}, Black);
    const float edge = PixelAt({100, 50}).r;
    EXPECT_GT(edge, 0.2f);
    EXPECT_LT(edge, 0.8f);
}

TEST_F(CameraTest, TheMainCameraKeepsItsPlace) {
    auto second = Object::New("Second")->Add<Camera>();
    camera->GetObject()->SetActive(false);
    EXPECT_EQ(Camera::Main(), second);
    camera->GetObject()->SetActive(true);
    EXPECT_EQ(Camera::Main(), camera);
}

TEST_F(CameraTest, SpritesStandWhereTheirObjectsPutThem) {
    auto parent = Object::New("Parent");
    parent->localPosition = {5, 5, 0};
    parent->localScale = {-1, 2, 1};
    Square({-2, 2, 0}, 1, Red, parent); // ends up at (7, 9), two units high
    auto hidden = Square({2, 0, 0}, 1, Green, parent);
    hidden->SetEnabled(false);
    EXPECT_EQ(Renderer::BoundsBelow(*parent).Right(), 7.5f);
    EXPECT_FALSE(hidden->IsSeen());
    Display::Draw();
    Expect({70, 18}, Red);
    Expect({70, 2}, Red);
    Expect({70, 22}, Black);
    Expect({30, 50}, Black);
}

TEST_F(CameraTest, ACameraDrawsItsLayersIntoATexture) {
    auto second = Object::New("Second")->Add<Camera>();
    second->GetObject()->localPosition = camera->GetObject()->localPosition;
    second->layers = {"Gift"};
    second->target = std::make_shared<RenderTexture>(20, 10);
    Square({5, 5, 0}, 4, Red)->GetObject()->layer = "Gift";
    Square({15, 5, 0}, 4, Green);
    Display::Draw();
    Expect({5, 5}, Red, second->target->AsTarget());
    Expect({15, 5}, Color::Clear(), second->target->AsTarget());
    Expect({150, 50}, Green);
    EXPECT_EQ(Camera::Main(), camera);
    camera->SetEnabled(false);
    EXPECT_FALSE(Camera::Main());
}

// Each camera shows the next one's texture, and the last one is asked to draw first.
TEST_F(CameraTest, TexturesAreDrawnBeforeWhateverShowsThem) {
    auto add = [&](const std::string& layer, int order) {
        auto made = Object::New(layer)->Add<Camera>();
        made->layers = {layer};
        made->order = order;
        made->target = std::make_shared<RenderTexture>(20, 20);
        return made;
    };
    camera->layers = {"Default"};
    auto first = add("First", 1), second = add("Second", 0);
    auto show = [&](const std::string& layer, const Sprite& sprite) {
        auto shown = Square({0, 0, 0}, 20, Color::White());
        shown->sprite = sprite;
        shown->GetObject()->layer = layer;
        return shown;
    };
    show("Default", Sprite(first->target));
    show("First", Sprite(second->target));
    auto last = show("Second", Sprite(white));
    for (Color color : {Red, Green}) {
        last->color = color;
        EXPECT_TRUE(Display::Draw());
        Expect({20, 80}, color);
        EXPECT_FALSE(Display::Draw());
    }
}

TEST_F(CameraTest, APictureAtRestIsNotDrawnAgain) {
    auto square = Square({10, 5, 0}, 4, Red);
    square->material = std::make_shared<Material>(
        "uniform float share; vec4 Paint(vec2 uv) { return texture(picture, uv) * share; }");
    square->material->Set("share", 1.f);
    Display::Draw();
    EXPECT_FALSE(Display::Draw());
    const int calls = Display::DrawCalls();
    Display::Draw();
    EXPECT_EQ(Display::DrawCalls(), calls);

    white->AsTarget().Fill(Green);
    EXPECT_TRUE(Display::Draw());
    square->material->Set("share", 0.5f);
    EXPECT_TRUE(Display::Draw());
    square->GetObject()->localPosition.x += 0.1f;
    EXPECT_TRUE(Display::Draw());
    Display::Resize({100, 100});
    EXPECT_TRUE(Display::Draw());
    EXPECT_FALSE(Display::Draw());
}

TEST_F(CameraTest, SpritesOfOnePictureShareADrawCall) {
    std::vector<std::shared_ptr<RenderTexture>> pictures;
    for (int i = 0; i < 60; i++) {
        pictures.push_back(std::make_shared<RenderTexture>(16, 16));
        pictures.back()->AsTarget().Fill({float(i) / 60, 1, 0, 1});
    }
    for (int i = 0; i < 200; i++) { // side by side
        auto square = Square({float(i % 20) + 0.5f, float(i / 20) + 0.5f, 0}, 0.9f, Color::White());
        square->sprite = Sprite(pictures[size_t(Random::Range(0, 60))]);
    }
    for (int i = 0; i < 8; i++) // on top of the others
        Square({float(i) + 0.5f, 0.5f, -1}, 1, Color::White())->sprite = Sprite(pictures[size_t(i) * 4]);
    const int calls = Display::DrawCalls();
    Display::Draw();
    EXPECT_LE(Display::DrawCalls() - calls, 68);
    for (int i = 0; i < 8; i++) Expect({float(i) * 10 + 5, 95}, {float(i) * 4 / 60, 1, 0, 1});
}

} // namespace
