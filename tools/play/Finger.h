// Finger: touches the screen for all steps and players. Positions are in pixels from the top left, as in
// screenshots.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/input/PointerLayer.h"
#include "engine/ui/Panels.h"

struct Shown;

namespace Finger {

// A single finger event, followed by a pause.
void Point(PointerPhase phase, Vector2 position, int finger = 0);
// Fingers produce 60 events per second at any frame rate: at 30 frames per second, two per frame.
void Pause();

// As fractions of the screen size, from the top left.
inline Vector2 At(float across, float down) { return Vector2{across, down} * Display::Size(); }

using Projection = std::function<Vector2(Vector2)>; // converts a point on a line to the finger's position
// Touches the start of the line, follows it in steps of length `pace`, and lifts at its end.
void Draw(const std::vector<Vector2>& line, float pace, const Projection& project);
inline void Draw(const std::vector<Vector2>& line, float shareOfScreenAtATime = 0.03f) {
    Draw(line, shareOfScreenAtATime * Display::Size().x, [](Vector2 position) { return position; });
}
// The wobbly path of a child's finger following a line in the world.
Projection Wobbling(const Ref<Camera>& camera, float wobble);
inline void Tap(Vector2 position) { Draw({position}); }
void Scribble(); // a zigzag in the middle of the screen, where pages expect a child's writing

Vector2 WorldToScreen(Vector3 position);
Vector2 CenterOf(const Ref<Element>& element);
Vector2 CenterOf(const Ref<Object>& onCanvas);

Ref<Element> ElementAt(Vector2 position);
Ref<Object> ObjectAt(Vector2 position); // the topmost one, unless an element covers it
// Whether a finger on its center would touch it, and not something covering it.
bool CanReach(const Ref<Element>& element);
bool CanReach(const Ref<Object>& onCanvas);
bool CanReach(const Shown& shown);

// Elements within a finger's reach, in page order.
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
