#include "app/tracing/TraceInput.h"

#include "app/tracing/MathHelper.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Maths.h"

COMPONENT(TraceInput)

static constexpr int MaxIterationsCount = 256; // points per frame, however fast the finger is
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
    SetProgress(0, 0);
    ReleaseBrush();
    finished = false;
    GeometryContainer->UpdateSegments();
    TracePainter->SetCanDraw(true);
    if (BrushMover) {
        BrushMover->Stop();
        BrushMover->Init(TracePainter->BrushObject);
        BrushMover->OnMoveStarted = [this] { TracePainter->SetCanDraw(false); };
        BrushMover->OnMoveFinished = [this] {
            TracePainter->SetCanDraw(true);
            OnGeometrySectionFinish(CurrentGeometry());
        };
    }
    SetBrushPosition();
}

void TraceInput::Deactivate() {
    SetEnabled(false);
    SetProgress(0, 0);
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
    const float tracedLength = ranges[geometryIndex].Start + Segments()[geometryIndex].LengthTo(pointIndex) +
                               (BrushPosition() - CurrentPoint()).Length();
    // Slightly shorter than the letter, so that a finished one gives exactly 1.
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
    const Touch* blocked = Input::Find(blockedFinger);
    const bool isDownAgain = blocked && blocked->phase == TouchPhase::Began;
    if (isDownAgain) blockedFinger = DragFingers::Nobody;

    if (IsGliding()) return BrushMover->Move();

    if (MoveDirection != previousDirection) finished = false; // it can be traced the other way, too
    previousDirection = MoveDirection;
    if (!Segments().empty()) TurnBrush(NextPoint() - CurrentPoint());

    const bool hasBrushArrived = isAtNewStroke;
    isAtNewStroke = false;
    for (const Touch& touch : Input::Touches()) {
        if (!IsEnabled() || IsGliding()) return; // the previous touch has ended the stroke
        Follow(touch, hasBrushArrived);
    }
}

// --- The finger ---

void TraceInput::Follow(const Touch& touch, bool hasBrushArrived) {
    clickPosition = Camera->ScreenToWorld(touch.position).Flat();
    const bool hasWaited = hasBrushArrived && touch.finger != blockedFinger && !touch.IsOver();
    const bool canPickUp = touch.phase == TouchPhase::Began || hasWaited;
    if (canPickUp && IsOnBrush(clickPosition)) PickUpBrush(touch);

    const bool isLeading = fingers.Follow(touch.finger, touch.position);
    if (!isLeading) {
        if (touch.IsOver() || HasBrushLeft(touch.finger)) fingers.Remove(touch.finger);
        return;
    }
    if (fingers.HasNewLeader()) { // a drawing finger has taken the brush from a resting hand
        clickPosition = BrushPosition();
        OnDown();
    }

    if (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Ended) {
        for (Vector2 position : touch.path) {
            clickPosition = Camera->ScreenToWorld(position).Flat();
            if (dragStarted) OnPress();
        }
    }
    if (IsDragging() && touch.IsOver()) OnUp();
}

// If another finger holds the brush, this one may still take it over later.
void TraceInput::PickUpBrush(const Touch& touch) {
    fingers.Add(touch.finger, touch.position);
    if (IsDragging()) return;
    fingers.Lead(touch.finger);
    OnDown();
}

bool TraceInput::HasBrushLeft(int finger) const {
    const auto start = fingers.StartOf(finger);
    return start && !IsOnBrush(Camera->ScreenToWorld(*start).Flat());
}

bool TraceInput::IsOnBrush(Vector2 position) const {
    const Vector2 size = TracePainter->BrushBoundsSize() + TracePainter->BrushExtraBounds;
    const Vector2 corner = BrushPosition() - size / 2;
    return Rect{corner.x, corner.y, size.x, size.y}.Contains(position);
}

void TraceInput::OnDown() {
    if (!finished && !Segments().empty()) OnGeometryStart(CurrentGeometry());
    dragStarted = true;
    dragOffset = clickPosition - BrushPosition();
    if (UpdateOnDown) TracePainter->UpdateOnce = true;
    OnPress();
}

