#include "app/tracing/TraceInput.h"

#include "app/tracing/MathHelper.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Maths.h"

COMPONENT(TraceInput)

static constexpr int MaxIterationsCount = 256; // the most points that the brush passes in one movement
static constexpr float SharpTurn = 60;         // in degrees

void TraceInput::Fields(Archive& archive) {
    EACH_FIELD(archive, Camera, TracePainter, GeometryContainer, BrushMover, MoveDirection, ConnectRadius,
               TurnRadius, breakRange, UpdateOnDown, brushObjToRotateOnMove);
}

void TraceInput::Created() {
    if (!Camera) Camera = ::Camera::Main();
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (isGained) return;
        if (IsDragging()) OnUp();
        ReleaseBrush(); // also drops a finger that's only resting on the brush
    });
}

void TraceInput::Activate() {
    SetEnabled(true);
    SetProgress(/*geometry*/ 0, /*point*/ 0);
    ReleaseBrush();
    finished = false;
    GeometryContainer->UpdateSegments();
    TracePainter->SetCanDraw(true);
    if (BrushMover) PrepareBrushMover();
    SetBrushPosition(); // to the letter's first point
}

// On its way to the next stroke, the brush doesn't paint.
void TraceInput::PrepareBrushMover() {
    BrushMover->Stop();
    BrushMover->Init(TracePainter->BrushObject);
    BrushMover->OnMoveStarted = [this] { TracePainter->SetCanDraw(false); };
    BrushMover->OnMoveFinished = [this] {
        TracePainter->SetCanDraw(true);
        OnGeometrySectionFinish(CurrentGeometry());
    };
}

void TraceInput::Deactivate() {
    SetEnabled(false);
    SetProgress(/*geometry*/ 0, /*point*/ 0);
    ReleaseBrush();
}

void TraceInput::SetBrushPosition() {
    if (!Segments().empty()) PlaceBrush(CurrentPoint());
}

void TraceInput::SetProgress(int geometry, int point) {
    geometryIndex = geometry;
    pointIndex = point;
}

float TraceInput::GetProgress() const {
    const std::vector<GeometryRange> ranges = GeometryContainer->Ranges();
    const float previousStrokes = ranges[geometryIndex].Start;
    const float strokeUpToPoint = Segments()[geometryIndex].LengthTo(pointIndex);
    const float pointToBrush = (BrushPosition() - CurrentPoint()).Length();
    const float tracedLength = previousStrokes + strokeUpToPoint + pointToBrush;
    // Slightly shorter than the letter, so that the progress of a finished one is exactly 1.
    const float fullLength = ranges.back().End - 1e-5f;
    return std::clamp(tracedLength / fullLength, 0.f, 1.f);
}

void TraceInput::PlaceBrush(Vector2 position) {
    Object& brush = *TracePainter->BrushObject;
    brush.SetPosition({position, brush.Position().z});
}

void TraceInput::TurnBrush(Vector2 direction) {
    brushObjToRotateOnMove->SetLocalRotation(direction == Vector2{} ? 0 : SignedAngle({0, 1}, direction));
}

void TraceInput::Frame() {
    UnblockLiftedFinger();
    if (IsGliding()) return BrushMover->Move();

    if (MoveDirection != previousDirection) finished = false; // a finished letter can be traced backwards
    previousDirection = MoveDirection;
    if (!Segments().empty()) TurnBrush(NextPoint() - CurrentPoint());

    // If the brush has just reached a new stroke, a finger may already be waiting for it there.
    const bool hasBrushArrived = isAtNewStroke;
    isAtNewStroke = false;
    for (const Touch& touch : Input::Touches()) {
        if (!IsEnabled() || IsGliding()) return; // the previous touch has ended the stroke
        if (CanPickUpBrush(touch, hasBrushArrived)) PickUpBrush(touch);
        Follow(touch);
    }
}

// --- The finger ---

// A finger that has finished a stroke has to be lifted before it can pick up the brush again.
void TraceInput::UnblockLiftedFinger() {
    const Touch* blocked = Input::Find(blockedFinger);
    const bool isDownAgain = blocked && blocked->phase == TouchPhase::Began;
    if (isDownAgain) blockedFinger = DragFingers::Nobody;
}

bool TraceInput::CanPickUpBrush(const Touch& touch, bool hasBrushArrived) const {
    const bool hasWaited = hasBrushArrived && touch.finger != blockedFinger && !touch.IsOver();
    const bool isReady = touch.phase == TouchPhase::Began || hasWaited;
    return isReady && IsOnBrush(ToWorld(touch.position));
}

// If another finger holds the brush, this one may still take it over later.
void TraceInput::PickUpBrush(const Touch& touch) {
    fingers.Add(touch.finger, touch.position);
    if (IsDragging()) return;
    fingers.Lead(touch.finger);
    OnDown(ToWorld(touch.position));
}

