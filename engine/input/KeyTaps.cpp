#include "engine/input/KeyTaps.h"

#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TextEditor.h"

static constexpr int OwnFinger = 16; // people have the numbers below

KeyTaps::KeyTaps(PointerLayer::Order o, Find f) : order(o), find(f) {
    KeyTaps** place = &top;
    while (*place && (*place)->order <= order) place = &(*place)->below;
    below = *place;
    *place = this;
}

bool KeyTaps::Tap(std::string_view key) {
    for (const KeyTaps* room = top; room; room = room->below)
        if (const auto place = room->find(key)) {
            for (auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone})
                Input::Point(OwnFinger, phase, *place);
            return true;
        }
    return false;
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

// Whoever types into a field decides alone what becomes of a key.
static const HandlerId listening = Input::KeyPressed.Add([](const Key& key) {
    if (!key.isHeld && !TextEditor::IsAnyTyping()) KeyTaps::Tap(key.name);
});
