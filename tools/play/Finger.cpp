#include "tools/play/Finger.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/draw/WorldHits.h"
#include "tools/play/Hands.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

static double nextEventTime = 0;

void Finger::Point(PointerPhase phase, Vector2 position, int finger) {
    Hands::Point(finger, phase, position);
    if (phase == PointerPhase::Gone)
        nextEventTime = Clock::UnscaledTime(); // so that Pause runs a frame, which shows the result
    Pause();
}

// Called after each event. Lets the app run until the next one is due.
void Finger::Pause() {
    constexpr double Pace = 1.0 / 60;
    const double now = Clock::UnscaledTime();
    // A frame may be long enough for several events. If this one was due before the current frame, the finger
    // has rested, and its events are counted from now on.
    const bool isInThisFrame = nextEventTime > now - Clock::UnscaledFrameLength() + Clock::Tolerance;
    const double eventTime = isInThisFrame ? nextEventTime : now;
    nextEventTime = eventTime + Pace;
    RunFor(nextEventTime - now); // runs no frame if the next event still belongs to the current one
}

void Finger::Draw(const std::vector<Vector2>& line, float pace, const Projection& project) {
    Vector2 position = line.front();
    Point(PointerPhase::Down, project(position));
    size_t next = 1; // the point of the line that the finger is moving to
    while (next < line.size()) {
        float remainingLength = pace; // until the next finger event
        while (remainingLength > 0 && next < line.size()) {
            const float distance = (line[next] - position).Length();
            position = MoveTowards(position, line[next], remainingLength);
            remainingLength -= distance;
            const bool hasArrived = remainingLength >= 0;
            if (hasArrived) ++next;
        }
        Point(PointerPhase::Move, project(position));
    }
    Point(PointerPhase::Up, project(position));
    Point(PointerPhase::Gone, project(position));
}

void Finger::Scribble() { Draw({At(0.4f, 0.4f), At(0.4f, 0.6f), At(0.5f, 0.5f), At(0.6f, 0.6f)}); }

Finger::Projection Finger::Wobbling(const Ref<Camera>& camera, float wobble) {
    return [camera, wobble, progress = 0.f](Vector2 position) mutable {
        progress += 0.2f; // with each event of the finger
        // Sines of unrelated lengths, so that the wobble doesn't repeat itself.
        const Vector2 offset{std::sin(progress * 1.7f) + std::sin(progress * 3.1f),
                             std::sin(progress * 2.3f + 1)};
        const float strength = wobble / 2 * std::min(progress, 1.f); // the line begins almost accurately
        return Hands::Flipped(camera->WorldToScreen(position + offset * strength));
    };
}

Vector2 Finger::WorldToScreen(Vector3 position) {
    return Hands::Flipped(Camera::Main()->WorldToScreen(position));
}
Vector2 Finger::CenterOf(const Ref<Element>& element) {
    return Hands::Flipped(element->GetPanel()->ToScreen(element->PanelBox().Center()));
}
Vector2 Finger::CenterOf(const Ref<Object>& onCanvas) { return Shown::Of(onCanvas).Box().Center(); }

Ref<Element> Finger::ElementAt(Vector2 position) { return Panels::ElementAt(Hands::Flipped(position)); }
Ref<Object> Finger::ObjectAt(Vector2 position) {
    if (ElementAt(position)) return nullptr;
    return WorldHits::Topmost(Hands::Flipped(position));
}

// If a text lets touches through, it's reachable whenever the button around it is.
bool Finger::CanReach(const Ref<Element>& element) {
    if (!element->IsDisplayed()) return false;
    const auto hit = ElementAt(CenterOf(element));
    Ref<Element> target = element;
    while (target && !target->TakesHits()) target = target->Parent();
    return hit && (hit == target || hit->IsInside(element));
}

static bool TakesHits(const Object& onCanvas) {
    const auto image = onCanvas.Get<CanvasImage>();
    const auto text = onCanvas.Get<CanvasText>();
    return (image && image->takesHits) || (text && text->takesHits);
}

bool Finger::CanReach(const Ref<Object>& onCanvas) {
    const auto hit = ObjectAt(CenterOf(onCanvas));
    Ref<Object> target = onCanvas;
    while (target && !TakesHits(*target)) target = target->Parent();
    return hit && (hit == target || hit->IsSelfOrBelow(*onCanvas));
}

bool Finger::CanReach(const Shown& shown) {
    return shown.element ? CanReach(shown.element) : CanReach(shown.object);
}