void TraceInput::OnPress() {
    if (Segments().empty()) return Log::Warning("Can't find segments data!");
    const bool canLoseBrush = breakRange != -1;
    if (canLoseBrush && (clickPosition - BrushPosition()).Length() > breakRange) {
        dragStarted = false;
        return OnBrake();
    }

    Vector2 newPosition = BrushPosition();
    drawPositions = {newPosition};
    for (int i = 0; i < MaxIterationsCount; ++i) {
        const bool mayGoFurther = CheckTracePath(clickPosition - dragOffset, newPosition);
        if (!mayGoFurther) break;
    }
    if (!IsGliding()) {
        if (dragStarted && newPosition != BrushPosition()) drawPositions.push_back(newPosition);
        PlaceBrush(newPosition);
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

bool TraceInput::IsAtTurn(Vector2 position) const {
    const Points& points = CurrentPoints();
    const Vector2 end = points.back();
    if ((end - position).Length() >= TurnRadius) return false;
    if (geometryIndex + 1 >= int(Segments().size())) return true;
    const GeometryData& next = Segments()[geometryIndex + 1];
    const Vector2 direction = end - points[points.size() - 2];
    const Vector2 nextDirection = next.Points[1] - next.Points[0];
    const bool isSharp = std::abs(SignedAngle(direction, nextDirection)) > SharpTurn;
    return isSharp || !next.Object->ShouldContinue;
}

bool TraceInput::IsPastCurrentPoint(Vector2 target, Vector2 neighbor) const {
    const auto [first, second] = MathHelper::GetPerpendiculars(CurrentPoint(), neighbor);
    return MathHelper::HalfSpace(first, second, target);
}

bool TraceInput::CheckTracePath(Vector2 target, Vector2& newPosition) {
    if (MoveDirection == Move::Backward) {
        if (!IsPastCurrentPoint(target, PreviousPoint())) return false;
        return TryMoveBack(target, newPosition);
    }
    if (IsAllFiguresFinished()) return false;
    const bool movesByItself = CurrentGeometry()->TreatAsDot || IsAtTurn(newPosition);
    if (movesByItself) return TryMoveForward(NextPoint(), newPosition);
    if (!IsPastCurrentPoint(target, NextPoint())) return false;
    return TryMoveForward(target, newPosition);
}

bool TraceInput::TryMoveForward(Vector2 target, Vector2& newPosition) {
    const Vector2 next = NextPoint();
    const Vector2 nearest = MathHelper::NearestPointOnFiniteLine(CurrentPoint(), next, target);
    const float distanceToNext = (next - nearest).Length();
    const bool isAhead = distanceToNext < (next - newPosition).Length();
    if (isAhead) newPosition = nearest; // the brush never slides back
    if (distanceToNext >= ConnectRadius) return false;

    ++pointIndex;
    if (pointIndex >= LastPointIndex()) return GoToNextGeometry(newPosition);
    newPosition = CurrentPoint();
    drawPositions.push_back(newPosition);
    return true;
}

bool TraceInput::GoToNextGeometry(Vector2& newPosition) {
    const Ref<Geometry> done = CurrentGeometry();
    const Vector2 end = CurrentPoints().back();
    drawPositions.push_back(end);
    if (IsAllFiguresFinished()) {
        newPosition = end;
        finished = true;
        dragStarted = false;
        OnGeometryFinish(done);
        OnAllGeometryFinish(done);
        return false;
    }
    OnGeometryFinish(done);
    SetProgress(geometryIndex + 1, 0);
    newPosition = CurrentPoint();
    if (CurrentGeometry()->ShouldContinue) return true;
    LiftBrush(geometryIndex - 1, end, newPosition);
    return false;
}

// Takes the brush away from the finger and on to the next stroke, where it has to be picked up again.
void TraceInput::LiftBrush(int fromGeometry, Vector2 from, Vector2 to) {
    blockedFinger = fingers.Leader();
    isAtNewStroke = true;
    ReleaseBrush();
    if (BrushMover) BrushMover->StartMove(Segments()[fromGeometry], from, Segments()[geometryIndex], to);
}

bool TraceInput::TryMoveBack(Vector2 target, Vector2& newPosition) {
    const Vector2 previous = PreviousPoint();
    newPosition = MathHelper::NearestPointOnFiniteLine(CurrentPoint(), previous, target);
    if ((previous - newPosition).Length() >= ConnectRadius) return false;

    --pointIndex;
    if (pointIndex <= 0) return GoToPreviousGeometry(newPosition);
    newPosition = CurrentPoint();
    if (!CurrentGeometry()->ShouldContinue) drawPositions.push_back(newPosition);
    return dragStarted;
}

bool TraceInput::GoToPreviousGeometry(Vector2& newPosition) {
    const Ref<Geometry> done = CurrentGeometry();
    const Vector2 start = CurrentPoints().front();
    if (!done->ShouldContinue) {
        OnGeometryCancel(done);
        dragStarted = false;
    }
    OnGeometryFinish(done);
    if (geometryIndex == 0) {
        SetProgress(0, 0);
        newPosition = start;
        finished = true;
        OnAllGeometryFinish(done);
        return false;
    }
    --geometryIndex;
    pointIndex = LastPointIndex();
    newPosition = CurrentPoint();
    if (done->ShouldContinue) return dragStarted;
    LiftBrush(geometryIndex + 1, start, newPosition);
    drawPositions.push_back(start);
    OnGeometryCancel(CurrentGeometry());
    return false;
}
