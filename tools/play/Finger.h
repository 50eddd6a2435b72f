// A child's finger. Places are shares of the screen, from its lower left.
#pragma once

#include "engine/input/PointerLayer.h"
#include "engine/ui/Panels.h"

namespace Finger {

void Point(PointerPhase phase, Vector2 place);
void Draw(const std::vector<Vector2>& line); // down at its beginning, up at its end
inline void Tap(Vector2 place) { Draw({place}); }

Vector2 MiddleOf(const Ref<Element>& element);
bool CanReach(const Ref<Element>& element); // nothing lies over it

// Those that a finger can reach, in the order of the page.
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
