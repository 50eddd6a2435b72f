// Steps for fingers, mouse and keyboard.

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/input/TextEditor.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/ScrollView.h"
#include "tools/play/Finger.h"
#include "tools/play/Hands.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

static int finger = 0;                   // the one that the next steps use
static std::map<int, Vector2> positions; // of each finger, at its last event

static void Point(PointerPhase phase, Vector2 position) {
    positions[finger] = position;
    Finger::Point(phase, position, finger);
}

// Where the center of an object in the world is on the screen, or would be if the object is outside of it.
// Uses the object's collider if it has one, otherwise what it draws.
static std::optional<Vector2> ScreenCenterOf(const Ref<Object>& object) {
    if (!object || !Camera::Main()) return std::nullopt;
    auto collider = object->GetBelow<Collider>();
    Rect bounds = collider ? collider->Bounds() : Renderer::BoundsBelow(*object);
    if (bounds.width <= 0) return std::nullopt;
    return Finger::WorldToScreen(bounds.Center());
}

// Where on the screen a finger can touch an object in the world. Returns nothing if there's no such object,
// and fails if the object can't be touched.
static std::optional<Vector2> FindTouchPoint(const std::string& name) {
    const auto object = Scenes::FindObject(name);
    const auto middle = ScreenCenterOf(object);
    if (!middle) return std::nullopt;
    const auto collider = object->GetBelow<Collider>();
    if (collider && !collider->IsActive()) throw PlayError("'" + name + "' can't be touched");
    if (!Shown::Screen().Contains(*middle)) throw PlayError("'" + name + "' is outside the screen");
    if (auto hit = Finger::ElementAt(*middle))
        throw PlayError("'" + name + "' is under " + Shown::Of(hit).Describe());
    return middle;
}

// The center of an element, or of an object on a canvas or in the world. Fails if a finger can't reach it.
static Vector2 FindReachable(const std::string& word) {
    const auto found = Shown::Find(word);
    if (!found) {
        if (const auto center = FindTouchPoint(word)) return *center;
        if (Shown::Find(word, Shown::Where::Anywhere))
            throw PlayError("'" + word + "' is outside the screen; try scroll-to");
        throw PlayError("there is no '" + word + "'; " + Shown::DescribeTexts());
    }
    const Vector2 center = found->Box().Center();
    if (Finger::CanReach(*found)) return center;
    if (const auto element = Finger::ElementAt(center))
        throw PlayError("'" + word + "' is under " + Shown::Of(element).Describe());
    if (const auto object = Finger::ObjectAt(center))
        throw PlayError("'" + word + "' is under " + object->name);
    throw PlayError("'" + word + "' can't be touched, or is outside the screen");
}

static bool Responds(Vector2 position) {
    if (SecondTap::IsIgnored(Hands::Flipped(position))) return false;
    const auto listener = Pointers::TapListener(Finger::ElementAt(position));
    return !listener || listener->IsEnabledInTree();
}

// Like a person, waits until the thing is there, has stopped moving and responds. Some things never stop
// moving, so after a while, a moving one will do.
static Vector2 AwaitThing(const std::string& word) {
    constexpr double RestTime = 1, MaxMovingTime = 3, Patience = 30; // in seconds
    const double begin = Clock::UnscaledTime();
    double appearedAt = begin, movedAt = begin;
    std::optional<Vector2> restingPlace; // where the thing last moved to; empty while it can't be reached
    while (true) {
        const double now = Clock::UnscaledTime();
        std::string complaint = "'" + word + "' doesn't respond";
        try {
            const Vector2 position = FindReachable(word);
            if (!restingPlace) appearedAt = now;
            if (!restingPlace || (position - *restingPlace).Length() >= 1) {
                restingPlace = position;
                movedAt = now;
            }
            const bool isResting = now >= movedAt + RestTime;
            const bool neverRests = now >= appearedAt + MaxMovingTime;
            if ((isResting || neverRests) && Responds(position)) return position;
        } catch (const PlayError& error) {
            restingPlace.reset();
            complaint = error.what();
        }
        if (now > begin + Patience) throw PlayError(complaint);
        MainLoop::RunFrame();
    }
}

// X Y, or the position of a thing once it can be touched.
static Vector2 Place(PlayWords& words) {
    if (!words.IsPointNext()) return AwaitThing(words.Word("a name, a text or a point"));
    const float x = float(words.Number("a number"));
    const float y = float(words.Number("a second number"));
    return {x, y};
}

static std::string TapAt(Vector2 point, PlayWords& words) {
    const int taps = words.IsEmpty() ? 1 : int(words.Number("how often"));
    for (int i = 0; i < taps; ++i) {
        Point(PointerPhase::Down, point);
        Point(PointerPhase::Up, point);
    }
    Point(PointerPhase::Gone, point);
    return "";
}

static std::string Tap(App&, PlayWords& words) { return TapAt(Place(words), words); }
static std::string Poke(App&, PlayWords& words) {
    return TapAt(FindReachable(words.Word("a name or a text")), words);
}

static std::string Press(App&, PlayWords& words) {
    Point(PointerPhase::Down, Place(words));
    return "";
}

static void MoveTo(Vector2 position, double seconds) {
    const Vector2 from = positions[finger];
    const int moves = std::max(1, int(seconds * 60));
    for (int move = 1; move <= moves; ++move)
        Point(PointerPhase::Move, from + (position - from) * (float(move) / float(moves)));
}

