// Draws a sheet of everything that pages are made of, for visual inspection: draw_sheet CONTENT PICTURE.png
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Window.h"

#include <GLES3/gl3.h>
#include <chrono>
#include <cmath>
#include <fmt/format.h>
#include <limits>

namespace {

constexpr Color Ink{0.13f, 0.09f, 0.31f, 1}, Paper{1, 0.97f, 0.93f, 1}, Sun{0.99f, 0.75f, 0.35f, 1},
    Coral{0.94f, 0.5f, 0.41f, 1}, Leaf{0.37f, 0.75f, 0.56f, 1}, Sky{0.42f, 0.73f, 0.91f, 1},
    Violet{0.58f, 0.52f, 0.91f, 1}, White = Color::White();

void Write(Painter& painter, const std::string& text, Vector2 position, TextStyle style, Color color = Ink,
           float width = std::numeric_limits<float>::infinity()) {
    TextLayout layout;
    layout.Set(text, style);
    layout.Arrange(width);
    painter.Draw(layout, position, color);
}

void DrawTurned(Painter& painter, Vector2 center, float degrees, auto draw) {
    painter.PushTransform(Affine::Move(center) * Affine::Turn(degrees));
    draw();
    painter.PopTransform();
}

void DrawButton(Painter& painter, Vector2 position, const std::string& text) {
    constexpr Color edge{0.11f, 0.45f, 0.34f, 1};
    Rect rect{position.x, position.y, 150, 48};
    painter.Draw(Box{.rect = rect,
                     .radii = {24, 24, 24, 24},
                     .color = Leaf,
                     .border = {0, 0, 0, 5},
                     .borderColor = {edge, edge, edge, edge}});
    TextLayout label;
    label.Set(text, {.size = 20, .bold = true, .align = TextAlign::Center});
    label.Arrange(150);
    painter.Draw(label, {position.x, position.y + (43 - label.Size().y) / 2}, White);
}

void DrawBoxes(Painter& painter) {
    float x = 20;
    for (float radius : {0.f, 4.f, 8.f, 16.f, 30.f}) {
        painter.Draw(Box{.rect = {x, 20, 60, 60}, .radii = {radius, radius, radius, radius}, .color = Sky});
        x += 70;
    }
    painter.Draw(Box{.rect = {x, 20, 100, 60}, .radii = {30, 0, 30, 8}, .color = Leaf});
    x += 110;
    painter.Draw(Box{.rect = {x, 20, 60, 60},
                     .radii = {16, 16, 16, 16},
                     .color = White,
                     .border = {3, 3, 3, 3},
                     .borderColor = {Violet, Violet, Violet, Violet}});
    x += 70;
    painter.Draw(Box{.rect = {x, 20, 60, 60},
                     .radii = {30, 30, 30, 30},
                     .border = {8, 8, 8, 8},
                     .borderColor = {Coral, Sun, Leaf, Sky}});
    x += 70;
    painter.Draw(Box{.rect = {x, 20, 120, 60},
                     .radii = {20, 20, 20, 20},
                     .color = White,
                     .border = {2, 2, 2, 8},
                     .borderColor = {Sky, Sky, Sky, Sky}});
    x += 130;
    for (float width : {0.5f, 1.f, 2.f}) {
        painter.Draw(Box{.rect = {x, 20, 60, width}, .color = Ink});
        painter.Draw(Box{.rect = {x, 30 + width * 10, 60, 1}, .color = Ink});
        x += 70;
    }
}

void DrawTransformedBoxes(Painter& painter) {
    for (int i = 0; i < 6; i++)
        DrawTurned(painter, {60.f + float(i) * 90, 140}, float(i) * 9, [&] {
            painter.Draw(Box{.rect = {-30, -30, 60, 60},
                             .radii = {float(i) * 3, float(i) * 3, float(i) * 3, float(i) * 3},
                             .color = Coral,
                             .border = {2, 2, 2, 2},
                             .borderColor = {Ink, Ink, Ink, Ink}});
            Write(painter, "Aa", {-14, -14}, {.size = 22, .bold = true}, White);
        });
    painter.PushTransform(Affine::Move({600, 110}) * Affine::Scale({2.4f, 0.8f}));
    painter.Draw(Box{.rect = {0, 0, 60, 60},
                     .radii = {30, 30, 30, 30},
                     .color = Violet,
                     .border = {4, 4, 4, 4},
                     .borderColor = {Ink, Ink, Ink, Ink}});
    painter.PopTransform();
}

void DrawTransparency(Painter& painter) {
    DrawButton(painter, {780, 100}, "Let’s go!");
    painter.PushOpacity(0.5f);
    DrawButton(painter, {780, 160}, "Half gone");
    painter.PopOpacity();
    painter.PushOpacity(0.5f);
    painter.Draw(Box{.rect = {600, 170, 70, 50}, .radii = {12, 12, 12, 12}, .color = Coral});
    painter.Draw(Box{.rect = {640, 185, 70, 50}, .radii = {12, 12, 12, 12}, .color = Sky});
    painter.PopOpacity();
}

void DrawTexts(Painter& painter) {
    float y = 200;
    for (float size : {9.f, 11.f, 13.f, 16.f, 20.f, 26.f, 36.f, 54.f}) {
        Write(painter, fmt::format("The quick fox jumps {}", size), {20, y}, {.size = size});
        y += size * 1.2f;
    }
    Write(painter,
          "Élodie’s “œuvre” – naïve — <b>bold <u>and underlined</u></b>, <color=#bf4140>red</color>, "
          "<color=#196>teal</color><br>a <i>tag</i> that is none, e\u0301 o\u0308 n\u0303 <b>left open",
          {620, 250}, {.size = 17}, Ink, 330);
    float x = 620;
    for (auto align : {TextAlign::Left, TextAlign::Center, TextAlign::Right}) {
        painter.Draw(Box{.rect = {x, 360, 110, 100}, .radii = {10, 10, 10, 10}, .color = White});
        Write(painter, "One little word after another", {x, 362}, {.size = 15, .align = align}, Ink, 110);
        x += 120;
    }
}

void DrawPictures(Painter& painter, const Sprite& dad) {
    float x = 20;
    for (float size : {24.f, 40.f, 64.f, 100.f}) {
        painter.Draw(Box{.rect = {x, 500, size, size}, .picture = &dad});
        x += size + 10;
    }
    for (auto fit : {PictureFit::Stretch, PictureFit::Cover, PictureFit::Contain}) {
        painter.Draw(Box{.rect = {x, 500, 60, 100},
                         .radii = {20, 20, 20, 20},
                         .color = Sky,
                         .picture = &dad,
                         .fit = fit,
                         .border = {3, 3, 3, 3},
                         .borderColor = {Ink, Ink, Ink, Ink}});
        x += 70;
    }
    const Sprite corner(dad.texture, {dad.area.width / 4, 0, dad.area.width / 2, dad.area.height / 2});
    painter.Draw(
        Box{.rect = {x, 500, 100, 100}, .radii = {50, 50, 50, 50}, .color = Sun, .picture = &corner});
    painter.Draw(Box{.rect = {x + 110, 500, 100, 100}, .picture = &dad, .tint = Coral});
    DrawTurned(painter, {x + 270, 550}, 20,
               [&] { painter.Draw(Box{.rect = {-50, -50, 100, 100}, .picture = &dad}); });
}

void DrawClippedContent(Painter& painter, const Sprite& dad) {
    // A scroll view with rounded corners, and a round picture that extends past its edge.
    painter.Draw(Box{.rect = {20, 620, 300, 130}, .radii = {30, 30, 30, 30}, .color = White});
    painter.PushClip({20, 620, 300, 130}, {30, 30, 30, 30});
    for (int row = 0; row < 6; row++) {
        painter.Draw(Box{.rect = {20, 605 + float(row) * 32, 300, 32}, .color = row % 2 ? Sky : Sun});
        Write(painter, fmt::format("Row {}", row + 1), {30, 609 + float(row) * 32}, {.size = 18});
    }
    painter.PushClip({240, 580, 120, 120}, {60, 60, 60, 60});
    painter.Draw(Box{.rect = {240, 580, 120, 120}, .color = Coral, .picture = &dad});
    painter.PopClip();
    painter.PopClip();
    DrawTurned(painter, {430, 685}, 15, [&] {
        painter.PushClip({-60, -40, 120, 80}, {16, 16, 16, 16});
        painter.Draw(Box{.rect = {-80, -80, 120, 120}, .radii = {60, 60, 60, 60}, .color = Violet});
        painter.Draw(Box{.rect = {0, -20, 120, 120}, .radii = {60, 60, 60, 60}, .color = Leaf});
        Write(painter, "Clipped text runs out", {-70, -10}, {.size = 20, .wraps = false}, White);
        painter.PopClip();
    });
}

void DrawScaledCards(Painter& painter) {
    float x = 520;
    for (float scale : {0.5f, 0.8f, 1.f, 1.1f, 1.5f}) {
        painter.PushTransform(Affine::Move({x, 640}) * Affine::Scale({scale, scale}));
        painter.Draw(Box{.rect = {0, 0, 70, 70}, .radii = {16, 16, 16, 16}, .color = White});
        Write(painter, "grow", {0, 22}, {.size = 22, .align = TextAlign::Center}, Ink, 70);
        painter.PopTransform();
        x += 70 * scale + 10;
    }
}

void DrawOutlinedText(Painter& painter) {
    TextLayout word;
    word.Set("Outline", {.size = 40, .bold = true});
    painter.Draw(word, {840, 520}, White, {.width = 3, .color = Ink});
}

void DrawSheet(Painter& painter, const Sprite& dad) {
    DrawBoxes(painter);
    DrawTransformedBoxes(painter);
    DrawTransparency(painter);
    DrawTexts(painter);
    DrawPictures(painter, dad);
    DrawClippedContent(painter, dad);
    DrawScaledCards(painter);
    DrawOutlinedText(painter);
    // A circle much larger than the screen.
    painter.Draw(Box{.rect = {940, 620, 4000, 4000}, .radii = {2000, 2000, 2000, 2000}, .color = Sun});
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print("draw_sheet CONTENT PICTURE.png\n");
        return 1;
    }
    std::filesystem::path content = arguments[1];
    Window window("Sheet", Window::Kind::Headless, {1024, 768});
    Font::Load(content / "Fonts");
    Sprite dad(std::make_shared<Picture>(content / "Characters/Dad.png"));
    Painter painter;
    constexpr int frames = 20, timedFrames = 3; // the first ones also prepare letters, so they take longer
    for (int i = 0; i < frames; i++) {
        auto begin = std::chrono::steady_clock::now();
        window.Screen().Fill(Paper);
        painter.Begin(window.Screen());
        DrawSheet(painter, dad);
        painter.End();
        glFinish();
        auto end = std::chrono::steady_clock::now();
        const std::chrono::duration<double, std::milli> length = end - begin;
        if (i >= frames - timedFrames) fmt::print("{:.2f} ms\n", length.count());
    }
    window.Screen().Save(arguments[2]);
}
