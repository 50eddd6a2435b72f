#include "tests/engine/draw/ShapesTest.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"
#include "engine/draw/SplineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/SpriteTrail.h"
#include "engine/draw/Stamp.h"
#include "engine/draw/TrailRenderer.h"

namespace {

TEST_F(ShapesTest, LinesGoThroughTheWorldWhateverTheirObjectDoes) {
    auto line = Object::New("Line")->Add<LineRenderer>();
    line->GetObject()->localPosition = {3, 1, 0};
    line->GetObject()->localScale = {2, 3, 1};
    line->GetObject()->SetRotation(30);
    line->points = {{4, 2}, {16, 2}, {16, 8}};
    line->startWidth = line->endWidth = 2;
    line->gradient = {Red, Red, Red, Green};
    Display::Draw();
    ExpectInWorld({5, 2.8f}, Red);
    ExpectInWorld({5, 3.2f}, Black);
    ExpectInWorld({3.5f, 2}, Black); // ends and corners are square
    ExpectInWorld({16.8f, 1.2f}, Red);
    ExpectInWorld({16, 7.8f}, Green);
    EXPECT_TRUE(line->IsSeen());

    line->roundEnds = line->roundCorners = true;
    line->points.resize(2);
    auto baked = line->GetObject()->Add<MeshRenderer>();
    for (bool isBaked : {false, true}) {
        if (isBaked) baked->mesh = line->Bake();
        line->SetEnabled(!isBaked);
        Display::Draw();
        ExpectInWorld({3.5f, 2}, Red);
        ExpectInWorld({3.2f, 2.8f}, Black);
        ExpectInWorld({16, 5}, Black);
    }
}

TEST_F(ShapesTest, ALineDoesNotShowThroughItself) {
    auto line = Object::New("Line")->Add<LineRenderer>();
    line->points = {{2, 5}, {18, 5}, {18, 8}, {10, 8}, {10, 1}};
    line->color = Red.WithAlpha(0.5f);
    Display::Draw();
    ExpectInWorld({5, 5}, {0.5f, 0, 0, 1});
    ExpectInWorld({10, 5}, {0.5f, 0, 0, 1});

    auto page = Filled(Black);
    Painter painter;
    painter.Begin(page->AsTarget(), 2);
    painter.PushOpacity(0.5f);
    const BandPoint cross[] = {{{0, 5}, 2, Red}, {{18, 5}, 2, Red}, {{18, 9}, 2, Red}, {{2, 1}, 2, Red}};
    DrawBand(painter, cross, {}, {}, nullptr);
    painter.PopOpacity();
    painter.End();
    Expect({20, 10}, {0.5f, 0, 0, 1}, page->AsTarget());
}

TEST_F(ShapesTest, TrailsFollowTheirObjectAndFade) {
    auto comet = Object::New("Comet");
    comet->localPosition = {2, 7, 0};
    auto trail = comet->Add<TrailRenderer>();
    trail->color = Red;
    auto ghost = Object::New("Ghost");
    ghost->localPosition = {2, 3, 0};
    auto sprite = ghost->Add<SpriteRenderer>();
    sprite->sprite = Sprite(Filled(Green));
    sprite->size = {1, 1};
    auto copies = ghost->Add<SpriteTrail>();
    copies->distance = 4;
    for (int frame = 0; frame < 12; ++frame, Frames(1))
        for (auto& object : {comet, ghost}) object->localPosition.x += 1;
    Display::Draw();
    ExpectInWorld({9, 7}, Red);
    EXPECT_GT(PixelAt({70, 70}).g, 0.3f); // copies are four units apart
    EXPECT_GT(PixelAt({110, 70}).g, PixelAt({70, 70}).g);
    ExpectInWorld({9, 3}, Black);

    copies->isOn = false;
    Seconds(0.6); // no longer moving
    Display::Draw();
    ExpectInWorld({9, 7}, Black);
    ExpectInWorld({11, 3}, Black);
    ExpectInWorld({14, 3}, Green);
}

TEST_F(ShapesTest, LargePicturesComeSomeFramesLater) {
    auto sign = Object::New("Sign")->Add<SpriteRenderer>();
    sign->GetObject()->localPosition = {10, 5, 0};
    sign->sprite = Sprite(LargePicture(Red));
    Display::Draw();
    ExpectInWorld({10, 5}, Black);
    Frames(10);
    Display::Draw();
    ExpectInWorld({10, 5}, Red);

    sign->sprite = Sprite(LargePicture(Green));
    Display::Draw();
    ExpectInWorld({10, 5}, Red); // the old picture stays until the next one has loaded
    Display::SavePicture(testing::TempDir() + "world.png"); // waits for it
    ExpectInWorld({10, 5}, Green);

    sign->GetObject()->SetActive(false);
    sign->sprite = Sprite(LargePicture(Red));
    sign->GetObject()->SetActive(true);
    Display::Draw();
    ExpectInWorld({10, 5}, Black); // returns with a new picture, so the old one must not show
}

TEST_F(ShapesTest, PicturesFollowASpline) {
    auto halves = Filled(Color::Clear());
    Stamp(Rectangle({0, 0, 1, 0.5f}, Green), nullptr, *halves); // the lower half
    auto band = Object::New("Path")->Add<SplineRenderer>();
    band->GetObject()->localPosition = {2, 2, 0};
    band->sprite = Sprite(halves);
    band->spline.Add({.position = {0, 0}, .right = {8, 0}, .height = 2});
    band->spline.Add({.position = {8, 6}, .left = {0, -3}, .height = 2});
    Display::Draw();
    ExpectInWorld({3, 1.5f}, Green);
    ExpectInWorld({3, 2.5f}, Black);
    ExpectInWorld({10.5f, 7}, Green); // where the curve goes up, its lower side is on the right
    ExpectInWorld({9.5f, 7}, Black);
}

TEST_F(ShapesTest, StampsStayInAMaskAndUncoverAPicture) {
    auto mask = Filled(Color::Clear(), RenderTexture::Format::Mask);
    Material stamp = *Resources::Load<Material>("Shaders/Stamp");
    stamp.Set("picture", Filled(Color::White().WithAlpha(0.5f)));
    const Mesh left = Rectangle({0, 0, 0.5f, 1});
    for (int i = 0; i < 3; i++) Stamp(left, &stamp, *mask);
    stamp.Set("picture", Filled(Color::White()));
    Stamp(Rectangle({0, 0, 1, 0.25f}), &stamp, *mask);

    auto picture = Object::New("Letter")->Add<SpriteRenderer>();
    picture->GetObject()->localPosition = {10, 5, 0};
    picture->sprite = Sprite(Filled(Red));
    picture->size = {20, 10};
    picture->material = std::make_shared<Material>(*Resources::Load<Material>("Shaders/Masked"));
    picture->material->Set("_MaskTexture", mask);
    Display::Draw();
    ExpectInWorld({5, 5}, {0.5f, 0, 0, 1});
    ExpectInWorld({5, 1}, Red);
    ExpectInWorld({15, 1}, Red);
    ExpectInWorld({15, 5}, Black);
}

TEST_F(ShapesTest, APageIsDrawnOnItsSideOfTheFold) {
    auto page = Object::New("Page")->Add<SpriteRenderer>();
    page->GetObject()->localPosition = {10, 5, 0};
    page->GetObject()->localScale = {20, 10, 1};
    page->sprite = Sprite(Filled(Red));
    page->size = {1, 1};
    page->material = std::make_shared<Material>(*Resources::Load<Material>("Shaders/Page"));
    page->material->Set("_gradientLighten", 1.f);
    page->material->Set("_gradientShorten", 2.f);
    struct Case {
        Vector2 start, end;
        Color topLeft, bottomRight;
    };
    const Case cases[] = {
        {{0, 0}, {0, 0}, Red, Red},           // not folded
        {{0.5f, 0}, {1, 0.8f}, Black, Red},   // shows the corner of the page below
        {{0, 0.8f}, {0.5f, 0}, Black, Black}, // the folded corner
        {{0.3f, 1}, {0, 0.8f}, Red, Black},   {{1, 0}, {1, 0}, Black, Black}, // about to be folded
    };
    for (const Case& c : cases) {
        page->material->Set("_startPoint", Vector4{c.start.x, c.start.y});
        page->material->Set("_endPoint", Vector4{c.end.x, c.end.y});
        Display::Draw();
        ExpectInWorld({1, 9.5f}, c.topLeft);
        ExpectInWorld({19, 0.5f}, c.bottomRight);
    }
}

} // namespace
