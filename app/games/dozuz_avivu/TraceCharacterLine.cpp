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
            const bool isAhead = i >= checkpointNum;
            if (isAhead) checkpoints[i]->PulseIt();
            co_await Seconds(0.1); // checkpoints behind the ship take up time, too, to keep the rhythm steady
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
    showHintTimer = 2 * showHintTime; // includes the time that the hint itself takes

    constexpr size_t maxPoints = 4;
    const size_t end = std::min(checkpointNum + maxPoints, checkpoints.size());
    std::vector<Vector2> path;
    for (size_t i = checkpointNum; i < end; ++i) path.push_back(GetCheckpointPos(i));
    cursor->ShowHint(path);
}

void TraceCharacterLine::Follow(const Touch& touch) {
    if (!isActive) return; // another finger has just finished the stroke
    const bool isLeader = fingers.Follow(touch.finger, touch.position);
    if (isLeader) {
        if (fingers.HasNewLeader()) {
            // Draw follows the finger along its whole path in this frame, so the offset is measured from the
            // start of that path.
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
        // The finger takes the ship even from another finger, and starts drawing as soon as it moves.
        const Vector2 fromFingerToShip = cursor->Position() - point;
        Grab(touch, fromFingerToShip);
        cursor->TraceCursorTouched();
        if (IsDot()) StartDrawing(); // a tap is enough to draw a dot
    } else if (touch.phase == TouchPhase::Moved && isShipFree && IsNearPath(point)) {
        // The finger has slid back onto the ship, say after a mistake. The ship moves right under the finger.
        Grab(touch, /*fromFingerToShip*/ {});
        StartDrawing();
    }
}

void TraceCharacterLine::Draw(const Touch& touch) {
    for (Vector2 screenPoint : touch.path) {
        const bool hasShip = isActive && fingers.Leader() == touch.finger;
        if (!hasShip) break; // the previous point completed the stroke, or was a mistake
        DrawTo(Camera::Main()->ScreenToWorld(screenPoint).Flat() + gripOffset);
    }
    if (isActive && touch.IsOver()) LetGo();
}

void TraceCharacterLine::Grab(const Touch& touch, Vector2 fromFingerToShip) {
    fingers.Add(touch.finger, touch.position);
    fingers.Lead(touch.finger);
    gripOffset = fromFingerToShip;
}

void TraceCharacterLine::StartDrawing() {
    isDrawing = true;
    cursor->TracingStart();
    if (checkpointNum > 0) return;
    lineRenderer->points = {GetCheckpointPos(0)};
    ReachNextCheckpoint();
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
    // The finger may have grabbed the ship off center. As the finger moves, the ship gradually gets right
    // under it.
    gripOffset = MoveTowards(gripOffset, Vector2(), movement.Length() / 2);
    if (!IsNearPath(point)) return HandleMistake();
    lineRenderer->points.push_back(point);
    // Up to the second checkpoint, the ship points along the path, however the finger wobbles.
    const bool isAtStart = checkpointNum <= 1;
    cursor->Drag(point, isAtStart ? GetDirection(0) : movement);
    PassCheckpoints(previousPoint, point);
}

void TraceCharacterLine::PassCheckpoints(Vector2 from, Vector2 to) {
    using Passing = TraceCharacterLineCheckpoint::Passing;
    const float maxDistance = ReachInWorld() * 1.1f; // a little more, so that bends have no gaps
    for (size_t i = 1; i < checkpoints.size(); ++i) {
        const Passing passing = checkpoints[i]->PassedBetween(from, to, maxDistance);
        if (passing == Passing::None) continue;
        // The last checkpoint may be where the stroke starts, so crossing it early isn't a shortcut.
        const bool isLast = i + 1 == checkpoints.size();
        const bool isShortcut = i > checkpointNum && !isLast;
        const bool isGoingBack = i < checkpointNum && passing == Passing::Backwards;
        if (isShortcut) return HandleMistake();
        if (isGoingBack) return CheckResetLineToLastCheckpoint();
        if (i == checkpointNum && passing == Passing::Forwards) ReachNextCheckpoint();
        if (!isActive) return; // that was the last checkpoint
    }
    // The last checkpoint doesn't have to be crossed: it's enough to get close.
    const float closeEnough = ReachInWorld() * 0.7f;
    const bool isEndNext = checkpointNum + 1 == checkpoints.size();
    const float distanceToEnd = (to - GetCheckpointPos(checkpoints.size() - 1)).Length();
    if (isEndNext && distanceToEnd < closeEnough) ReachNextCheckpoint();
}

void TraceCharacterLine::ReachNextCheckpoint() {
    if (!isActive) return;
    const size_t reached = checkpointNum;
    checkpoints[reached]->HandleDrawnOn();
    pointsAtLastCheckpoint = lineRenderer->points.size();
    ++checkpointNum;
    // The ship was already waiting at the first checkpoint, so reaching that one isn't celebrated, except on
    // a dot, which has no other.
    const bool isAchievement = reached > 0 || IsDot();
    if (isAchievement) owner->LineCheckpoint(GetCheckpointPos(reached), int(checkpointNum));
    if (!IsLineComplete()) return;
    isActive = false;
    pulsing.Stop();
    cursor->TracingEnd();
    owner->LineCompleted();
}

// Before the second checkpoint, there's no warning: the finger may still be slowing down from the last
// stroke.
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
    // Each section of the path leads to checkpoint i from the one before. The first section is only a point,
    // but without it, a dot would have no path at all.
    for (size_t i = 0; i < checkpoints.size(); ++i) {
        const Vector2 start = GetCheckpointPos(i == 0 ? 0 : i - 1), end = GetCheckpointPos(i);
        const Vector2 nearest = MathHelper::NearestPointOnFiniteLine(start, end, point);
        if ((point - nearest).Length() <= ReachInWorld()) return true;
    }
    return false;
}
