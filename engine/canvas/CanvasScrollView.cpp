#include "engine/canvas/CanvasScrollView.h"

#include "engine/base/Clock.h"
#include "engine/canvas/Canvas.h"

COMPONENT(CanvasScrollView)

void CanvasScrollView::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    EACH_FIELD(archive, content, horizontal, vertical);
}

// Content smaller than the view rests where its pivot says. Its range is negative: the space left over.
Vector2 CanvasScrollView::RestOffset() const {
    const Vector2 pivot = content->Pivot();
    return {std::min(x.range, 0.f) * pivot.x, std::min(y.range, 0.f) * (1 - pivot.y)};
}

float CanvasScrollView::PointLength() const {
    constexpr float PointsOnShorterSide = 500;
    const Vector2 canvasSize = GetObject()->GetInParents<Canvas>()->Root()->Size();
    return std::min(canvasSize.x, canvasSize.y) / PointsOnShorterSide;
}

// Other code may have moved or resized the content.
void CanvasScrollView::ReadContent() {
    const Rect viewport = Viewport(), bounds = content->Bounds();
    x.range = bounds.width - viewport.width;
    y.range = bounds.height - viewport.height;
    const Vector2 position = content->GetObject()->localPosition.Flat();
    const Vector2 rest = RestOffset(); // depends on the ranges
    // How far its left edge is past the view's, and its upper edge above the view's. Here, y is up.
    x.offset = viewport.x - position.x - bounds.x - rest.x;
    y.offset = position.y + bounds.Bottom() - viewport.Bottom() - rest.y;
    x.pointLength = PointLength();
    y.pointLength = x.pointLength;
}

void CanvasScrollView::MoveContent() {
    const Rect viewport = Viewport(), bounds = content->Bounds();
    const Vector2 rest = RestOffset();
    Vector3& position = content->GetObject()->localPosition;
    // The same equations as in ReadContent, solved for the position.
    if (horizontal) position.x = viewport.x - bounds.x - x.offset - rest.x;
    if (vertical) position.y = viewport.Bottom() - bounds.Bottom() + y.offset + rest.y;

    const Vector2 scrollPosition = Position();
    if (scrollPosition == reportedPosition) return;
    reportedPosition = scrollPosition;
    Changed(scrollPosition);
}

Vector2 CanvasScrollView::Position() const {
    return {x.range > 0 ? x.offset / x.range : 0, y.range > 0 ? 1 - y.offset / y.range : 1};
}

void CanvasScrollView::SetPosition(Vector2 newPosition) {
    StopMoving();
    if (!content) return;
    ReadContent();
    x.offset = newPosition.x * std::max(x.range, 0.f);
    y.offset = (1 - newPosition.y) * std::max(y.range, 0.f);
    MoveContent();
}

void CanvasScrollView::StopMoving() {
    x.Stop();
    y.Stop();
}

void CanvasScrollView::LateFrame() {
    if (!content) return;
    ReadContent();
    const float seconds = float(Clock::UnscaledFrameLength());
    x.Advance(seconds);
    y.Advance(seconds);
    MoveContent();
}

bool CanvasScrollView::TakesDrag(Vector2 movement) const {
    if (!content || !IsInteractable()) return false;
    if (horizontal && vertical) return true;
    const bool isSideways = std::abs(movement.x) > std::abs(movement.y);
    return isSideways ? horizontal : vertical;
}

void CanvasScrollView::DragBegan(const WorldPointer& pointer) {
    if (fingers.AddAndLeadIfFirst(pointer.id, pointer.screen)) StartDrag(pointer);
}

void CanvasScrollView::StartDrag(const WorldPointer& pointer) {
    ReadContent();
    dragStart = GetObject()->ToLocal(pointer.world);
    if (horizontal) x.BeginDrag();
    if (vertical) y.BeginDrag();
}

void CanvasScrollView::Dragged(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasNewLeader()) StartDrag(pointer);
    const Vector2 movement = GetObject()->ToLocal(pointer.world) - dragStart;
    if (x.IsDragged()) x.FollowTo(-movement.x);
    if (y.IsDragged()) y.FollowTo(movement.y);
    MoveContent();
}

bool CanvasScrollView::Scroll(Vector2 movement) {
    if (!content || !IsInteractable()) return false;
    ReadContent();
    // ToLocal converts points, so the origin is subtracted to convert a movement.
    const Vector2 localMovement = GetObject()->ToLocal(movement) - GetObject()->ToLocal({});
    if (horizontal && !vertical) return x.ScrollBy(ScrollMotion::Sideways(localMovement));
    const bool scrollsSideways = horizontal && x.ScrollBy(localMovement.x);
    const bool scrollsDown = vertical && y.ScrollBy(localMovement.y);
    return scrollsSideways || scrollsDown;
}

void CanvasScrollView::LetGo() {
    x.LetGo();
    y.LetGo();
}

void CanvasScrollView::DragEnded(const WorldPointer& pointer) {
    const bool wasLeading = pointer.id == fingers.Leader();
    fingers.Remove(pointer.id);
    if (wasLeading) LetGo();
}

void CanvasScrollView::PointerDown(const WorldPointer&) {
    x.Hold();
    y.Hold();
}

void CanvasScrollView::PointerUp(const WorldPointer&) {
    const bool isDragged = fingers.Leader() != DragFingers::Nobody;
    if (isDragged) return;     // DragEnded lets go of it
    CanvasScrollView::LetGo(); // not CanvasPager's, since a tap must not turn its page
}
