#include "engine/draw/Mesh.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextField.h"
#include "tests/engine/ui/PageTest.h"

class AtRestTest : public PageTest {
protected:
    // Counts how often its page is redrawn.
    struct Counter : Element {
        void Draw(Painter&) override { ++drawn; }
        int drawn = 0;
    };

    // Shows a picture on a custom shape.
    struct Shape : Element {
        void Draw(Painter& painter) override {
            Mesh mesh;
            mesh.AddQuad({{{{0, 0}, {}}, {{50, 0}, {}}, {{50, 50}, {}}, {{0, 50}, {}}}});
            painter.Draw(mesh, Sprite(picture));
        }
        std::shared_ptr<RenderTexture> picture = std::make_shared<RenderTexture>(8, 8);
    };

    AtRestTest() { Display::Open("Page", Window::Kind::Headless, {400, 300}); }
    ~AtRestTest() override {
        MainLoop::Close();
        page->Clear();
        Display::Close();
    }
    bool ShowsSomethingNew() {
        Frames(1);
        return Display::Draw();
    }
};

TEST_F(AtRestTest, WhateverChangesOnAPageAtRestShowsInTheSameFrame) {
    Sheet(".box { position: absolute; width: 100px; height: 100px; background-color: #f00 }"
          ".blue { background-color: #00f } .slow { transition-duration: 1000ms; translate: 50px }"
          ".text { color: #0f0; font-size: 40px }");
    const auto counter = Add<Counter>("");
    const auto box = Add("box"), over = Add("box blue");
    const auto text = Add<Label>("text");
    const auto texture = std::make_shared<RenderTexture>(8, 8);
    Add<Image>("box")->SetSprite(Sprite(texture));
    const auto shape = Add<Shape>("");
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a text", [&] { text->SetText("Now"); }},
        {"a picture's contents", [&] { texture->AsTarget().Fill({0, 1, 0, 1}); }},
        {"a shape's picture", [&] { shape->picture->AsTarget().Fill({0, 1, 0, 1}); }},
        {"an offset", [&] { over->SetOffset({5, 0, 0}); }},
        {"the order", [&] { box->BringToFront(); }},
        {"a class", [&] { box->AddClass("blue"); }},
        {"a transition", [&] { box->AddClass("slow"), Frames(1); }}, // starts from the box's position
        {"an element that goes", [&] { box->RemoveFromParent(); }},
        {"a field", [&] { Add<TextField>("text"); }},
        {"a field's text", [&] { page->Q<TextField>()->SetText("Mia"); }},
        {"a caret", [&] { page->Q<TextField>()->Focus(); }},
    };
    for (const auto& [name, change] : changes) {
        SCOPED_TRACE(name);
        for (int frame = 0; frame < 100; ++frame) ShowsSomethingNew();
        const int drawn = counter->drawn;
        EXPECT_FALSE(ShowsSomethingNew());
        EXPECT_EQ(counter->drawn, drawn) << "nothing had changed";
        change();
        EXPECT_TRUE(ShowsSomethingNew());
    }
}
