#include "engine/device/Screen.h"

#include "engine/base/MainLoop.h"
#include "engine/device/Device.h"
#include "engine/draw/Display.h"

#include <algorithm>
#include <array>

namespace {

using enum ScreenOrientation;
const std::vector<ScreenOrientation> all{Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight};

std::vector<ScreenOrientation> allowed = all;
bool isTheOtherWay = false; // upside down, or landscape right

bool IsLandscape(ScreenOrientation direction) {
    return direction == LandscapeLeft || direction == LandscapeRight;
}

struct Look {
    Vector2 size = Screen::Size();
    Rect safeArea = Screen::SafeArea();
    ScreenOrientation orientation = Screen::Orientation();
    bool operator==(const Look&) const = default;
};

constexpr int AfterTheWindow = 1;
const StepHook notice(
    Step::Window,
    [] {
        static Look before;
        Look now;
        if (before == now) return;
        before = now;
        Screen::Changed();
    },
    AfterTheWindow);
const StepHook forget(Step::Close, [] { allowed = all, isTheOtherWay = false; });

} // namespace

Vector2 Screen::Size() { return Display::Size(); }

ScreenOrientation Screen::Orientation() {
    if (IsLandscape()) return isTheOtherWay ? LandscapeRight : LandscapeLeft;
    return isTheOtherWay ? PortraitUpsideDown : Portrait;
}

Rect Screen::SafeArea() {
    const auto [left, top, right, bottom] = SafeAreaInsets();
    return {left, bottom, Size().x - left - right, Size().y - top - bottom};
}

Sides<float> Screen::SafeAreaInsets() {
    Sides<float> upright = Device::I().SafeAreaInsets();
    std::array edges{upright.top, upright.right, upright.bottom, upright.left};
    // In landscape left, the device's right edge is at the top.
    int quarterTurns = Orientation() == LandscapeLeft        ? 1
                       : Orientation() == PortraitUpsideDown ? 2
                       : Orientation() == LandscapeRight     ? 3
                                                             : 0;
    std::rotate(edges.begin(), edges.begin() + quarterTurns, edges.end());
    return {.left = edges[3], .top = edges[0], .right = edges[1], .bottom = edges[2]};
}

void Screen::Allow(std::vector<ScreenOrientation> directions) {
    allowed = std::move(directions);
    if (!allowed.empty() && !Turn(Orientation())) Turn(allowed.front());
}
void Screen::AllowAll() { Allow(all); }

bool Screen::Turn(ScreenOrientation direction) {
    const bool isAllowed = std::find(allowed.begin(), allowed.end(), direction) != allowed.end();
    if (!isAllowed || !Device::I().CanBeTurned()) return false;
    if (::IsLandscape(direction) != IsLandscape()) Display::Resize({Size().y, Size().x});
    isTheOtherWay = direction == PortraitUpsideDown || direction == LandscapeRight;
    return true;
}
