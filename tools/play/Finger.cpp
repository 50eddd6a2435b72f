#include "tools/play/Finger.h"

#include "engine/base/Maths.h"
#include "engine/input/Input.h"
#include "tools/play/Steps.h"

void Finger::Point(PointerPhase phase, Vector2 place, int finger) {
    Input::Point(finger, phase, place);
    RunFor(1.0 / 60);
}

void Finger::Draw(const std::vector<Vector2>& line, float pace, const Way& way) {
    Vector2 place = line.front();
    Point(PointerPhase::Down, way(place));
    for (Vector2 target : line)
        while (place != target) {
            place = MoveTowards(place, target, pace);
            Point(PointerPhase::Move, way(place));
        }
    Point(PointerPhase::Up, way(place));
    Point(PointerPhase::Gone, way(place));
}

Vector2 Finger::MiddleOf(const Ref<Element>& element) {
    return element->GetPanel()->ToScreen(element->PanelBox().Center()) / Display::Size();
}

bool Finger::CanReach(const Ref<Element>& element) {
    if (!element->IsDisplayed()) return false;
    const auto hit = Panels::ElementAt(MiddleOf(element) * Display::Size());
    return hit && hit->IsInside(element);
}
