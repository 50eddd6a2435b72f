#include "app/games/dozuz_avivu/TraceCharacterLine.h"

#include "app/games/dozuz_avivu/TraceCharacter.h"
#include "app/games/dozuz_avivu/TraceCursor.h"
#include "app/tracing/MathHelper.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"

COMPONENT(TraceCharacterLine)

void TraceCharacterLine::Fields(Archive& archive) { EACH_FIELD(archive, reach, showHintTime); }

void TraceCharacterLine::Initialize(Ref<TraceCharacter> letter, Ref<TraceCursor> ship, Color color) {
    owner = letter;
    cursor = ship;
    lineRenderer = GetObject()->Get<LineRenderer>();
    lineRenderer->color = color;
    checkpoints = GetObject()->GetAllBelow<TraceCharacterLineCheckpoint>();
}

Vector2 TraceCharacterLine::GetCheckpointPos(size_t index) const {
    return checkpoints.at(index)->GetObject()->Position().Flat();
}

void TraceCharacterLine::ActivateLine(int lineNumber) {
    isActive = true;
    checkpointNum = 0;
    fingers.Clear();
    isDrawing = false;
    showHintTimer = showHintTime;
    for (auto& checkpoint : checkpoints) checkpoint->ResetLineCheckpoint();
    pulsing.Stop();
    const double firstPause = lineNumber == 0 ? 1 : 0.2; // the ship flies in for a letter's first stroke
    pulsing = Start(PulseCheckpoints(firstPause));
    cursor->MoveTo(GetCheckpointPos(0), GetDirection(0));
}

void TraceCharacterLine::DeactivateLine() {
    isActive = false;
    pulsing.Stop();
    lineRenderer->points.clear();
    for (auto& checkpoint : checkpoints) checkpoint->Deactivate();
}

// Runs a light along the stroke to show which way to draw it.
Routine TraceCharacterLine::PulseCheckpoints(double firstPause) {
    co_await Seconds(firstPause);
    for (;;) {
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            if (i >= checkpointNum) checkpoints[i]->PulseIt();
            co_await Seconds(0.1);
        }
        co_await Seconds(1);
    }
}

void TraceCharacterLine::Frame() {
    if (!isActive) return;
    CountDownToHint();
    for (const Touch& touch : Input::Touches()) Follow(touch);
}

void TraceCharacterLine::CountDownToHint() {
    if (isDrawing) return;
    showHintTimer -= Clock::FrameLength();
    if (showHintTimer > 0) return;
    showHintTimer = 2 * showHintTime; // until the next hint

    constexpr size_t maxPoints = 4;
    const size_t end = std::min(checkpointNum + maxPoints, checkpoints.size());
    std::vector<Vector2> path;
    for (size_t i = checkpointNum; i < end; ++i) path.push_back(GetCheckpointPos(i));
    cursor->ShowHint(path);
}

void TraceCharacterLine::Follow(const Touch& touch) {
    if (!isActive) return; // another finger has just finished the stroke
    if (fingers.Follow(touch.finger, touch.position)) {
        if (fingers.HasNewLeader()) { // measures from the start of the frame to draw its whole movement
            const Vector2 start = touch.path.empty() ? touch.position : touch.path.front();
            gripOffset = cursor->Position() - Camera::Main()->ScreenToWorld(start).Flat();
        }
        return Draw(touch);
    }
    if (touch.IsOver())
        fingers.Remove(touch.finger);
    else
        GrabIfOnShip(touch);
}

void TraceCharacterLine::GrabIfOnShip(const Touch& touch) {
    const Vector2 point = Camera::Main()->ScreenToWorld(touch.position).Flat();
    if (!cursor->IsTouchedAt(point)) return;
    const bool hasLanded = touch.phase == TouchPhase::Began && !Input::IsOverUi(touch.position);
    const bool isShipFree = fingers.Leader() == DragFingers::Nobody;
    if (hasLanded && isDrawing) {
        fingers.Add(touch.finger, touch.position); // another finger is drawing; this one may take over later
    } else if (hasLanded) {
        // Takes the ship even from another finger, and starts drawing as soon as it moves.
        Grab(touch, cursor->Position() - point);
        cursor->TraceCursorTouched();
        if (IsDot()) StartDrawing();
    } else if (touch.phase == TouchPhase::Moved && isShipFree && IsNearPath(point)) {
        // The finger has slid back onto the ship, say after a mistake.
        Grab(touch, {});
        StartDrawing();
    }
}

void TraceCharacterLine::Draw(const Touch& touch) {
    for (Vector2 screenPoint : touch.path) {
        const bool hasShip = isActive && fingers.Leader() == touch.finger;
        if (!hasShip) break; // the stroke is complete, or the finger has made a mistake
        DrawTo(Camera::Main()->ScreenToWorld(screenPoint).Flat() + gripOffset);
    }
    if (isActive && touch.IsOver()) LetGo();
}

