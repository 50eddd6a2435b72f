#include "engine/input/KeyTaps.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TextEditor.h"

#include <map>

namespace {

struct {
    std::string key;
    Vector2 position;
    double time = Clock::LongAgo;
} lastTap;
const StepHook forget(Step::Close, [] { lastTap = {}; });
const HandlerId typing = Input::Typed.Add([](const std::string&) {
    // Someone who has typed since the last tap has seen what it opened, so the next press is meant for that.
    if (TextEditor::IsAnyTyping()) lastTap = {};
});

std::multimap<PointerLayer::Order, KeyTaps::Find>& Finders() {
    static std::multimap<PointerLayer::Order, KeyTaps::Find> finders;
    return finders;
}

std::optional<Vector2> FindTarget(std::string_view key) {
    if (key.empty()) return std::nullopt; // some keyboards have unnamed keys
    for (const auto& [order, find] : Finders())
        if (const auto target = find(key)) return target;
    return std::nullopt;
}

// While someone is typing in a field, only the field decides what keys do.
const HandlerId listening = Input::KeyPressed.Add([](const Key& key) {
    if (!key.isHeld && !TextEditor::IsAnyTyping()) KeyTaps::Tap(key.name);
});

} // namespace

KeyTaps::KeyTaps(PointerLayer::Order order, Find find) { Finders().emplace(order, find); }

bool KeyTaps::Tap(std::string_view key) {
    const std::optional<Vector2> target = FindTarget(key);
    if (!target) return false;
    const bool isRepeated = key == lastTap.key && Clock::UnscaledTime() < lastTap.time + Input::MaxTapPause;
    const bool isNewTarget = Input::HasMoved(lastTap.position, *target);
    // The first press may have opened a page on which the same key taps something else. A quick second press
    // isn't meant for that.
    if (isRepeated && isNewTarget) return true;
    lastTap = {std::string(key), *target, Clock::UnscaledTime()};
    for (auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone})
        Input::AddFingerEvent(Finger, phase, *target);
    return true;
}

// Tries the points of a grid.
std::optional<Vector2> KeyTaps::FindFreePoint(const Rect& part, const std::function<bool(Vector2)>& isFree) {
    static constexpr int PointsPerSide = 9;
    const Rect visible = part.Intersect({0, 0, Screen::Size().x, Screen::Size().y});
    if (visible.width <= 0 || visible.height <= 0) return std::nullopt;
    for (int y = 0; y < PointsPerSide; ++y)
        for (int x = 0; x < PointsPerSide; ++x) {
            const Vector2 fraction = Vector2{float(x) + 0.5f, float(y) + 0.5f} / PointsPerSide;
            const Vector2 point = visible.Position() + fraction * visible.Size();
            if (isFree(point)) return point;
        }
    return std::nullopt;
}
