#include "older/books/SliderTextLine.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"
#include "tests/engine/EngineTest.h"

namespace {

// A line with the real template.
class SliderTextLineTest : public EngineTest {
protected:
    SliderTextLineTest() {
        UseBuiltContent();
        Object::New("Camera")->Add<Camera>();
        const auto canvas = Object::New("Canvas");
        canvas->Add<Canvas>()->referenceSize = {2731, 2048};
        line = Resources::Load<ObjectTemplate>("UI/Books/Slider Line")
                   ->Instantiate(canvas)
                   ->Get<SliderTextLine>();
        line->Init("\"[The] (sh)ip,\"", 10, {});
        line->ReadToEnd.Add(*line, [this] { ++ends; });
        line->SetSliderEnabled(true);
    }

    Ref<Object> Slider() { return line->GetObject()->Find("Slider"); }
    void Draw(float share) {
        const Rect track = CanvasRect::BoundsOf(*Slider());
        const Vector2 place = {track.x + share * track.width, 0};
        line->OnPointerDown({.id = 0, .screen = {}, .world = Slider()->ToWorld()(place)});
        Seconds(0.5);
        line->OnDragEnd();
    }

    Ref<SliderTextLine> line;
    int ends = 0;
};

TEST_F(SliderTextLineTest, IsReadOnceItsLastLetterIsReached) {
    Draw(0.6f);
    EXPECT_EQ(ends, 0);
    Draw(0.8f); // the comma and the quotation mark belong to the p
    EXPECT_EQ(ends, 1);
}

TEST_F(SliderTextLineTest, RunsBackBeforeItGoes) {
    Draw(0.9f);
    line->SetSliderEnabled(false);
    Seconds(0.2);
    EXPECT_FALSE(line->AtLastGrapheme());
    EXPECT_TRUE(Slider()->IsActive());
    Seconds(0.3);
    EXPECT_FALSE(Slider()->IsActive());
    line->SetSliderEnabled(true);
    Draw(0);
    EXPECT_FALSE(line->AtLastGrapheme());
}

} // namespace