void TraceCharacterLine::Grab(const Touch& touch, Vector2 offset) {
    fingers.Add(touch.finger, touch.position);
    fingers.Lead(touch.finger);
    gripOffset = offset;
}

void TraceCharacterLine::StartDrawing() {
    isDrawing = true;
    cursor->TracingStart();
    if (checkpointNum > 0) return;
    lineRenderer->points = {GetCheckpointPos(0)};
    CheckpointDrawnOver();
}

void TraceCharacterLine::LetGo() {
    fingers.Clear();
    // A tap doesn't restart the hint timer: the child may not know that the ship has to be dragged.
    if (!isDrawing) return;
    isDrawing = false;
    showHintTimer = showHintTime;
    cursor->TracingEnd();
}

void TraceCharacterLine::DrawTo(Vector2 point) {
    const Vector2 previousPoint = cursor->Position();
    const Vector2 movement = point - previousPoint;
    const float minLength = isDrawing ? LineStep : TapSlip;
    if (movement.Length() < minLength) return;
    if (!isDrawing) StartDrawing();
    gripOffset = MoveTowards(gripOffset, Vector2(), movement.Length() / 2); // closes in on the finger
    if (!IsNearPath(point)) return HandleMistake();
    lineRenderer->points.push_back(point);
    const bool isAtStart = checkpointNum <= 1; // there, the ship keeps pointing along the path
    cursor->Drag(point, isAtStart ? GetDirection(0) : movement);
    PassCheckpoints(previousPoint, point);
}

void TraceCharacterLine::PassCheckpoints(Vector2 from, Vector2 to) {
    using Passing = TraceCharacterLineCheckpoint::Passing;
    const float maxDistance = ReachInWorld() * 1.1f; // leaves no gaps at bends
    for (size_t i = 1; i < checkpoints.size(); ++i) {
        const Passing passing = checkpoints[i]->PassedBetween(from, to, maxDistance);
        if (passing == Passing::None) continue;
        const bool isLast = i + 1 == checkpoints.size(); // may coincide with the start of the stroke
        const bool isShortcut = i > checkpointNum && !isLast;
        const bool isGoingBack = i < checkpointNum && passing == Passing::Backwards;
        if (isShortcut) return HandleMistake();
        if (isGoingBack) return CheckResetLineToLastCheckpoint();
        if (i == checkpointNum && passing == Passing::Forwards) CheckpointDrawnOver();
        if (!isActive) return; // that was the last one
    }
    // The last checkpoint doesn't have to be crossed: it's enough to get close.
    const bool isEndNext = checkpointNum + 1 == checkpoints.size();
    const float distanceToEnd = (to - GetCheckpointPos(checkpoints.size() - 1)).Length();
    if (isEndNext && distanceToEnd < ReachInWorld() * 0.7f) CheckpointDrawnOver();
}

void TraceCharacterLine::CheckpointDrawnOver() {
    if (!isActive) return;
    checkpoints[checkpointNum]->HandleDrawnOn();
    pointsAtLastCheckpoint = lineRenderer->points.size();
    ++checkpointNum;
    const bool isStart = checkpointNum == 1 && !IsDot(); // the ship was already there
    if (!isStart) owner->LineCheckpoint(GetCheckpointPos(checkpointNum - 1), int(checkpointNum));
    if (!IsLineComplete()) return;
    isActive = false;
    pulsing.Stop();
    cursor->TracingEnd();
    owner->LineCompleted();
}

// No warning if nothing has been drawn yet: the finger may still be slowing down from the last stroke.
void TraceCharacterLine::HandleMistake() {
    CheckResetLineToLastCheckpoint();
    if (checkpointNum < 2) return;
    cursor->ShowMood(PilotMood::Startled);
    owner->TraceCursorOutOfBounds();
}

void TraceCharacterLine::CheckResetLineToLastCheckpoint() {
    if (!isActive || !isDrawing) return;
    LetGo();
    lineRenderer->points.resize(pointsAtLastCheckpoint);
    cursor->MoveTo(GetCheckpointPos(checkpointNum - 1), GetDirection(checkpointNum - 1));
}

bool TraceCharacterLine::IsNearPath(Vector2 point) const {
    for (size_t i = 0; i < checkpoints.size(); ++i) {
        const Vector2 start = GetCheckpointPos(i == 0 ? 0 : i - 1), end = GetCheckpointPos(i);
        const Vector2 nearest = MathHelper::NearestPointOnFiniteLine(start, end, point);
        if ((point - nearest).Length() <= ReachInWorld()) return true;
    }
    return false;
}
