#include "older/lessons/UILessonSlider.h"

#include "engine/base/MainLoop.h"

COMPONENT(UILessonSlider)

void UILessonSlider::Started() {
    GetObject()->Get<CanvasSlider>()->DragStopped.Add(*this, [this] { ResetSlider(); });
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (!isGained) ResetSlider();
    });
}

void UILessonSlider::ResetSlider() {
    const auto slider = GetObject()->Get<CanvasSlider>();
    if (sliderSnapBack) slider->SetValue(slider->Low());
}
