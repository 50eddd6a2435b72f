#include "engine/draw/Painter.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Picture.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Window.h"
#include "tests/engine/PixelAt.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

constexpr Color White = Color::White(), Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};
constexpr Corners Round{30, 30, 30, 30};

// Draws on a white page of 100 x 100 pixels and checks the result.
class PainterTest : public testing::Test {
protected:
    PainterTest() {
        page.AsTarget().Fill(White);
        painter.Begin(page.AsTarget());
    }
    ~PainterTest() override { EXPECT_EQ(glGetError(), unsigned(GL_NO_ERROR)); }

    void Finish() { painter.End(); }
    Color At(int x, int y) { return PixelAt({float(x), float(y)}, page.AsTarget()); }
    void Expect(int x, int y, Color color) {
        Color is = At(x, y), off = is - color;
        EXPECT_LT(std::max({std::abs(off.r), std::abs(off.g), std::abs(off.b), std::abs(off.a)}), 0.01f)
            << "at " << x << ", " << y << ": " << is.r << " " << is.g << " " << is.b << " " << is.a;
    }

    Window window{"Painter", Window::Kind::Headless, {64, 64}};
    RenderTexture page{100, 100};
    Painter painter;
};

TEST_F(PainterTest, LaterThingsAreOnTopThoughDrawCallsAreShared) {
    TextLayout text;
    text.Set("■■■■■■■", {.size = 40, .bold = true});
    for (Color color : {Red, Green}) {
        painter.Draw(Box{.rect = {0, 0, 60, 60}, .color = color});
        painter.Draw(text, {10, 0}, Blue);
        painter.Draw(Box{.rect = {20, 20, 80, 80}, .color = color});
    }
    Finish();
    Expect(5, 5, Green);
    Expect(25, 25, Green);
}

TEST_F(PainterTest, WhatAFullGroundCoversIsNotDrawn) {
    constexpr Rect whole{0, 0, 100, 100};
    painter.PushMask([&] { painter.Draw(Box{.rect = {0, 0, 50, 100}, .color = White}); });
    painter.Draw(Box{.rect = whole, .color = Red});
    painter.PopMask();
    painter.Draw(Box{.rect = whole, .color = Blue});
    painter.Draw(Box{.rect = whole, .color = Green.WithAlpha(0.5f)});
    Finish();
    EXPECT_EQ(painter.DrawCalls(), 1);
    Expect(20, 50, {0, 0.5f, 0.5f, 1});

    // The same for pages: a change that is hidden must not cause a redraw.
    uint64_t last = 0;
    auto isNew = [&, target = page.AsTarget()](Color below, Color above) {
        return painter.Repaint(target, White, last, [&] {
            for (Color color : {below, above}) {
                painter.Begin(target);
                painter.Draw(Box{.rect = whole, .color = color});
                painter.End();
            }
        });
    };
    EXPECT_TRUE(isNew(Red, Blue));
    EXPECT_FALSE(isNew(Green, Blue));
    EXPECT_TRUE(isNew(Green, Blue.WithAlpha(0.5f)));
    EXPECT_TRUE(isNew(Red, Blue.WithAlpha(0.5f)));
}

TEST_F(PainterTest, ASpriteThatAppearsInPlaceOfAnotherMakesANewPicture) {
    Finish();
    const Sprite first(std::make_shared<RenderTexture>(8, 8)), second(std::make_shared<RenderTexture>(8, 8));
    uint64_t last = 0;
    auto isNew = [&, target = page.AsTarget()](const Sprite& seen) {
        return painter.Repaint(target, White, last, [&] {
            painter.Begin(target);
            for (const Sprite* sprite : {&first, &second})
                painter.Draw(Box{.rect = {0, 0, 50, 50},
                                 .picture = sprite,
                                 .tint = White.WithAlpha(sprite == &seen ? 1.f : 0.f)});
            painter.End();
        });
    };
    EXPECT_TRUE(isNew(first));
    EXPECT_FALSE(isNew(first));
    EXPECT_TRUE(isNew(second));
}

