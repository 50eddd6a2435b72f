// The finger of all steps and players. Places are shares of the screen, from its lower left, unless it is
// told otherwise.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/input/PointerLayer.h"
#include "engine/ui/Panels.h"

namespace Finger {

// One thing that a finger does, and the pause after it. The place is in pixels.
void Point(PointerPhase phase, Vector2 place, int finger = 0);
// Fingers do something 60 times in a second, however many frames there are: at 30, two things fall into one.
void Pause();

using Way = std::function<Vector2(Vector2)>; // from a place on a line to the pixel where the finger is then
inline Vector2 ToPixels(Vector2 shareOfScreen) { return shareOfScreen * Display::Size(); }
// Down at the beginning of the line, along it with so much at a time, and up at its end.
void Draw(const std::vector<Vector2>& line, float pace = 0.03f, const Way& way = &ToPixels);
// Where a child's finger is that follows a line of the world.
Way Wobbling(const Ref<Camera>& camera, float wobble);
inline void Tap(Vector2 place) { Draw({place}); }

inline Vector2 PlaceOf(Vector3 inWorld) { return Camera::Main()->WorldToView(inWorld); }
Vector2 MiddleOf(const Ref<Element>& element);
Vector2 MiddleOf(const Ref<Object>& onCanvas);
bool CanReach(const Ref<Element>& element); // nothing lies over it
bool CanReach(const Ref<Object>& onCanvas);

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
