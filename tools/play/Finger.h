// The finger of all steps and players. Places are in pixels from the top left, as pictures of the screen show
// them.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/input/PointerLayer.h"
#include "engine/ui/Panels.h"

struct Shown;

namespace Finger {

// One thing that a finger does, and the pause after it.
void Point(PointerPhase phase, Vector2 place, int finger = 0);
// Fingers do something 60 times in a second, however many frames there are: at 30, two things fall into one.
void Pause();

// Shares of the screen, from its top left.
inline Vector2 At(float across, float down) { return Vector2{across, down} * Display::Size(); }

using Way = std::function<Vector2(Vector2)>; // from a place on a line to the one where the finger is then
// Down at the beginning of the line, along it with so much at a time, and up at its end.
void Draw(const std::vector<Vector2>& line, float pace, const Way& way);
inline void Draw(const std::vector<Vector2>& line, float shareOfScreenAtATime = 0.03f) {
    Draw(line, shareOfScreenAtATime * Display::Size().x, [](Vector2 place) { return place; });
}
// Where a child's finger is that follows a line of the world.
Way Wobbling(const Ref<Camera>& camera, float wobble);
inline void Tap(Vector2 place) { Draw({place}); }

Vector2 PlaceOf(Vector3 inWorld);
Vector2 MiddleOf(const Ref<Element>& element);
Vector2 MiddleOf(const Ref<Object>& onCanvas);

Ref<Element> ElementAt(Vector2 place);
// Whether a finger on its middle touches it, and nothing that lies over it.
bool CanReach(const Ref<Element>& element);
bool CanReach(const Ref<Object>& onCanvas);
bool CanReach(const Shown& thing);

// Elements that a finger can reach, in the order of the page.
template <class T = Element>
std::vector<Ref<T>> FindAll(std::string_view name, std::string_view ofClass = {}) {
    std::vector<Ref<T>> found;
    for (auto& panel : Panels::InOrder())
        for (auto& element : panel->Root()->QAll<T>(name, ofClass))
            if (CanReach(element)) found.push_back(element);
    return found;
}
template <class T = Element> Ref<T> Find(std::string_view name, std::string_view ofClass = {}) {
    const auto all = FindAll<T>(name, ofClass);
    return all.empty() ? Ref<T>() : all.front();
}

} // namespace Finger
