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

struct Report {
    int finger;
    PointerPhase phase;
    Vector2 position;
    double since = Clock::UnscaledTime(); // arrival time

    bool IsLate() const { return Clock::UnscaledTime() >= since + Input::LongestPause; }
};
struct Turn {
    Vector2 position, notches;
};
struct Way {
    size_t depth = 0; // how many layers get the pointer, from the top
    bool isDown = false;
};

struct State {
    std::vector<Touch> touches;
    Vector2 mousePosition;
    bool multiTouch = true;
    int64_t lifted = -2; // the frame in which a finger last lifted
    std::vector<Key> keys;
    std::map<int, Way> ways;
    std::vector<Report> reports;                         // touches for the next frame
    std::vector<Turn> turns;                             // wheel turns for the next frame
    std::vector<std::variant<Key, std::string>> strokes; // keys and text for the next frame
} now;

std::vector<PointerLayer>& Layers() { // from the top
    static std::vector<PointerLayer> layers;
    return layers;
}

Touch* FindTouch(int finger) {
    auto found = std::find_if(now.touches.begin(), now.touches.end(),
                              [&](const Touch& touch) { return touch.finger == finger; });
    return found == now.touches.end() ? nullptr : &*found;
}
bool MouseIs(TouchPhase phase) {
    const Touch* mouse = FindTouch(0);
    return mouse && mouse->phase == phase;
}

void Tell(const Report& report) {
    const auto [finger, phase, position, since] = report;
    const auto& layers = Layers();
    Way& way = now.ways[finger];
    const size_t before = way.depth;
    if (!way.isDown && (phase == PointerPhase::Down || phase == PointerPhase::Move)) {
        way.depth = 1; // the lowest layer isn't asked: it gets whatever the others don't take
        while (way.depth < layers.size() && !layers[way.depth - 1].takesPointersAt(position)) ++way.depth;
    }
    if (phase != PointerPhase::Move) way.isDown = phase == PointerPhase::Down;

    const size_t depth = way.depth;
    for (size_t i = 0; i < std::max(depth, before); ++i)
        layers[i].handle(finger, i < depth ? phase : PointerPhase::Gone, position);
    if (phase == PointerPhase::Gone) now.ways.erase(finger);
}

void Scroll(const Turn& turn) {
    const Vector2 screen = Display::Size();
    const Vector2 way = turn.notches * (std::min(screen.x, screen.y) / 8);
    for (const PointerLayer& layer : Layers())
        if (layer.scrollPageAt(turn.position, way)) return;
    Input::WheelTurned(way);
}

void MoveTo(Touch& touch, Vector2 position, TouchPhase phase) {
    touch.position = position;
    touch.phase = phase;
    touch.way.push_back(position);
}

enum class Change { None, Seen, TooEarly };

bool IsTapIgnoredAt(Vector2 position) {
    return std::ranges::any_of(Layers(), [&](const PointerLayer& layer) {
        return layer.ignoresTapAt && layer.ignoresTapAt(position);
    });
}

bool MayStillTap(const Touch& touch) { return !touch.IsOver() && touch.IsBrief(); }

// Fingers tapping together lift one by one: the first tap may open a page over the others, and some pages
// take a frame to appear. Whole hands on a slow screen don't wait long.
bool LiftsLater(const Touch& touch, const Report& report) {
    return report.phase == PointerPhase::Up && !Input::HasMoved(touch.from, report.position) &&
           !report.IsLate() && Clock::FrameNumber() < now.lifted + 2;
}

// A finger changes at most once per frame, so the app sees each change. A second one is too early.
Change Follow(Report& report) {
    const auto [finger, phase, position, since] = report;
    Touch* touch = FindTouch(finger);
    bool isDown = touch && !touch->IsOver();
    switch (phase) {
    case PointerPhase::Down:
        if (touch) return isDown ? Change::None : Change::TooEarly;
        if (!now.multiTouch && std::ranges::any_of(now.touches, &MayStillTap)) return Change::None;
        now.touches.push_back({.finger = finger,
                               .position = position,
                               .phase = TouchPhase::Began,
                               .way = {position},
                               .from = position,
                               .since = since,
                               .isIgnored = IsTapIgnoredAt(position)});
        break;
    case PointerPhase::Move:
        if (!isDown && finger != 0) return Change::None;
        if (isDown && touch->phase == TouchPhase::Began) return Change::TooEarly;
        if (isDown) MoveTo(*touch, position, TouchPhase::Moved);
        break;
    case PointerPhase::Up:
    case PointerPhase::Cancel:
        if (!isDown) return Change::None;
        if (touch->phase == TouchPhase::Began || LiftsLater(*touch, report)) return Change::TooEarly;
        if (touch->isIgnored && !Input::HasMoved(touch->from, position)) report.phase = PointerPhase::Cancel;
        MoveTo(*touch, position,
               report.phase == PointerPhase::Up ? TouchPhase::Ended : TouchPhase::Cancelled);
        touch->until = since;
        now.lifted = Clock::FrameNumber();
        break;
    case PointerPhase::Gone:
        break;
    }
    if (finger == 0 && phase != PointerPhase::Gone) now.mousePosition = position;
    return Change::Seen;
}

