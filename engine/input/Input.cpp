#include "engine/input/Input.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Device.h"
#include "engine/draw/Display.h"

#include <algorithm>
#include <functional>
#include <map>
#include <utility>
#include <variant>

namespace {

// Something a finger or the mouse did that hasn't taken effect yet.
struct FingerEvent {
    int finger;
    PointerPhase phase;
    Vector2 position;
    double arrivedAt = Clock::UnscaledTime();

    bool IsLate() const { return Clock::UnscaledTime() >= arrivedAt + Input::MaxTapPause; }
};
struct WheelTurn {
    Vector2 position, notches;
};
struct Route {
    size_t depth = 0; // how many layers get the pointer, from the top
    bool isDown = false;
};

struct State {
    std::vector<Touch> touches;
    Vector2 mousePosition;
    bool isMultiTouch = true;
    int64_t lastLiftFrame = -2; // long enough ago that the first finger needn't wait, see IsTapTooSoon
    std::vector<Key> keys;
    std::map<int, Route> routes; // of each pointer

    // For the next frame.
    std::vector<FingerEvent> fingerEvents;
    std::vector<WheelTurn> wheelTurns;
    std::vector<std::variant<Key, std::string>> keysAndTexts;
} state;

std::vector<PointerLayer>& Layers() { // from the top
    static std::vector<PointerLayer> layers;
    return layers;
}

Touch* FindTouch(int finger) {
    auto found = std::find_if(state.touches.begin(), state.touches.end(),
                              [&](const Touch& touch) { return touch.finger == finger; });
    return found == state.touches.end() ? nullptr : &*found;
}
bool MouseIs(TouchPhase phase) {
    const Touch* mouse = FindTouch(Input::Mouse);
    return mouse && mouse->phase == phase;
}

// How many layers get a pointer at this position, from the top down to the first that takes it.
size_t DepthAt(Vector2 position) {
    const auto& layers = Layers();
    size_t depth = 1; // the lowest layer isn't asked: it gets whatever the others don't take
    while (depth < layers.size() && !layers[depth - 1].takesPointersAt(position)) ++depth;
    return depth;
}

// A finger that's down keeps its layers until it lifts.
void UpdateRoute(Route& route, const FingerEvent& event) {
    const bool isOnScreen = event.phase == PointerPhase::Down || event.phase == PointerPhase::Move;
    if (isOnScreen && !route.isDown) route.depth = DepthAt(event.position);
    if (event.phase != PointerPhase::Move) route.isDown = event.phase == PointerPhase::Down;
}

// Passes the event to the layers that get this pointer.
void Dispatch(const FingerEvent& event) {
    const auto& layers = Layers();
    Route& route = state.routes[event.finger];
    const size_t previousDepth = route.depth;
    UpdateRoute(route, event);
    const size_t depth = route.depth;
    for (size_t i = 0; i < depth; ++i) layers[i].handle(event.finger, event.phase, event.position);
    // Layers that got the pointer's last event, but don't get this one, are told that the pointer has left.
    for (size_t i = depth; i < previousDepth; ++i)
        layers[i].handle(event.finger, PointerPhase::Gone, event.position);
    if (event.phase == PointerPhase::Gone) state.routes.erase(event.finger);
}

void Scroll(const WheelTurn& turn) {
    const Vector2 screen = Display::Size();
    const float pixelsPerNotch = std::min(screen.x, screen.y) / 8;
    const Vector2 distance = turn.notches * pixelsPerNotch;
    for (const PointerLayer& layer : Layers())
        if (layer.scrollPageAt(turn.position, distance)) return;
    Input::WheelTurned(distance);
}

void MoveTo(Touch& touch, Vector2 position, TouchPhase phase) {
    touch.position = position;
    touch.phase = phase;
    touch.path.push_back(position);
}

bool IsTapIgnoredAt(Vector2 position) {
    return std::ranges::any_of(Layers(), [&](const PointerLayer& layer) {
        return layer.ignoresTapAt && layer.ignoresTapAt(position);
    });
}

bool MayStillTap(const Touch& touch) { return !touch.IsOver() && touch.IsBrief(); }

// Fingers tapping together lift at least two frames apart: the first tap may open a page over the others, and
// some pages take a frame to appear. A tap that's already late doesn't wait any longer, or a whole hand would
// take long on a slow screen.
bool IsTapTooSoon(const Touch& touch, const FingerEvent& event) {
    const bool isTap =
        event.phase == PointerPhase::Up && !Input::HasMoved(touch.downPosition, event.position);
    const bool hasAnotherJustLifted = Clock::FrameNumber() < state.lastLiftFrame + 2;
    return isTap && hasAnotherJustLifted && !event.IsLate();
}

// What happens to a finger's event. A finger never goes down and lifts in the same frame, so that the app
// sees every touch.
enum class Outcome {
    Ignored,  // dropped
    Applied,  // passed on to the layers in this frame
    TooEarly, // waits for the next frame
};

Outcome ApplyDown(const FingerEvent& event) {
    if (const Touch* previousTouch = FindTouch(event.finger)) {
        // If the finger has just lifted, its new touch waits for the next frame, so that the app first sees
        // the previous one end.
        const bool hasJustLifted = previousTouch->IsOver();
        return hasJustLifted ? Outcome::TooEarly : Outcome::Ignored;
    }
    // Without multi-touch, fingers tap one at a time. One that has been down for too long to tap doesn't keep
    // others from tapping: it may be a thumb that's holding the device.
    const bool isAnotherTapping = std::ranges::any_of(state.touches, &MayStillTap);
    if (isAnotherTapping && !state.isMultiTouch) return Outcome::Ignored;
    state.touches.push_back({.finger = event.finger,
                             .position = event.position,
                             .phase = TouchPhase::Began,
                             .path = {event.position},
                             .downPosition = event.position,
                             .downTime = event.arrivedAt,
                             .isTapIgnored = IsTapIgnoredAt(event.position)});
    return Outcome::Applied;
}

Outcome ApplyMove(const FingerEvent& event) {
    Touch* touch = FindTouch(event.finger);
    const bool isDown = touch && !touch->IsOver();
    if (!isDown) {
        // The mouse also moves while its button is up. That changes no touch, but the layers get the event.
        const bool isMouse = event.finger == Input::Mouse;
        return isMouse ? Outcome::Applied : Outcome::Ignored;
    }
    if (touch->phase == TouchPhase::Began) return Outcome::TooEarly; // the app sees the touch begin first
    MoveTo(*touch, event.position, TouchPhase::Moved);
    return Outcome::Applied;
}

// Ends the finger's touch. If that would be a tap that has to be ignored, changes the event to a
// cancellation, so that neither the app nor the layers see a tap.
Outcome ApplyLift(FingerEvent& event) {
    Touch* touch = FindTouch(event.finger);
    if (!touch || touch->IsOver()) return Outcome::Ignored;
    const bool hasJustBegun = touch->phase == TouchPhase::Began; // the app sees the touch begin first
    if (hasJustBegun || IsTapTooSoon(*touch, event)) return Outcome::TooEarly;
    const bool hasDragged = Input::HasMoved(touch->downPosition, event.position);
    if (touch->isTapIgnored && !hasDragged) event.phase = PointerPhase::Cancel;
    const bool isCancelled = event.phase == PointerPhase::Cancel;
    MoveTo(*touch, event.position, isCancelled ? TouchPhase::Cancelled : TouchPhase::Ended);
    touch->liftTime = event.arrivedAt;
    state.lastLiftFrame = Clock::FrameNumber();
    return Outcome::Applied;
}

Outcome Apply(FingerEvent& event) {
    switch (event.phase) {
    case PointerPhase::Down:
        return ApplyDown(event);
    case PointerPhase::Move:
        return ApplyMove(event);
    case PointerPhase::Up:
    case PointerPhase::Cancel:
        return ApplyLift(event);
    case PointerPhase::Gone:
        return Outcome::Applied;
    }
}

// Whether the finger that goes down in this event drags before it lifts, as far as the waiting events show.
bool BecomesDrag(std::vector<FingerEvent>::const_iterator down) {
    for (auto event = down; event != state.fingerEvents.end(); ++event) {
        if (event->finger != down->finger) continue;
        if (Input::HasMoved(down->position, event->position)) return true;
        if (event->phase == PointerPhase::Up) return false;
    }
    return false;
}

// Drumming hands can tap faster than a slow screen can follow. So that a new tap doesn't register seconds
// later, the same finger's earlier taps are dropped if they've already waited too long.
void ForgetLateTaps(int finger) {
    auto event = state.fingerEvents.begin();
    while (event != state.fingerEvents.end()) {
        const bool isNewTouch = event->finger == finger && event->phase == PointerPhase::Down;
        const bool isTap = isNewTouch && !BecomesDrag(event);
        if (isTap && event->IsLate())
            event = state.fingerEvents.erase(event); // without this event, the rest of the tap is ignored
        else
            ++event;
    }
}

// When the app goes to the background, all touches end, so nothing is still held when it returns.
const HandlerId letGo = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    if (!isEntered) return;
    for (const Touch& touch : state.touches)
        if (!touch.IsOver()) Input::AddFingerEvent(touch.finger, PointerPhase::Cancel, touch.position);
});