TEST_F(PainterTest, GroupsFadeAsOnePicture) {
    painter.PushOpacity(0.5f);
    painter.Draw(Box{.rect = {0, 0, 40, 40}, .color = Red});
    painter.PushOpacity(0.5f);
    painter.Draw(Box{.rect = {20, 20, 40, 40}, .color = Blue});
    painter.Draw(Box{.rect = {40, 20, 40, 40}, .color = Green});
    painter.PopOpacity();
    painter.PopOpacity();
    Finish();
    Expect(10, 10, {1, 0.5f, 0.5f, 1});
    Expect(30, 30, {0.75f, 0.5f, 0.75f, 1}); // blue over red at half opacity, then both at half opacity
    Expect(50, 50, {0.75f, 1, 0.75f, 1});    // the blue below doesn't show through
    Expect(90, 90, White);
}

TEST_F(PainterTest, ClipsCutWithinEachOther) {
    painter.PushClip({0, 0, 100, 100}, Round);
    painter.PushClip({0, 0, 60, 100}, Round);
    painter.Draw(Box{.rect = {0, 0, 100, 100}, .color = Red});
    painter.PopClip();
    painter.PushClip({70, 0, 20, 100});
    painter.Draw(Box{.rect = {0, 50, 100, 50}, .color = Blue});
    painter.PopClip();
    painter.PopClip();
    Finish();
    Expect(2, 2, White);  // clipped by both
    Expect(57, 2, White); // clipped by the inner one
    Expect(30, 2, Red);
    Expect(30, 50, Red);
    Expect(65, 70, White); // between the two
    Expect(80, 70, Blue);
    Expect(88, 98, White); // clipped by the outer one
}

TEST_F(PainterTest, AlphaShinesThroughAndHoldsOnceInGroupsThatFade) {
    painter.PushAlpha(0.5f);
    painter.Draw(Box{.rect = {0, 0, 40, 40}, .color = Red});
    painter.Draw(Box{.rect = {0, 0, 20, 40}, .color = Blue});
    painter.PushOpacity(1);
    painter.Draw(Box{.rect = {50, 50, 40, 40}, .color = Red});
    painter.Draw(Box{.rect = {50, 50, 20, 40}, .color = Blue});
    painter.PopOpacity();
    painter.PopAlpha();
    Finish();
    Expect(30, 20, {1, 0.5f, 0.5f, 1});
    Expect(10, 20, {0.5f, 0.25f, 0.75f, 1}); // blue over red
    Expect(60, 70, {0.5f, 0.5f, 1, 1});
}

TEST_F(PainterTest, MasksApplyWithinTheClipsAndMasksAroundThem) {
    auto square = [&](Rect rect) { return [&, rect] { painter.Draw(Box{.rect = rect, .color = Green}); }; };
    painter.PushClip({0, 0, 100, 100}, Round);
    painter.PushMask(square({0, 0, 60, 100}));
    painter.PushMask([&] {
        square({0, 0, 100, 20})();
        square({40, 40, 60, 60})();
    });
    painter.Draw(Box{.rect = {0, 0, 100, 100}, .color = Red});
    painter.PopMask();
    painter.PushClip({0, 20, 40, 40}, Round);
    painter.Draw(Box{.rect = {0, 0, 100, 100}, .color = Blue});
    painter.PopClip();
    painter.PopMask();
    painter.PushMask([] {});
    painter.Draw(Box{.rect = {0, 0, 100, 100}, .color = Red});
    painter.PopMask();
    painter.PopClip();
    Finish();
    Expect(2, 2, White);   // hidden by the clip
    Expect(30, 10, Red);   // in the first part of the inner mask
    Expect(50, 50, Red);   // in its second part
    Expect(70, 70, White); // hidden by the outer mask
    Expect(20, 40, Blue);
    Expect(1, 21, White); // hidden by the inner clip
    Expect(20, 80, White);
}

TEST_F(PainterTest, ClipsFollowTheInnerEdgeOfABorder) {
    painter.PushClip({0, 0, 100, 100}, Round, {20, 0, 0, 0});
    painter.Draw(Box{.rect = {0, 0, 100, 100}, .color = Red});
    painter.PopClip();
    Finish();
    Expect(18, 50, White);
    Expect(21, 1, White); // outside an arc that is 10 wide and 30 high
    Expect(21, 20, Red);
    Expect(97, 2, White);
}

