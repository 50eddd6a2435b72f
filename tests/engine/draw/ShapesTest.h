// ShapesTest: checks how a small world looks on the screen.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Picture.h"
#include "tests/engine/EngineTest.h"
#include "tests/engine/PixelAt.h"

inline constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, Black{0, 0, 0, 1};

// Large enough to take several frames to decode.
inline std::shared_ptr<Picture> LargePicture(Color color) {
    const std::filesystem::path file = testing::TempDir() + "large.png";
    RenderTexture texture(300, 300);
    texture.AsTarget().Fill(color);
    texture.AsTarget().Save(file);
    return std::make_shared<Picture>(file);
}

// A world of 20 x 10 units on a screen of 200 x 100 pixels, with (0, 0) at the lower left corner.
class ShapesTest : public EngineTest {
protected:
    ShapesTest() {
        Display::Open("Shapes", Window::Kind::Headless, {200, 100});
        camera = Object::New("Camera")->Add<Camera>();
        camera->GetObject()->localPosition = {10, 5, -10};
    }
    ~ShapesTest() override {
        MainLoop::Close();
        Display::Close();
    }

    static std::shared_ptr<RenderTexture> Filled(Color color, RenderTexture::Format format = {}) {
        auto texture = std::make_shared<RenderTexture>(40, 20, format);
        texture->AsTarget().Fill(color);
        return texture;
    }
    static Mesh Rectangle(const Rect& r, Color color = Color::White()) {
        Mesh mesh;
        mesh.AddQuad({{{{r.x, r.y}, {0, 1}, color},
                       {{r.Right(), r.y}, {1, 1}, color},
                       {{r.Right(), r.Bottom()}, {1, 0}, color},
                       {{r.x, r.Bottom()}, {0, 0}, color}}});
        return mesh;
    }
    static void Expect(Vector2 pixel, Color color, const Target& target = Display::Screen()) {
        const Color is = PixelAt(pixel, target), off = is - color;
        EXPECT_LT(std::max({std::abs(off.r), std::abs(off.g), std::abs(off.b), std::abs(off.a)}), 0.04f)
            << "at " << pixel.x << ", " << pixel.y << ": " << is.r << ' ' << is.g << ' ' << is.b << ' '
            << is.a;
    }
    static void ExpectInWorld(Vector2 place, Color color) {
        Expect({place.x * 10, 100 - place.y * 10}, color);
    }

    ::Ref<Camera> camera;
};