// Returns the finger events that take effect in this frame, and leaves any that are too early for the next.
std::vector<FingerEvent> ApplyFingerEvents() {
    std::vector<FingerEvent> events = std::exchange(state.fingerEvents, {});
    std::vector<FingerEvent> applied, postponed;
    for (FingerEvent& event : events) {
        // A finger's events stay in order: once one has to wait, so do all that follow.
        const bool mustWait = std::ranges::count(postponed, event.finger, &FingerEvent::finger) > 0;
        const Outcome outcome = mustWait ? Outcome::TooEarly : Apply(event);
        if (outcome == Outcome::TooEarly) postponed.push_back(event);
        if (outcome != Outcome::Applied) continue;
        applied.push_back(event);
        const bool hasLeft = event.phase == PointerPhase::Gone;
        if (event.finger == Input::Mouse && !hasLeft) state.mousePosition = event.position;
    }
    state.fingerEvents = std::move(postponed);
    return applied;
}

void RaiseKeyEvents() {
    state.keys.clear();
    for (const auto& keyOrText : std::exchange(state.keysAndTexts, {})) {
        if (const auto* text = std::get_if<std::string>(&keyOrText)) {
            Input::Typed(*text);
        } else {
            const Key& key = std::get<Key>(keyOrText);
            state.keys.push_back(key);
            Input::KeyPressed(key);
        }
    }
}

