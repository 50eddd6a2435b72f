#include "engine/device/Screen.h"

#include "engine/base/MainLoop.h"
#include "engine/device/Device.h"
#include "engine/draw/Display.h"

#include <algorithm>

namespace {

using enum ScreenOrientation;
const std::vector<ScreenOrientation> allOrientations{Portrait, PortraitUpsideDown, LandscapeLeft,
                                                     LandscapeRight};

std::vector<ScreenOrientation> allowed = allOrientations;
bool isUpsideDown = false; // compared to Portrait or LandscapeLeft

bool IsAllowed(ScreenOrientation orientation) {
    return std::ranges::find(allowed, orientation) != allowed.end();
}

struct ScreenState {
    Vector2 size;
    Rect safeArea;
    ScreenOrientation orientation;
    bool operator==(const ScreenState&) const = default;
};
ScreenState CurrentState() { return {Screen::Size(), Screen::SafeArea(), Screen::Orientation()}; }

void NotifyOfChanges() {
    static ScreenState previous = CurrentState();
    const ScreenState current = CurrentState();
    if (current == previous) return;
    previous = current;
    Screen::Changed();
}
constexpr int AfterTheWindow = 1;
const StepHook notifyOfChanges(Step::Window, NotifyOfChanges, AfterTheWindow);

const StepHook forget(Step::Close, [] {
    allowed = allOrientations;
    isUpsideDown = false;
});

} // namespace

Vector2 Screen::Size() { return Display::Size(); }

ScreenOrientation Screen::Orientation() {
    if (IsLandscape()) return isUpsideDown ? LandscapeRight : LandscapeLeft;
    return isUpsideDown ? PortraitUpsideDown : Portrait;
}

Rect Screen::SafeArea() {
    const auto [left, top, right, bottom] = SafeAreaInsets();
    return {left, bottom, Size().x - left - right, Size().y - top - bottom};
}

Sides<float> Screen::SafeAreaInsets() {
    const Sides<float> device = Device::I().SafeAreaInsets(); // when held upright
    switch (Orientation()) {
    case Portrait:
        return device;
    case LandscapeLeft: // the device's right edge is at the top
        return {.left = device.top, .top = device.right, .right = device.bottom, .bottom = device.left};
    case PortraitUpsideDown:
        return {.left = device.right, .top = device.bottom, .right = device.left, .bottom = device.top};
    case LandscapeRight: // the device's left edge is at the top
        return {.left = device.bottom, .top = device.left, .right = device.top, .bottom = device.right};
    }
}

void Screen::Allow(std::vector<ScreenOrientation> orientations) {
    allowed = std::move(orientations);
    if (!allowed.empty() && !IsAllowed(Orientation())) Turn(allowed.front());
}
void Screen::AllowAll() { Allow(allOrientations); }

bool Screen::Turn(ScreenOrientation orientation) {
    if (!IsAllowed(orientation) || !Device::I().CanBeTurned()) return false;
    const bool becomesLandscape = orientation == LandscapeLeft || orientation == LandscapeRight;
    if (becomesLandscape != IsLandscape()) Display::Resize({Size().y, Size().x});
    isUpsideDown = orientation == PortraitUpsideDown || orientation == LandscapeRight;
    return true;
}
