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
    pulsing = Start(PulseCheckpoints(lineNumber == 0 ? 1 : 0.2));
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
    for (double pause = firstPause;; pause = 1) {
        co_await Seconds(pause);
        for (size_t i = 0; i < checkpoints.size(); ++i) {
            if (i >= checkpointNum) checkpoints[i]->PulseIt();
            co_await Seconds(0.1);
        }
    }
}

void TraceCharacterLine::Frame() {
    if (!isActive) return;
    CountDownToHint();
    for (const Touch& touch : std::vector(Input::Touches())) Follow(touch);
}

void TraceCharacterLine::CountDownToHint() {
    if (isDrawing || (showHintTimer -= Clock::FrameLength()) > 0) return;
    showHintTimer = 2 * showHintTime;
    constexpr size_t longest = 4;
    std::vector<Vector2> way;
    for (size_t i = checkpointNum; i < std::min(checkpointNum + longest, checkpoints.size()); ++i)
        way.push_back(GetCheckpointPos(i));
    cursor->ShowHint(way);
}

// A finger that lands on the ship grabs it, regardless of other touches, unless another finger is drawing. It
// starts drawing as soon as it moves. A finger that slides onto the ship, say after a mistake, can also grab
// it if no other finger has it.
void TraceCharacterLine::Follow(const Touch& touch) {
    if (!isActive) return; // another finger has just finished the stroke
    const Vector2 place = Camera::Main()->ScreenToWorld(touch.position).Flat();
    if (fingers.Follow(touch.finger, touch.position)) {
        if (fingers.HasNewLeader()) { // measures from the start of the frame to draw its whole movement
            const Vector2 from = touch.path.empty() ? touch.position : touch.path.front();
            grip = cursor->Place() - Camera::Main()->ScreenToWorld(from).Flat();
        }
        return Draw(touch);
    }
    if (touch.IsOver()) fingers.Remove(touch.finger);
    if (!cursor->IsTouchedAt(place)) return;
    if (touch.phase == TouchPhase::Began && !Input::IsOverUi(touch.position)) {
        if (isDrawing) return fingers.Add(touch.finger, touch.position);
        Take(touch, cursor->Place() - place);
        cursor->TraceCursorTouched();
        if (IsDot()) StartDrawing();
    } else if (touch.phase == TouchPhase::Moved && fingers.Leader() == DragFingers::Nobody &&
               IsOnWay(place)) {
        Take(touch, {});
        StartDrawing();
    }
}

void TraceCharacterLine::Draw(const Touch& touch) {
    for (Vector2 onScreen : touch.path)
        if (isActive && fingers.Leader() == touch.finger)
            DrawTo(Camera::Main()->ScreenToWorld(onScreen).Flat() + grip);
    if (isActive && touch.IsOver()) LetGo();
}

void TraceCharacterLine::Take(const Touch& touch, Vector2 newGrip) {
    fingers.Add(touch.finger, touch.position);
    fingers.Lead(touch.finger);
    grip = newGrip;
}

void TraceCharacterLine::StartDrawing() {
    isDrawing = true;
    cursor->TracingStart();
    if (checkpointNum > 0) return;
    lineRenderer->points = {GetCheckpointPos(0)};
    CheckpointDrawnOver();
}

// A tap doesn't restart the hint timer: the child may not know that the ship has to be dragged.
void TraceCharacterLine::LetGo() {
    fingers.Clear();
    if (!std::exchange(isDrawing, false)) return;
    showHintTimer = showHintTime;
    cursor->TracingEnd();
}

void TraceCharacterLine::DrawTo(Vector2 place) {
    const Vector2 from = cursor->Place(), way = place - from;
    if (way.Length() < (isDrawing ? LineStep : TapSlip)) return;
    if (!isDrawing) StartDrawing();
    grip = MoveTowards(grip, Vector2(), way.Length() / 2);
    if (!IsOnWay(place)) return LoseWay();
    lineRenderer->points.push_back(place);
    cursor->Drag(place, checkpointNum > 1 ? way : GetDirection(0));
    PassCheckpoints(from, place);
}

void TraceCharacterLine::PassCheckpoints(Vector2 from, Vector2 to) {
    using Passing = TraceCharacterLineCheckpoint::Passing;
    for (size_t i = 1; i < checkpoints.size() && isActive; ++i) {
        const Passing passing = checkpoints[i]->PassedBetween(from, to, Reach() * 1.1f); // no gaps at bends
        if (passing == Passing::None) continue;
        const bool isLast = i + 1 == checkpoints.size(); // may coincide with the start of the stroke
        if (i == checkpointNum && passing == Passing::Forwards)
            CheckpointDrawnOver();
        else if (i > checkpointNum && !isLast)
            return LoseWay();
        else if (i < checkpointNum && passing == Passing::Backwards)
            return CheckResetLineToLastCheckpoint();
    }
    const bool isNearEnd = (to - GetCheckpointPos(checkpoints.size() - 1)).Length() < Reach() * 0.7f;
    if (isActive && checkpointNum + 1 == checkpoints.size() && isNearEnd) CheckpointDrawnOver();
}

void TraceCharacterLine::CheckpointDrawnOver() {
    if (!isActive) return;
    checkpoints[checkpointNum]->HandleDrawnOn();
    pointsAtLastCheckpoint = lineRenderer->points.size();
    ++checkpointNum;
    if (checkpointNum > 1 || IsLineComplete())
        owner->LineCheckpoint(GetCheckpointPos(checkpointNum - 1), int(checkpointNum));
    if (!IsLineComplete()) return;
    isActive = false;
    pulsing.Stop();
    cursor->TracingEnd();
    owner->LineCompleted();
}

// No warning if nothing has been drawn yet: the finger may still be slowing down from the last stroke.
void TraceCharacterLine::LoseWay() {
    CheckResetLineToLastCheckpoint();
    if (checkpointNum < 2) return;
    cursor->Feel(PilotMood::Startled);
    owner->TraceCursorOutOfBounds();
}

void TraceCharacterLine::CheckResetLineToLastCheckpoint() {
    if (!isActive || !isDrawing) return;
    LetGo();
    lineRenderer->points.resize(pointsAtLastCheckpoint);
    cursor->MoveTo(GetCheckpointPos(checkpointNum - 1), GetDirection(checkpointNum - 1));
}

bool TraceCharacterLine::IsOnWay(Vector2 place) const {
    for (size_t i = 0; i < checkpoints.size(); ++i) {
        const Vector2 start = GetCheckpointPos(i == 0 ? 0 : i - 1), end = GetCheckpointPos(i);
        if ((place - MathHelper::NearestPointOnFiniteLine(start, end, place)).Length() <= Reach())
            return true;
    }
    return false;
}