void Update() {
    std::erase_if(state.touches, std::mem_fn(&Touch::IsOver));
    for (Touch& touch : state.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.path.clear();
    }
    for (const FingerEvent& event : ApplyFingerEvents()) Guarded([&] { Dispatch(event); });
    for (const WheelTurn& turn : std::exchange(state.wheelTurns, {})) Guarded([&] { Scroll(turn); });
    RaiseKeyEvents();
}
const StepHook update(Step::Input, &Update);
const StepHook forget(Step::Close, [] { state = {}; });

} // namespace

PointerHook::PointerHook(const PointerLayer& layer) {
    Layers().insert(std::ranges::upper_bound(Layers(), layer.order, {}, &PointerLayer::order), layer);
}

double Touch::Seconds() const { return (IsOver() ? liftTime : Clock::UnscaledTime()) - downTime; }
bool Touch::IsBrief() const {
    constexpr double MaxTapTime = 1; // in seconds
    return Seconds() < MaxTapTime;
}
bool Touch::IsTap() const {
    return phase == TouchPhase::Ended && IsBrief() && !Input::HasMoved(downPosition, position);
}

const std::vector<Touch>& Input::Touches() { return state.touches; }
const Touch* Input::Find(int finger) { return FindTouch(finger); }
bool Input::IsFirstTouchNew() {
    return !state.touches.empty() && state.touches[0].phase == TouchPhase::Began;
}
float Input::MaxSlip() {
    constexpr float Millimetres = 3.2f, InchInMillimetres = 25.4f;
    return Millimetres * Device::I().DotsPerInch() / InchInMillimetres;
}
void Input::SetMultiTouch(bool on) { state.isMultiTouch = on; }

bool Input::IsOverUi(Vector2 position) {
    return std::ranges::any_of(Layers(),
                               [&](const PointerLayer& layer) { return layer.hasPageAt(position); });
}
bool Input::IsOverDocument(Vector2 position) {
    return std::ranges::any_of(Layers(), [&](const PointerLayer& layer) {
        return layer.order == PointerLayer::Pages && layer.takesPointersAt(position);
    });
}

Vector2 Input::MousePosition() { return state.mousePosition; }
bool Input::IsMousePressed() { return MouseIs(TouchPhase::Began); }
bool Input::IsMouseReleased() { return MouseIs(TouchPhase::Ended); }
bool Input::IsMouseHeld() {
    const Touch* mouse = FindTouch(Input::Mouse);
    return mouse && !mouse->IsOver();
}

bool Input::IsKeyPressed(std::string_view name) {
    return std::any_of(state.keys.begin(), state.keys.end(),
                       [&](const Key& key) { return key.name == name; });
}

void Input::AddFingerEvent(int finger, PointerPhase phase, Vector2 position) {
    if (phase == PointerPhase::Down) ForgetLateTaps(finger);
    state.fingerEvents.push_back({finger, phase, position});
}
void Input::TurnWheel(Vector2 position, Vector2 notches) { state.wheelTurns.push_back({position, notches}); }
void Input::Press(Key key) { state.keysAndTexts.emplace_back(std::move(key)); }
void Input::Type(std::string text) { state.keysAndTexts.emplace_back(std::move(text)); }
