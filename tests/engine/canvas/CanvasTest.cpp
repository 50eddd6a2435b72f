#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/RawImage.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "tests/engine/EngineTest.h"

#include <GLES3/gl3.h>

namespace {

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1};

// A world of 20 x 10 units on a screen of 200 x 100 pixels, with the camera above its middle.
class CanvasTest : public EngineTest {
protected:
    CanvasTest() {
        Display::Open("World", Window::Kind::Headless, {200, 100});
        Object::New("Camera")->Add<Camera>();
        canvas = Object::New("Canvas")->Add<Canvas>();
    }
    ~CanvasTest() override {
        MainLoop::Close();
        Display::Close();
    }
    static std::shared_ptr<RenderTexture> Filled(Color color) {
        auto texture = std::make_shared<RenderTexture>(10, 10);
        texture->AsTarget().Fill(color);
        return texture;
    }
    static std::array<int, 3> At(int x, int y) {
        std::array<uint8_t, 4> is;
        glBindFramebuffer(GL_FRAMEBUFFER, Display::Screen().framebuffer);
        glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, is.data());
        return {is[0], is[1], is[2]};
    }

    ::Ref<Canvas> canvas;
};

TEST_F(CanvasTest, MembersLieOverOneAnotherAsTheyStandInTheTree) {
    auto image = Object::New("Image", canvas->GetObject())->Add<RawImage>();
    image->texture = Filled(Red);
    auto sprite = Object::New("Sprite", canvas->GetObject())->Add<SpriteRenderer>();
    sprite->sprite = Sprite(Filled(Green));
    sprite->size = {2, 2};
    sprite->GetObject()->localPosition = {0, 0, 5}; // farther away than the image
    Display::Draw();
    EXPECT_EQ(At(100, 50), (std::array{0, 255, 0}));
    EXPECT_EQ(At(0, 0), (std::array{255, 0, 0})); // the image fills the view
    EXPECT_EQ(At(199, 99), (std::array{255, 0, 0}));

    sprite->GetObject()->SetSiblingIndex(0);
    canvas->GetObject()->Add<CanvasGroup>()->alpha = 0.5f;
    image->GetObject()->Add<CanvasGroup>()->alpha = 0.5f;
    Display::Draw();
    EXPECT_EQ(At(0, 0), (std::array{64, 0, 0}));
    EXPECT_EQ(At(100, 50), (std::array{64, 96, 0})); // a quarter of red over half of green
}

} // namespace
