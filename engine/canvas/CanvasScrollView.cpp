#include "engine/canvas/CanvasScrollView.h"

#include "engine/base/Clock.h"
#include "engine/canvas/Canvas.h"

COMPONENT(CanvasScrollView)

void CanvasScrollView::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    EACH_FIELD(archive, content, horizontal, vertical);
}

// How far unscrolled content extends past the view's left and upper edges. That's 0, unless the content is
// smaller than the view: then its range is negative, and its pivot says where in the view it rests.
Vector2 CanvasScrollView::RestOffset() const {
    const Vector2 pivot = content->Pivot();
    return {std::min(xMotion.range, 0.f) * pivot.x, std::min(yMotion.range, 0.f) * (1 - pivot.y)};
}

float CanvasScrollView::PointLength() const {
    constexpr float PointsOnShorterSide = 500;
    const Vector2 canvasSize = GetObject()->GetInParents<Canvas>()->Root()->Size();
    return std::min(canvasSize.x, canvasSize.y) / PointsOnShorterSide;
}

// Updates both motions, since other code may have moved or resized the content.
void CanvasScrollView::ReadContent() {
    const Rect viewport = Viewport(), bounds = content->Bounds();
    xMotion.range = bounds.width - viewport.width;
    yMotion.range = bounds.height - viewport.height;
    const Vector2 position = content->GetObject()->localPosition.Flat();
    // How much of the content is hidden to the left of the view and above it. Here, y points up, so Bottom()
    // is the upper edge.
    const float hiddenLeft = viewport.x - position.x - bounds.x;
    const float hiddenAbove = position.y + bounds.Bottom() - viewport.Bottom();
    const Vector2 rest = RestOffset(); // computed from both ranges, so they're set first
    xMotion.offset = hiddenLeft - rest.x;
    yMotion.offset = hiddenAbove - rest.y;
    xMotion.pointLength = PointLength();
    yMotion.pointLength = xMotion.pointLength;
}

void CanvasScrollView::MoveContent() {
    const Rect viewport = Viewport(), bounds = content->Bounds();
    // Where the content would be with its upper left corner in that of the view. Here, y points up, so
    // Bottom() is the upper edge.
    const Vector2 inCorner{viewport.x - bounds.x, viewport.Bottom() - bounds.Bottom()};
    const Vector2 rest = RestOffset(); // 0, unless the content is smaller than the view
    // Scrolling to the right moves the content to the left, and scrolling down moves it up.
    Vector3& position = content->GetObject()->localPosition;
    if (horizontal) position.x = inCorner.x - xMotion.offset - rest.x;
    if (vertical) position.y = inCorner.y + yMotion.offset + rest.y;
    ReportPosition();
}

void CanvasScrollView::ReportPosition() {
    const Vector2 scrollPosition = Position();
    if (scrollPosition == reportedPosition) return;
    reportedPosition = scrollPosition;
    Changed(scrollPosition);
}

Vector2 CanvasScrollView::Position() const {
    return {xMotion.range > 0 ? xMotion.offset / xMotion.range : 0,
            yMotion.range > 0 ? 1 - yMotion.offset / yMotion.range : 1};
}

void CanvasScrollView::SetPosition(Vector2 newPosition) {
    StopMoving();
    if (!content) return;
    ReadContent();
    // Positions count from the bottom, but offsets from the top. A range is negative if the content is
    // smaller than the view.
    xMotion.offset = newPosition.x * std::max(xMotion.range, 0.f);
    yMotion.offset = (1 - newPosition.y) * std::max(yMotion.range, 0.f);
    MoveContent();
}

void CanvasScrollView::StopMoving() {
    xMotion.Stop();
    yMotion.Stop();
}

void CanvasScrollView::LateFrame() {
    if (!content) return;
    ReadContent();
    const float seconds = float(Clock::UnscaledFrameLength());
    xMotion.Advance(seconds);
    yMotion.Advance(seconds);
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
    if (horizontal) xMotion.BeginDrag();
    if (vertical) yMotion.BeginDrag();
}

void CanvasScrollView::Dragged(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    if (fingers.HasNewLeader()) StartDrag(pointer);
    const Vector2 movement = GetObject()->ToLocal(pointer.world) - dragStart;
    // The view scrolls against the finger: to the right as the finger moves left, and down as it moves up. In
    // `movement`, up is already positive, so only x has to be negated.
    if (xMotion.IsDragged()) xMotion.FollowTo(-movement.x);
    if (yMotion.IsDragged()) yMotion.FollowTo(movement.y);
    MoveContent();
}

bool CanvasScrollView::Scroll(Vector2 movement) {
    if (!content || !IsInteractable()) return false;
    ReadContent();
    // ToLocal converts points, so the origin is subtracted to convert a movement.
    const Vector2 localMovement = GetObject()->ToLocal(movement) - GetObject()->ToLocal({});
    // Most wheels only turn up and down, but they scroll a horizontal list, too.
    if (horizontal && !vertical) return xMotion.ScrollBy(ScrollMotion::Sideways(localMovement));
    const bool scrollsSideways = horizontal && xMotion.ScrollBy(localMovement.x);
    const bool scrollsDown = vertical && yMotion.ScrollBy(localMovement.y);
    return scrollsSideways || scrollsDown;
}

void CanvasScrollView::LetGo() {
    xMotion.LetGo();
    yMotion.LetGo();
}

void CanvasScrollView::DragEnded(const WorldPointer& pointer) {
    const bool wasLeading = pointer.id == fingers.Leader();
    fingers.Remove(pointer.id);
    if (wasLeading) LetGo();
}

void CanvasScrollView::PointerDown(const WorldPointer&) {
    xMotion.Hold();
    yMotion.Hold();
}

void CanvasScrollView::PointerUp(const WorldPointer&) {
    const bool isDragged = fingers.Leader() != DragFingers::Nobody;
    if (isDragged) return;     // DragEnded lets go of it
    CanvasScrollView::LetGo(); // not CanvasPager's, since a tap must not turn its page
}
