#include "engine/input/KeyTaps.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TextEditor.h"

#include <map>

namespace {

// The last key pressed.
struct {
    std::string key;
    Vector2 place; // where it tapped
    double at = Clock::LongAgo;
} last;
const StepHook forget(Step::Close, [] { last = {}; });
const HandlerId typing = Input::Typed.Add([](const std::string&) {
    if (TextEditor::IsAnyTyping()) last = {}; // someone typing has seen the page
});

std::multimap<PointerLayer::Order, KeyTaps::Find>& Rooms() {
    static std::multimap<PointerLayer::Order, KeyTaps::Find> rooms;
    return rooms;
}

std::optional<Vector2> PlaceOf(std::string_view key) {
    if (key.empty()) return std::nullopt; // some keyboards have unnamed keys
    for (const auto& [order, find] : Rooms())
        if (const auto place = find(key)) return place;
    return std::nullopt;
}

// While someone is typing in a field, only the field decides what keys do.
const HandlerId listening = Input::KeyPressed.Add([](const Key& key) {
    if (!key.isHeld && !TextEditor::IsAnyTyping()) KeyTaps::Tap(key.name);
});

} // namespace

KeyTaps::KeyTaps(PointerLayer::Order order, Find find) { Rooms().emplace(order, find); }

bool KeyTaps::Tap(std::string_view key) {
    const auto place = PlaceOf(key);
    const bool isSecond = last.key == key && Clock::UnscaledTime() < last.at + Input::LongestPause;
    if (!place || (isSecond && Input::HasMoved(last.place, *place))) return bool(place);
    last = {std::string(key), *place, Clock::UnscaledTime()};
    for (auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone})
        Input::Point(Finger, phase, *place);
    return true;
}

std::optional<Vector2> KeyTaps::PlaceIn(const Rect& part, const std::function<bool(Vector2)>& isFree) {
    static constexpr int Places = 9; // along each side
    const Rect seen = part.Intersect({0, 0, Screen::Size().x, Screen::Size().y});
    if (seen.width <= 0 || seen.height <= 0) return std::nullopt;
    for (int y = 0; y < Places; ++y)
        for (int x = 0; x < Places; ++x) {
            const Vector2 share = Vector2{float(x) + 0.5f, float(y) + 0.5f} / Places;
            const Vector2 place = seen.Position() + share * seen.Size();
            if (isFree(place)) return place;
        }
    return std::nullopt;
}
