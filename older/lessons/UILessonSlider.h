// UILessonSlider: lets its object's slider go back to its start when the finger leaves it, or the child the
// app.
#pragma once

#include "engine/canvas/CanvasSlider.h"

class UILessonSlider : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, sliderSnapBack); }

private:
    void Started() override;
    void ResetSlider();

    bool sliderSnapBack = false;
};
