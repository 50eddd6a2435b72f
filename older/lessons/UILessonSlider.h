// UILessonSlider: if sliderSnapBack is set, resets its object's slider when the finger lets go or the app
// loses focus.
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