TEST_F(PainterTest, SpritesShowTheirPartOfAPicture) {
    auto sheet = std::make_shared<RenderTexture>(64, 32);
    Painter other;
    other.Begin(sheet->AsTarget());
    other.Draw(Box{.rect = {0, 0, 32, 32}, .color = Red});
    other.Draw(Box{.rect = {32, 0, 32, 32}, .color = White});
    other.End();
    auto file = std::filesystem::path(testing::TempDir()) / "sheet.png";
    sheet->AsTarget().Save(file);
    Sprite whole(std::make_shared<Picture>(file)), right(whole.texture, {32, 0, 32, 32});

    painter.Draw(
        Box{.rect = {0, 0, 50, 50}, .radii = Round, .picture = &right, .tint = Green.WithAlpha(0.5f)});
    painter.Draw(Box{.rect = {50, 50, 20, 50}, .color = Blue, .picture = &right, .fit = PictureFit::Contain});
    painter.Draw(Box{.rect = {70, 0, 30, 20},
                     .picture = &whole,
                     .border = {20, 0, 0, 0},
                     .borderColor = {Green, Green, Green, Green}});
    Finish();
    Expect(1, 1, White);
    Expect(25, 1, {0.5f, 1, 0.5f, 1});
    Expect(49, 25, {0.5f, 1, 0.5f, 1}); // no red bleeds in from the side
    Expect(60, 55, Blue);
    Expect(60, 75, White);
    Expect(88, 10, Green);
    Expect(93, 10, Red); // the picture starts after the border
    Expect(97, 10, White);
}

TEST_F(PainterTest, APictureAtHalfItsSizeStaysSharpBetweenPixels) {
    RenderTexture sheet(64, 32);
    Painter other;
    other.Begin(sheet.AsTarget());
    other.Draw(Box{.rect = {0, 0, 31, 32}, .color = Red});
    other.Draw(Box{.rect = {31, 0, 33, 32}, .color = Green});
    other.End();
    auto file = std::filesystem::path(testing::TempDir()) / "halves.png";
    sheet.AsTarget().Save(file);
    const Sprite halves(std::make_shared<Picture>(file));

    painter.Draw(Box{.rect = {0.5f, 0, 32, 16}, .picture = &halves});
    Finish();
    Expect(15, 8, Red);
    Expect(16, 8, Green);
}

TEST_F(PainterTest, MaterialsPaintWithTheirParameters) {
    auto blue = std::make_shared<RenderTexture>(8, 8);
    blue->AsTarget().Fill(Blue);
    Material material("uniform float _Edge; uniform vec4 _Left; uniform sampler2D _Right;"
                      "vec4 Paint(vec2 uv) { return uv.x < _Edge ? _Left : texture(_Right, uv); }");
    material.Set("_Edge", 0.8f);
    material.Set("_Left", Red);
    material.Set("_Right", blue);
    painter.Draw(Box{.rect = {0, 0, 100, 100}, .radii = Round, .material = &material});
    Finish();
    Expect(2, 2, White);
    Expect(75, 50, Red);
    Expect(85, 50, Blue);
}

TEST_F(PainterTest, MeshesMixTheColorsOfTheirCornersAndRepeatTheirPicture) {
    auto halves = std::make_shared<RenderTexture>(32, 32);
    Painter other;
    other.Begin(halves->AsTarget());
    other.Draw(Box{.rect = {0, 0, 16, 32}, .color = Red});
    other.Draw(Box{.rect = {16, 0, 16, 32}, .color = White});
    other.End();

    Mesh mesh;
    mesh.AddQuad({{{{0, 0}, {0, 0}}, {{100, 0}, {2, 0}}, {{100, 40}, {2, 1}}, {{0, 40}, {0, 1}}}});
    painter.Draw(mesh, Sprite(halves));
    mesh.Clear();
    mesh.AddQuad(
        {{{{0, 60}, {}, Red}, {{100, 60}, {}, Green}, {{100, 100}, {}, Green}, {{50, 100}, {}, Red}}});
    painter.PushOpacity(0.5f);
    painter.Draw(mesh);
    painter.PopOpacity();
    Finish();
    for (int x : {10, 60}) Expect(x, 20, Red);
    for (int x : {40, 90}) Expect(x, 20, White);
    Expect(10, 90, White); // left of the slanted edge
    Expect(99, 62, {0.5f, 1, 0.5f, 1});
    Expect(50, 60, {0.75f, 0.75f, 0.5f, 1});
}

