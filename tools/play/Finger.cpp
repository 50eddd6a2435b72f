#include "tools/play/Finger.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/draw/WorldHits.h"
#include "tools/play/Hands.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

static double next = 0; // the time of the next finger event

void Finger::Point(PointerPhase phase, Vector2 place, int finger) {
    Hands::Point(finger, phase, place);
    if (phase == PointerPhase::Gone) next = Clock::UnscaledTime(); // the next frame shows the result
    Pause();
}

void Finger::Pause() {
    constexpr double Pace = 1.0 / 60;
    const double now = Clock::UnscaledTime();
    const bool isInThisFrame = next > now - Clock::UnscaledFrameLength() + Clock::Tolerance;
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
        return Hands::Flipped(camera->WorldToScreen(place + beside * (wobble / 2 * std::min(way, 1.f))));
    };
}

Vector2 Finger::PlaceOf(Vector3 inWorld) { return Hands::Flipped(Camera::Main()->WorldToScreen(inWorld)); }
Vector2 Finger::MiddleOf(const Ref<Element>& element) {
    return Hands::Flipped(element->GetPanel()->ToScreen(element->PanelBox().Center()));
}
Vector2 Finger::MiddleOf(const Ref<Object>& onCanvas) { return Shown::Of(onCanvas).Box().Center(); }

Ref<Element> Finger::ElementAt(Vector2 place) { return Panels::ElementAt(Hands::Flipped(place)); }

// If a text lets touches through, it's reachable whenever the button around it is.
bool Finger::CanReach(const Ref<Element>& element) {
    if (!element->IsDisplayed()) return false;
    const auto hit = ElementAt(MiddleOf(element));
    Ref<Element> taker = element;
    while (taker && !taker->TakesHits()) taker = taker->Parent();
    return hit && (hit == taker || hit->IsInside(element));
}

static bool TakesHits(const Object& onCanvas) {
    const auto image = onCanvas.Get<CanvasImage>();
    const auto text = onCanvas.Get<CanvasText>();
    return (image && image->takesHits) || (text && text->takesHits);
}

bool Finger::CanReach(const Ref<Object>& onCanvas) {
    const Vector2 middle = MiddleOf(onCanvas);
    const auto hit = ElementAt(middle) ? nullptr : WorldHits::Topmost(Hands::Flipped(middle));
    Ref<Object> taker = onCanvas;
    while (taker && !TakesHits(*taker)) taker = taker->Parent();
    return hit && (hit == taker || hit->IsSelfOrBelow(*onCanvas));
}

bool Finger::CanReach(const Shown& thing) {
    return thing.element ? CanReach(thing.element) : CanReach(thing.object);
}