void TraceInput::Follow(const Touch& touch) {
    const bool isLeading = fingers.Follow(touch.finger, touch.position);
    if (!isLeading) {
        if (touch.IsOver() || HasBrushLeft(touch.finger)) fingers.Remove(touch.finger);
        return;
    }
    // If a drawing finger takes the brush from a resting hand, the drag starts at the middle of the brush,
    // wherever the finger is. The brush then catches up with the finger.
    if (fingers.HasNewLeader()) OnDown(BrushPosition());

    const bool hasMoved = touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Ended;
    if (hasMoved) DrawAlong(touch.path);
    if (IsDragging() && touch.IsOver()) OnUp();
}

void TraceInput::DrawAlong(const Points& path) {
    for (Vector2 position : path)
        if (dragStarted) OnPress(ToWorld(position));
}

bool TraceInput::HasBrushLeft(int finger) const {
    const auto start = fingers.StartOf(finger);
    return start && !IsOnBrush(ToWorld(*start));
}

bool TraceInput::IsOnBrush(Vector2 position) const {
    const Vector2 size = TracePainter->BrushBoundsSize() + TracePainter->BrushExtraBounds;
    const Vector2 corner = BrushPosition() - size / 2;
    return Rect{corner.x, corner.y, size.x, size.y}.Contains(position);
}

void TraceInput::OnDown(Vector2 clickPosition) {
    if (!finished && !Segments().empty()) OnGeometryStart(CurrentGeometry());
    dragStarted = true;
    dragOffset = clickPosition - BrushPosition();
    if (UpdateOnDown) TracePainter->UpdateOnce = true;
    OnPress(clickPosition);
}

void TraceInput::OnPress(Vector2 clickPosition) {
    if (Segments().empty()) return Log::Warning("Can't find segments data!");
    const bool canLoseBrush = breakRange != -1;
    const bool hasLostBrush = canLoseBrush && (clickPosition - BrushPosition()).Length() > breakRange;
    if (hasLostBrush) {
        dragStarted = false;
        return OnBrake();
    }

    drawPositions = {BrushPosition()};
    const Vector2 position = FollowPath(clickPosition - dragOffset);
    // If BrushMover is already taking the brush to the next stroke, only the line is left to paint.
    if (!IsGliding()) {
        if (dragStarted && position != BrushPosition()) drawPositions.push_back(position);
        PlaceBrush(position);
        OnProgress(GetProgress());
    }
    TracePainter->AddToRenderQueue(drawPositions);
}

void TraceInput::OnUp() {
    fingers.Remove(fingers.Leader()); // another finger on the brush may go on drawing
    dragStarted = false;
    if (!finished && !Segments().empty()) OnGeometryCancel(CurrentGeometry());
}

void TraceInput::ReleaseBrush() {
    fingers.Clear();
    dragStarted = false;
}

// --- Moving along the line ---

// Returns how far the brush gets on its way to the target. The strokes on the way are finished.
Vector2 TraceInput::FollowPath(Vector2 target) {
    Vector2 position = BrushPosition();
    for (int i = 0; i < MaxIterationsCount; ++i) {
        const bool mayGoFurther = CheckTracePath(target, position);
        if (!mayGoFurther) break;
    }
    return position;
}

// At either end of a stroke, the next or previous point is on the neighboring stroke. The one where both
// strokes meet belongs to both, so it's skipped.
Vector2 TraceInput::PreviousPoint() const {
    if (pointIndex >= 1) return CurrentPoints()[pointIndex - 1];
    if (geometryIndex == 0) return CurrentPoints().front();
    const Points& previousStroke = Segments()[geometryIndex - 1].Points;
    return previousStroke[previousStroke.size() - 2];
}

Vector2 TraceInput::NextPoint() const {
    if (pointIndex < LastPointIndex()) return CurrentPoints()[pointIndex + 1];
    if (geometryIndex + 1 < int(Segments().size())) return Segments()[geometryIndex + 1].Points[1];
    return CurrentPoints().back();
}

bool TraceInput::IsAllFiguresFinished() const {
    return pointIndex >= LastPointIndex() && geometryIndex + 1 >= int(Segments().size());
}

// Near the end of a stroke, returns whether the next one begins with a turn. A letter's end, and a place
// where the brush is lifted, count as turns, too.
bool TraceInput::IsAtTurn(Vector2 position) const {
    const Points& points = CurrentPoints();
    const Vector2 end = points.back();
    if ((end - position).Length() >= TurnRadius) return false;
    if (geometryIndex + 1 >= int(Segments().size())) return true;
    const GeometryData& next = Segments()[geometryIndex + 1];
    const Vector2 direction = end - points[points.size() - 2];
    const Vector2 nextDirection = next.Points[1] - next.Points[0];
    const bool isSharp = std::abs(SignedAngle(direction, nextDirection)) > SharpTurn;
    const bool isBrushLifted = !next.Object->ShouldContinue;
    return isSharp || isBrushLifted;
}