TEST_F(PainterTest, TextsFillWhatTheyMeasure) {
    TextLayout text;
    text.Set("HHH<br>HHHH", {.size = 20});
    Vector2 size = text.Measure(std::numeric_limits<float>::infinity());
    painter.Draw(text, {5, 10}, Red);
    Finish();
    int left = 100, top = 100, right = 0, bottom = 0;
    for (int y = 0; y < 100; y++)
        for (int x = 0; x < 100; x++) {
            if (At(x, y) == White) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    // Letters have some space on both sides, and capitals are vertically centered in the line.
    EXPECT_NEAR(left, 5, 3);
    EXPECT_NEAR(right, 5 + size.x, 3);
    EXPECT_NEAR((top + bottom) / 2.f, 10 + size.y / 2, 1);
    EXPECT_EQ(size.y, 48);
}

TEST_F(PainterTest, ATextShowsUntilItsLongestLineIsOutside) {
    TextLayout text;
    text.Set("■■■■■■■■<br>■", {.size = 20, .bold = true});
    painter.Draw(text, {20 - text.Size().x, 0}, Red);
    Finish();
    Expect(12, 12, Red);
}

TEST_F(PainterTest, ATextThatGrowsMayBeginWithANoBreakSpace) {
    TextLayout text;
    text.Set("\u00A0■", {.size = 20, .bold = true});
    painter.PushTransform(Affine::Scale({2, 2}));
    painter.Draw(text, {}, Red);
    painter.PopTransform();
    Finish();
    Expect(30, 24, Red);
}

TEST_F(PainterTest, LettersThatWereForgottenLeaveNoTrace) {
    TextLayout text;
    for (float size = 400; size < 460; size++) { // more glyphs than the atlas keeps
        text.Set("■MW", {.size = size});
        painter.Draw(text, {}, Red);
    }
    Finish();
    text.Set("■", {.size = 20});
    const auto inked = [&](Painter& with) {
        page.AsTarget().Fill(White);
        with.Begin(page.AsTarget());
        with.PushTransform(Affine::Turn(10)); // rotated, so that it isn't aligned to pixels
        with.Draw(text, {30, 30}, Red);
        with.PopTransform();
        with.End();
        int found = 0;
        for (int i = 0; i < 10000; i++) found += At(i % 100, i / 100) != White;
        return found;
    };
    Painter another;
    EXPECT_EQ(inked(painter), inked(another));
}

TEST_F(PainterTest, OutlinesAreBehindAllLetters) {
    TextLayout text;
    text.Set("IIII", {.size = 40, .bold = true});
    auto count = [&](Color color) {
        int found = 0;
        for (int i = 0; i < 10000; i++) found += At(i % 100, i / 100) == color;
        return found;
    };
    painter.Draw(text, {10, 10}, Red);
    Finish();
    int letters = count(Red);
    page.AsTarget().Fill(White);
    painter.Begin(page.AsTarget());
    painter.Draw(text, {10, 10}, Red, {.width = 8, .color = Blue});
    Finish();
    EXPECT_EQ(count(Red), letters);
    EXPECT_GT(count(Blue), letters);
}

// Some drivers only offer windows with an sRGB surface, as in this test.
TEST(WindowTest, ColorsStayAsTheyAreOnASurfaceThatCouldLightenThem) {
    Window window("Surface", Window::Kind::Headless, {64, 64});
    GLuint texture;
    Target surface{.width = 1, .height = 1};
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_SRGB8_ALPHA8, 1, 1);
    glGenFramebuffers(1, &surface.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    surface.Fill({0.5f, 0, 0, 1});
    EXPECT_NEAR(PixelAt({}, surface).r, 0.5f, 0.01f);
}

TEST(WindowTest, SaysThatThereIsNoScreen) {
    for (const char* driver : {"offscreen", "no such driver"}) {
        setenv("SDL_VIDEODRIVER", driver, true);
        EXPECT_THROW(Window("None"), std::runtime_error) << driver;
    }
    unsetenv("SDL_VIDEODRIVER");
}

} // namespace
