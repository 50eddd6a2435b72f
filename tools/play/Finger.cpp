#include "tools/play/Finger.h"

#include "engine/base/Maths.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "tools/play/Steps.h"

void Finger::Point(PointerPhase phase, Vector2 place) {
    Input::Point(0, phase, place * Display::Size());
    RunFor(1.0 / 60);
}

void Finger::Draw(const std::vector<Vector2>& line) {
    Vector2 place = line.front();
    Point(PointerPhase::Down, place);
    for (Vector2 target : line)
        while (place != target) Point(PointerPhase::Move, place = MoveTowards(place, target, 0.03f));
    Point(PointerPhase::Up, place);
    Point(PointerPhase::Gone, place);
}

Vector2 Finger::MiddleOf(const Ref<Element>& element) {
    return element->GetPanel()->ToScreen(element->PanelBox().Center()) / Display::Size();
}

bool Finger::CanReach(const Ref<Element>& element) {
    if (!element->IsDisplayed()) return false;
    const auto hit = Panels::ElementAt(MiddleOf(element) * Display::Size());
    return hit && hit->IsInside(element);
}
