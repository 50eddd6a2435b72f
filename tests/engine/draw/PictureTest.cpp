#include "engine/draw/Painter.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scenes.h"
#include "tests/engine/draw/ShapesTest.h"

#include <fstream>

namespace {

class PictureTest : public ShapesTest {
protected:
    // Too large to be kept while out of view. Its first two columns are red, the rest is green.
    static Sprite HugePicture() {
        const std::filesystem::path file = testing::TempDir() + "huge.png";
        RenderTexture texture(5100, 5000);
        texture.AsTarget().Fill(Green);
        Painter painter;
        painter.Begin(texture.AsTarget());
        painter.Draw(Box{.rect = {0, 0, 2, 5000}, .color = Red});
        painter.End();
        texture.AsTarget().Save(file);
        return Sprite(std::make_shared<Picture>(file));
    }
    static ::Ref<SpriteRenderer> Show(const Sprite& sprite, Vector2 place, Vector2 size) {
        auto shown = Object::New("Sprite")->Add<SpriteRenderer>();
        shown->sprite = sprite;
        shown->size = size;
        shown->GetObject()->localPosition = {place, 0};
        return shown;
    }
    void Look() {
        Frames(1);
        Display::Draw();
    }
};

TEST_F(PictureTest, WhatWasFarOutOfViewComesBackAtOnceAndSoonInAllItsDetail) {
    constexpr Color mixed{0.5f, 0.5f, 0, 1};
    Show(Sprite(LargePicture(Red)), {19, 9}, {2, 2}); // stays in view
    Sprite corner = HugePicture();
    corner.area = {0, 0, 4, 4}; // close enough to see single pixels
    const auto sign = Show(corner, {8, 5}, {16, 10});
    Look();
    Frames(60);
    Look();
    ExpectInWorld({1, 5}, Red);
    ExpectInWorld({15, 5}, Green);

    sign->GetObject()->localPosition.x += 100;
    for (int frame = 0; frame < 3; ++frame) Look();
    sign->GetObject()->localPosition.x -= 100;
    Look();
    ExpectInWorld({1, 5}, mixed); // from a copy at a quarter of the width
    Frames(60);
    Look();
    ExpectInWorld({1, 5}, Red);
    ExpectInWorld({15, 5}, Green);
}

TEST_F(PictureTest, PicturesGoWithTheSceneThatShowedThem) {
    const std::filesystem::path folder = testing::TempDir() + "pictures";
    std::filesystem::create_directories(folder / "Scenes");
    for (const char* scene : {"First", "Second"})
        std::ofstream(folder / "Scenes" / (std::string(scene) + ".xml")) << "<Scene/>";
    Display::SavePicture(folder / "hill.png");
    Resources::SetFolder(folder);
    Scenes::SetList({"First", "Second"});
    Scenes::Load(0);
    Frames(2);

    Picture old(folder / "hill.png"), common(folder / "hill.png");
    old.Handle();
    common.Handle();
    const uint64_t oldContents = old.ContentsId(), commonContents = common.ContentsId();
    // The old scene is drawn one last time in the frame that ends with the new scene.
    const HandlerId showing = Scenes::SceneLoaded.Add([&](const Scene&) { old.Handle(); });
    Scenes::Load(1);
    for (int frame = 0; frame < 100; ++frame) {
        Frames(1);
        common.Handle();
    }
    old.Handle();
    EXPECT_NE(old.ContentsId(), oldContents) << "it had to be decoded again";
    EXPECT_EQ(common.ContentsId(), commonContents);

    Scenes::SceneLoaded.Remove(showing);
    std::filesystem::remove_all(folder);
}

} // namespace