// Whether the finger moves away from where it came down.
bool Drags(auto down) {
    for (auto each = down; each != now.reports.end(); ++each) {
        if (each->finger != down->finger) continue;
        if (Input::HasMoved(down->position, each->position)) return true;
        if (each->phase == PointerPhase::Up) return false;
    }
    return false;
}

// Drumming hands can tap faster than a slow screen can follow. A new tap replaces its finger's old ones, or
// it would only register seconds later.
void ForgetLateTaps(int finger) {
    for (auto each = now.reports.begin(); each != now.reports.end();) {
        const bool isTap = each->finger == finger && each->phase == PointerPhase::Down && !Drags(each);
        each = isTap && each->IsLate() ? now.reports.erase(each) : each + 1;
    }
}

// When the app goes to the background, all touches end, so nothing is still held when it returns.
const HandlerId letGo = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    for (const Touch& touch : now.touches)
        if (isEntered && !touch.IsOver()) Input::Point(touch.finger, PointerPhase::Cancel, touch.position);
});

// Handles finger events since the last frame, except any that are too early.
std::vector<Report> FollowFingers() {
    std::vector<Report> seen, late;
    for (Report report : std::exchange(now.reports, {})) {
        const bool isLate = std::ranges::find(late, report.finger, &Report::finger) != late.end();
        const Change change = isLate ? Change::TooEarly : Follow(report);
        if (change == Change::Seen) seen.push_back(report);
        if (change == Change::TooEarly) late.push_back(report);
    }
    now.reports = std::move(late);
    return seen;
}

void Update() {
    std::erase_if(now.touches, std::mem_fn(&Touch::IsOver));
    for (Touch& touch : now.touches) {
        touch.phase = TouchPhase::Stationary;
        touch.way.clear();
    }
    for (const Report& report : FollowFingers()) Guarded([&] { Tell(report); });
    for (const Turn& turn : std::exchange(now.turns, {})) Guarded([&] { Scroll(turn); });

    now.keys.clear();
    for (auto& stroke : std::exchange(now.strokes, {}))
        if (auto* text = std::get_if<std::string>(&stroke)) {
            Input::Typed(*text);
        } else {
            now.keys.push_back(std::get<Key>(stroke));
            Input::KeyPressed(std::get<Key>(stroke));
        }
}
const StepHook update(Step::Input, &Update);
const StepHook forget(Step::Close, [] { now = {}; });

} // namespace

PointerHook::PointerHook(const PointerLayer& layer) {
    Layers().insert(std::ranges::upper_bound(Layers(), layer.order, {}, &PointerLayer::order), layer);
}

double Touch::Seconds() const { return (IsOver() ? until : Clock::UnscaledTime()) - since; }
bool Touch::IsBrief() const {
    constexpr double Longest = 1; // in seconds
    return Seconds() < Longest;
}
bool Touch::IsTap() const {
    return phase == TouchPhase::Ended && IsBrief() && !Input::HasMoved(from, position);
}

const std::vector<Touch>& Input::Touches() { return now.touches; }
const Touch* Input::Find(int finger) { return FindTouch(finger); }
bool Input::IsFirstTouchNew() { return !now.touches.empty() && now.touches[0].phase == TouchPhase::Began; }
float Input::LongestSlip() {
    constexpr float Millimetres = 3.2f, InchInMillimetres = 25.4f;
    return Millimetres * Device::I().DotsPerInch() / InchInMillimetres;
}
void Input::SetMultiTouch(bool on) { now.multiTouch = on; }

bool Input::IsOverUi(Vector2 position) {
    return std::ranges::any_of(Layers(),
                               [&](const PointerLayer& layer) { return layer.hasPageAt(position); });
}
bool Input::IsOverDocument(Vector2 position) {
    return std::ranges::any_of(Layers(), [&](const PointerLayer& layer) {
        return layer.order == PointerLayer::Pages && layer.takesPointersAt(position);
    });
}

Vector2 Input::MousePosition() { return now.mousePosition; }
bool Input::IsMousePressed() { return MouseIs(TouchPhase::Began); }
bool Input::IsMouseReleased() { return MouseIs(TouchPhase::Ended); }
bool Input::IsMouseHeld() {
    const Touch* mouse = FindTouch(0);
    return mouse && !mouse->IsOver();
}

bool Input::IsKeyPressed(std::string_view name) {
    return std::any_of(now.keys.begin(), now.keys.end(), [&](const Key& key) { return key.name == name; });
}

void Input::Point(int finger, PointerPhase phase, Vector2 position) {
    if (phase == PointerPhase::Down) ForgetLateTaps(finger);
    now.reports.push_back({finger, phase, position});
}
void Input::TurnWheel(Vector2 position, Vector2 notches) { now.turns.push_back({position, notches}); }
void Input::Press(Key key) { now.strokes.emplace_back(std::move(key)); }
void Input::Type(std::string text) { now.strokes.emplace_back(std::move(text)); }
