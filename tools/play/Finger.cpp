#include "tools/play/Finger.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/draw/WorldHits.h"
#include "tools/play/Hands.h"
#include "tools/play/Steps.h"

static double next = 0; // when fingers do the next thing

void Finger::Point(PointerPhase phase, Vector2 place, int finger) {
    Hands::Point(finger, phase, place);
    if (phase == PointerPhase::Gone) next = Clock::UnscaledTime(); // what has been done shows in a new frame
    Pause();
}

void Finger::Pause() {
    constexpr double Pace = 1.0 / 60;
    const double now = Clock::UnscaledTime();
    const bool isInThisFrame = next > now - Clock::UnscaledFrameLength() + Clock::Hair;
    next = (isInThisFrame ? next : now) + Pace;
    RunFor(next - now);
}

void Finger::Draw(const std::vector<Vector2>& line, float pace, const Way& way) {
    Vector2 place = line.front();
    Point(PointerPhase::Down, way(place));
    for (size_t goal = 1; goal < line.size();) {
        for (float left = pace; left > 0 && goal < line.size();) {
            const float toGoal = (line[goal] - place).Length();
            place = MoveTowards(place, line[goal], left);
            left -= toGoal;
            if (left >= 0) ++goal;
        }
        Point(PointerPhase::Move, way(place));
    }
    Point(PointerPhase::Up, way(place));
    Point(PointerPhase::Gone, way(place));
}

Finger::Way Finger::Wobbling(const Ref<Camera>& camera, float wobble) {
    return [camera, wobble, way = 0.f](Vector2 place) mutable {
        way += 0.2f;
        const Vector2 beside{std::sin(way * 1.7f) + std::sin(way * 3.1f), std::sin(way * 2.3f + 1)};
        return camera->WorldToScreen(place + beside * (wobble / 2 * std::min(way, 1.f)));
    };
}

Vector2 Finger::MiddleOf(const Ref<Element>& element) {
    return element->GetPanel()->ToScreen(element->PanelBox().Center()) / Display::Size();
}

Vector2 Finger::MiddleOf(const Ref<Object>& onCanvas) {
    return PlaceOf(onCanvas->ToWorld()(CanvasRect::BoundsOf(*onCanvas).Center()));
}

bool Finger::CanReach(const Ref<Element>& element) {
    if (!element->IsDisplayed()) return false;
    const auto hit = Panels::ElementAt(MiddleOf(element) * Display::Size());
    return hit && hit->IsInside(element);
}

bool Finger::CanReach(const Ref<Object>& onCanvas) {
    const auto hit = WorldHits::Topmost(MiddleOf(onCanvas) * Display::Size());
    return hit && hit->IsBelow(*onCanvas);
}