bool TraceInput::IsPastCurrentPoint(Vector2 target, Vector2 neighbor) const {
    const auto [first, second] = MathHelper::GetPerpendiculars(CurrentPoint(), neighbor);
    return MathHelper::HalfSpace(first, second, target);
}

// Moves the position along the line towards the target, at most to the next point. Returns whether the
// position may go further.
bool TraceInput::CheckTracePath(Vector2 target, Vector2& position) {
    if (MoveDirection == Move::Backward) {
        if (!IsPastCurrentPoint(target, /*neighbor*/ PreviousPoint())) return false;
        return TryMoveBack(target, position);
    }
    if (IsAllFiguresFinished()) return false;
    // A touch is enough for a dot, and near a turn, the brush goes there without waiting for the finger.
    const bool movesByItself = CurrentGeometry()->TreatAsDot || IsAtTurn(position);
    if (movesByItself) return TryMoveForward(NextPoint(), position);
    if (!IsPastCurrentPoint(target, /*neighbor*/ NextPoint())) return false;
    return TryMoveForward(target, position);
}

// Moves the position towards the next point, as near to the target as it gets. Returns whether the position
// has reached that point, and can go on from there.
bool TraceInput::TryMoveForward(Vector2 target, Vector2& position) {
    const Vector2 next = NextPoint();
    const Vector2 nearest = MathHelper::NearestPointOnFiniteLine(CurrentPoint(), next, target);
    const float distanceToNext = (next - nearest).Length();
    const bool isAhead = distanceToNext < (next - position).Length();
    if (isAhead) position = nearest; // the brush never slides back
    if (distanceToNext >= ConnectRadius) return false;

    ++pointIndex;
    if (pointIndex >= LastPointIndex()) return GoToNextStroke(position);
    position = CurrentPoint();
    drawPositions.push_back(position);
    return true;
}

// Finishes the current stroke, and moves the position to the start of the next one, if any. Returns whether
// the finger can drag the brush on from there.
bool TraceInput::GoToNextStroke(Vector2& position) {
    const Ref<Geometry> done = CurrentGeometry();
    const Vector2 end = CurrentPoints().back();
    drawPositions.push_back(end);
    if (IsAllFiguresFinished()) {
        position = end;
        finished = true;
        dragStarted = false;
        OnGeometryFinish(done);
        OnAllGeometryFinish(done);
        return false;
    }
    OnGeometryFinish(done);
    const int doneIndex = geometryIndex;
    SetProgress(doneIndex + 1, /*point*/ 0);
    position = CurrentPoint();
    if (CurrentGeometry()->ShouldContinue) return true;
    LiftBrush(doneIndex, end, position);
    return false;
}

// Takes the brush away from the finger and on to the current stroke, where a finger has to pick it up again.
void TraceInput::LiftBrush(int fromGeometry, Vector2 from, Vector2 to) {
    blockedFinger = fingers.Leader();
    isAtNewStroke = true;
    ReleaseBrush();
    if (BrushMover) BrushMover->StartMove(Segments()[fromGeometry], from, Segments()[geometryIndex], to);
}

// Moves the position towards the previous point, as near to the target as it gets. Returns whether the
// position has reached that point, and can go on from there.
bool TraceInput::TryMoveBack(Vector2 target, Vector2& position) {
    const Vector2 previous = PreviousPoint();
    position = MathHelper::NearestPointOnFiniteLine(CurrentPoint(), previous, target);
    if ((previous - position).Length() >= ConnectRadius) return false;

    --pointIndex;
    if (pointIndex <= 0) return GoToPreviousStroke(position);
    position = CurrentPoint();
    // In a stroke that continues the one before, the painted line cuts straight past this point.
    if (!CurrentGeometry()->ShouldContinue) drawPositions.push_back(position);
    return true;
}

// Traced backwards, a stroke is finished at its first point. Returns whether the finger can drag the brush on
// along the previous stroke.
bool TraceInput::GoToPreviousStroke(Vector2& position) {
    const Ref<Geometry> done = CurrentGeometry();
    const Vector2 start = CurrentPoints().front();
    if (!done->ShouldContinue) { // the brush is lifted here, which ends the drag
        OnGeometryCancel(done);
        dragStarted = false;
    }
    OnGeometryFinish(done);
    if (geometryIndex == 0) {
        SetProgress(/*geometry*/ 0, /*point*/ 0);
        position = start;
        finished = true;
        OnAllGeometryFinish(done);
        return false;
    }
    const int doneIndex = geometryIndex;
    geometryIndex = doneIndex - 1;
    pointIndex = LastPointIndex();
    position = CurrentPoint();
    if (done->ShouldContinue) return dragStarted; // a listener of OnGeometryFinish may have ended the drag
    LiftBrush(doneIndex, start, position);
    drawPositions.push_back(start);
    OnGeometryCancel(CurrentGeometry()); // nobody is dragging the brush along the previous stroke yet
    return false;
}
