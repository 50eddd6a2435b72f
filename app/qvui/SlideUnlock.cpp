#include "app/qvui/SlideUnlock.h"

#include "engine/ui/Slider.h"

static constexpr float AtStart = 0, NearEnd = 94, AtEnd = 100;

void SlideUnlock::SetVisualElements() { slider = TopElement->Q<Slider>("Slider"); }

void SlideUnlock::RegisterButtonCallbacks() {
    slider->On<ValueChanged<float>>(*this,
                                    [this](ValueChanged<float>& event) { FollowValue(event.newValue); });
    slider->On<PointerDown>(
        *this,
        [this](PointerDown& event) {
            if (!event.target->IsInside(slider->Handle())) event.Stop(); // tapping the end mustn't unlock
        },
        Phase::Down);
    slider->LetGo.Add(*this, [this] { SlideBack(); });
}

void SlideUnlock::FollowValue(float value) {
    if (!isComplete && value >= NearEnd) {
        isComplete = true;
        Complete().Forget();
    }
    if (isComplete) slider->SetValue(AtEnd);
}

Task<> SlideUnlock::Complete() {
    TopElement->AddClass("slideunlock--complete");
    slider->SetEnabled(false);
    co_await Delay(500);
    if (IsAlive()) OnSlideUnlockComplete();
}

void SlideUnlock::SlideBack() {
    if (isComplete) return;
    slider->SetEnabled(false);
    movement = Tweens::To([this] { return slider->Value(); },
                          [this](float value) { slider->SetValue(value); }, AtStart, 0.15)
                   .SetEase(Ease::Linear)
                   .SetOwner(*this)
                   .OnEnd([this] { slider->SetEnabled(true); });
}

void SlideUnlock::ResetSlider() {
    movement.Stop();
    isComplete = false;
    TopElement->RemoveClass("slideunlock--complete");
    slider->SetEnabled(true);
    slider->SetValue(AtStart);
}
