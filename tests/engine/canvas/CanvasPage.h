// CanvasPage: a canvas of 400 by 200 units on a screen with as many pixels.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/scene/ObjectTemplate.h"
#include "tests/engine/ContentTest.h"

class CanvasPage : public ContentTest {
protected:
    CanvasPage() {
        Display::Resize({400, 200});
        const auto camera = Object::New("Camera")->Add<Camera>();
        camera->background = {0, 0, 0, 1};
        camera->GetObject()->localPosition.z = -10;
    }
    void Open(const std::string& xml) {
        const std::string name = "Page" + std::to_string(++pages);
        Write(name + ".xml", xml);
        page = Resources::Load<ObjectTemplate>(name)->Instantiate();
        Frames(1);
        EXPECT_THAT(log, testing::IsEmpty());
    }
    Ref<Object> Find(const std::string& name) { return page->Find(name); }

    // Moves a finger through these points of the screen, one per frame, then lifts it.
    void Touch(std::vector<Vector2> way) {
        Input::AddFingerEvent(0, PointerPhase::Down, way[0]);
        Frames(1);
        for (const Vector2& at : way) {
            Input::AddFingerEvent(0, PointerPhase::Move, at);
            Frames(1);
        }
        Input::AddFingerEvent(0, PointerPhase::Up, way.back());
        Frames(1);
    }

    Ref<Object> page;

private:
    int pages = 0;
};
