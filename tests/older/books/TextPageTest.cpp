#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/books/PageBuilder.h"
#include "tests/engine/EngineTest.h"

namespace {

class TextPageTest : public EngineTest {};

TEST_F(TextPageTest, FindsAMarkBehindLettersWithAccents) {
    UseBuiltContent();
    Object::New("Camera")->Add<Camera>();
    const auto canvas = Object::New("Canvas");
    canvas->Add<Canvas>()->referenceSize = {2731, 2048};
    const auto placeOfStop = [&](const std::string& text) {
        const auto page = Resources::Load<ObjectTemplate>("UI/Books/Text Page")->Instantiate(canvas);
        page->Get<TextPageBuilder>()->Init({.Type = PageType::Text, .RawChildText = text}, {});
        Frames(1);
        return page->Get<TextPageBuilder>()->FindCharacter(".").value();
    };
    const Rect plain = placeOfStop("[Zoe]/sat. Sam sat"), accented = placeOfStop("[Zoë]/sat. Sam sat");
    EXPECT_NEAR(accented.x, plain.x, 0.01f);
    EXPECT_NEAR(accented.width, plain.width, 0.01f);
}

} // namespace