static double LengthOfMove(PlayWords& words) { return words.IsEmpty() ? 0.3 : words.Number("seconds"); }

static std::string Move(App&, PlayWords& words) {
    const Vector2 to = Place(words);
    MoveTo(to, LengthOfMove(words));
    return "";
}

static void LiftFinger() {
    const Vector2 point = positions[finger];
    Point(PointerPhase::Up, point);
    Point(PointerPhase::Gone, point);
}

static std::string Lift(App&, PlayWords&) {
    LiftFinger();
    return "";
}

static std::string UseFinger(App&, PlayWords& words) {
    finger = int(words.Number("a finger's number"));
    return "";
}

static std::string Drag(App&, PlayWords& words) {
    const Vector2 from = Place(words), to = Place(words);
    Point(PointerPhase::Down, from);
    MoveTo(to, LengthOfMove(words));
    LiftFinger();
    return "";
}

// The innermost visible list that contains the thing, or the whole screen: where a finger can scroll to it.
static Rect ListAround(const std::optional<Shown>& target) {
    for (auto parent = target ? target->element : nullptr; parent; parent = parent->Parent()) {
        const Rect box = Shown::Of(parent).Box().Intersect(Shown::Screen());
        if (dynamic_cast<ScrollView*>(parent.Get()) && box.width > 0 && box.height > 0) return box;
    }
    return Shown::Screen();
}

static std::optional<Vector2> FindAnywhere(const std::string& word) {
    const auto shown = Shown::Find(word, Shown::Where::Anywhere);
    return shown ? shown->Box().Center() : ScreenCenterOf(Scenes::FindObject(word));
}

// Drags the list once, to bring the thing closer to the list's center.
static void DragCloser(const std::string& word) {
    constexpr float MaxShare = 0.7f; // how much of the list's width or height a single drag covers
    const Rect list = ListAround(Shown::Find(word, Shown::Where::Anywhere));
    const Vector2 wantedShare = (list.Center() - FindAnywhere(word).value()) / list.Size();
    Vector2 draggedShare; // only across or only down
    if (std::abs(wantedShare.x) > std::abs(wantedShare.y))
        draggedShare.x = std::clamp(wantedShare.x, -MaxShare, MaxShare);
    else
        draggedShare.y = std::clamp(wantedShare.y, -MaxShare, MaxShare);
    const Vector2 movement = draggedShare * list.Size();
    const Vector2 end = list.Center() + movement / 2;
    Point(PointerPhase::Down, list.Center() - movement / 2);
    MoveTo(end, 0.3);
    MoveTo(end, 0.1); // a finger that rests before it lifts doesn't fling the list
    LiftFinger();
}

static std::string ScrollTo(App&, PlayWords& words) {
    const std::string word = words.Word("a name or a text");
    WaitUntil([&] { return FindAnywhere(word).has_value(); }, "there is no '" + word + "'");
    constexpr int MaxDrags = 30;
    for (int drags = 0;; ++drags) {
        try {
            FindReachable(word);
            return "";
        } catch (const PlayError&) { // says why the thing can't be reached, which only matters at the end
            if (drags == MaxDrags || !FindAnywhere(word)) throw;
        }
        DragCloser(word);
    }
}

static std::string TurnWheel(App&, PlayWords& words) {
    const Vector2 position = Place(words);
    const float down = float(words.Number("a number of notches"));
    const float right = words.IsEmpty() ? 0 : float(words.Number("notches to the right"));
    Hands::TurnWheel(position, {right, down});
    RunFor(1.0 / 60);
    return "";
}

static std::string Type(App&, PlayWords& words) {
    const std::string text = words.Word("a text");
    WaitUntil(&TextEditor::IsAnyTyping, "nothing that can be typed into has the focus");
    Hands::Type(text);
    RunFor(0.05);
    return "";
}

static std::string PressKey(App&, PlayWords& words) {
    const std::string name = words.Word("a key");
    const int times = words.IsEmpty() ? 1 : int(words.Number("how often"));
    for (int i = 0; i < times; ++i) Hands::Press({.name = name});
    RunFor(0.05);
    return "";
}

static const PlaySteps steps{
    {"tap",
     "PLACE [TIMES] - taps a thing, given by its name, key or text, once it keeps still and responds; or "
     "taps X Y at once, in pixels from the top left; a number in quotes is a text",
     &Tap},
    {"poke", "THING [TIMES] - taps it at once, whether it responds or not, as impatient people do", &Poke},
    {"drag", "PLACE PLACE [SECONDS] - drags a finger from one to the other", &Drag},
    {"press", "PLACE - puts a finger down", &Press},
    {"move", "PLACE [SECONDS] - moves the finger there", &Move},
    {"scroll-to", "THING - scrolls the list around it, or the map, until it can be reached", &ScrollTo},
    {"lift", "- lifts the finger", &Lift},
    {"finger", "NUMBER - uses another finger from now on; the first is 0, in a window the mouse", &UseFinger},
    {"wheel", "PLACE DOWN [RIGHT] - turns the mouse wheel there by that many notches; a minus turns it back",
     &TurnWheel},
    {"type", "TEXT - types into what has the focus", &Type},
    {"key", "NAME [TIMES] - presses a key, such as Return or Backspace", &PressKey},
};
