#include "engine/canvas/CanvasScrollView.h"

#include "engine/base/Clock.h"
#include "engine/canvas/Canvas.h"

COMPONENT(CanvasScrollView)

void CanvasScrollView::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    EACH_FIELD(archive, content, horizontal, vertical);
}

// Content smaller than the view rests where its pivot says.
Vector2 CanvasScrollView::Rest() const {
    const Vector2 pivot = content->Pivot();
    return {std::min(x.range, 0.f) * pivot.x, std::min(y.range, 0.f) * (1 - pivot.y)};
}

// Other code may have moved or resized the content.
void CanvasScrollView::Read() {
    const Rect room = Room(), bounds = content->Bounds();
    const Vector2 place = content->GetObject()->localPosition.Flat();
    x.range = bounds.width - room.width;
    y.range = bounds.height - room.height;
    x.offset = room.x - place.x - bounds.x - Rest().x;
    y.offset = place.y + bounds.Bottom() - room.Bottom() - Rest().y;
    const Vector2 page = GetObject()->GetInParents<Canvas>()->Root()->Size();
    x.point = y.point = std::min(page.x, page.y) / 500;
}

void CanvasScrollView::Place() {
    const Rect room = Room(), bounds = content->Bounds();
    Vector3& place = content->GetObject()->localPosition;
    if (horizontal) place.x = room.x - bounds.x - x.offset - Rest().x;
    if (vertical) place.y = room.Bottom() - bounds.Bottom() + y.offset + Rest().y;
    const Vector2 now = Position();
    if (std::exchange(told, now) != now) Changed(now);
}

Vector2 CanvasScrollView::Position() const {
    return {x.range > 0 ? x.offset / x.range : 0, y.range > 0 ? 1 - y.offset / y.range : 1};
}

void CanvasScrollView::SetPosition(Vector2 newPosition) {
    StopMoving();
    if (!content) return;
    Read();
    x.offset = newPosition.x * std::max(x.range, 0.f);
    y.offset = (1 - newPosition.y) * std::max(y.range, 0.f);
    Place();
}

void CanvasScrollView::StopMoving() { x.Stop(), y.Stop(); }

void CanvasScrollView::LateFrame() {
    if (!content) return;
    Read();
    const float seconds = float(Clock::UnscaledFrameLength());
    x.Advance(seconds), y.Advance(seconds);
    Place();
}

bool CanvasScrollView::TakesDrag(Vector2 way) const {
    if (!content || !IsInteractable()) return false;
    return horizontal && vertical ? true : std::abs(way.x) > std::abs(way.y) ? horizontal : vertical;
}

void CanvasScrollView::DragBegan(const WorldPointer& pointer) {
    if (fingers.Take(pointer.id, pointer.screen)) Grip(pointer);
}

void CanvasScrollView::Grip(const WorldPointer& pointer) {
    Read();
    grip = GetObject()->ToLocal(pointer.world);
    if (horizontal) x.Drag();
    if (vertical) y.Drag();
}

void CanvasScrollView::Dragged(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasChanged()) Grip(pointer);
    const Vector2 way = GetObject()->ToLocal(pointer.world) - grip;
    if (x.IsDragged()) x.FollowTo(-way.x);
    if (y.IsDragged()) y.FollowTo(way.y);
    Place();
}

bool CanvasScrollView::Scroll(Vector2 way) {
    if (!content || !IsInteractable()) return false;
    Read();
    way = GetObject()->ToLocal(way) - GetObject()->ToLocal({});
    const bool goesAlong = horizontal && x.GoOnBy(vertical ? way.x : ScrollMotion::Sideways(way));
    const bool goesDown = vertical && y.GoOnBy(way.y);
    return goesAlong || goesDown;
}

void CanvasScrollView::DragEnded(const WorldPointer& pointer) {
    const bool hasLed = pointer.id == fingers.Leader();
    fingers.Remove(pointer.id);
    if (hasLed) LetGo();
}

void CanvasScrollView::PointerUp(const WorldPointer&) {
    if (fingers.Leader() == DragFingers::Nobody) x.LetGo(), y.LetGo(); // not dragged
}
