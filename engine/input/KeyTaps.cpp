#include "engine/input/KeyTaps.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TextEditor.h"

static constexpr double Rest = 0.4, LongestWatch = 5; // in seconds

// The thing that somebody has tapped with a key, and the one that would be tapped there now.
static struct {
    std::string key;
    std::optional<Vector2> place;
    double pressed = -100, moved = -100; // when
} last;
static const StepHook forget(Step::Close, [] { last = {}; });
static const HandlerId typing = Input::Typed.Add([](const std::string&) {
    if (TextEditor::IsAnyTyping()) last = {}; // who types knows the page
});

KeyTaps::KeyTaps(PointerLayer::Order o, Find f) : order(o), find(f) {
    KeyTaps** place = &top;
    while (*place && (*place)->order <= order) place = &(*place)->below;
    below = *place;
    *place = this;
}

std::optional<Vector2> KeyTaps::PlaceOf(std::string_view key) {
    for (const KeyTaps* room = top; room; room = room->below)
        if (const auto place = room->find(key)) return place;
    return std::nullopt;
}

bool KeyTaps::Tap(std::string_view key) {
    const auto place = PlaceOf(key);
    if (!place || (last.key == key && Clock::UnscaledTime() < last.moved + Rest)) return bool(place);
    last = {.key = std::string(key), .place = place, .pressed = Clock::UnscaledTime()};
    for (auto phase : {PointerPhase::Down, PointerPhase::Up, PointerPhase::Gone})
        Input::Point(Finger, phase, *place);
    return true;
}

// Whoever still waits after a while presses again because nothing has come.
void KeyTaps::Watch() {
    if (Clock::UnscaledTime() > last.pressed + LongestWatch) return;
    const auto place = PlaceOf(last.key);
    const bool isSame = place && last.place ? !Input::HasLeft(*last.place, *place) : place == last.place;
    if (isSame) return;
    last.place = place;
    last.moved = Clock::UnscaledTime();
}
const StepHook KeyTaps::watch(Step::EndOfFrame, &KeyTaps::Watch);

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
