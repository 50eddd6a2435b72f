#include "app/tracing/FreehandWriting.h"

#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/base/Maths.h"
#include "engine/input/Input.h"

COMPONENT(FreehandWriting)

static constexpr float DrawableAreaHeightPercent = 0.65f; // buttons and words take up the rest of the screen
static constexpr float MinDistanceBetweenPoints = 0.3f;
static constexpr int NumInterimPoints = 5;
static constexpr float LineWidth = 0.7f;
static constexpr float SharpestBend = 80; // in degrees

void FreehandWriting::Fields(Archive& archive) { EACH_FIELD(archive, Camera, lineColor, lineMaterial); }

void FreehandWriting::Frame() {
    for (const Touch& touch : Input::Touches()) Follow(touch);
}

// Only the leading finger writes. Another one takes the pen from it by moving while the leader rests.
void FreehandWriting::Follow(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) AddFinger(touch);
    const bool isWaiting = fingers.IsOn(touch.finger) && touch.finger != fingers.Leader();
    // A waiting finger can't take the pen by moving beside the paper: adding it again forgets that movement.
    if (isWaiting && !IsInDrawArea(touch.position)) fingers.Add(touch.finger, touch.position);

    const bool hadLeaderWritten = fingers.HasDragged(); // the next line may change the leader
    const bool hasPen = fingers.Follow(touch.finger, touch.position);
    if (hasPen && fingers.HasNewLeader()) TakePen(hadLeaderWritten);
    if (hasPen) DrawAlong(touch.path);

    if (!touch.IsOver()) return;
    if (touch.finger == fingers.Leader())
        EndStroke();
    else
        fingers.Remove(touch.finger);
}

// The first finger always leads. Another one that comes down on the paper takes the pen at once, unless the
// leader is writing and not just resting.
void FreehandWriting::AddFinger(const Touch& touch) {
    fingers.Add(touch.finger, touch.position);
    const bool hasLeader = fingers.Leader() != DragFingers::Nobody;
    const bool isLeaderWriting = currentLine && fingers.HasDragged();
    const bool canTakePen = IsInDrawArea(touch.position) && !isLeaderWriting;
    if (hasLeader && !canTakePen) return;
    TakePen(/*hadLeaderWritten*/ false);
    fingers.Lead(touch.finger);
}

void FreehandWriting::TakePen(bool hadLeaderWritten) {
    const bool isMarkOfRestingHand = currentLine && !hadLeaderWritten;
    if (isMarkOfRestingHand) UndoLastStroke();
    currentLine = {};
}

bool FreehandWriting::IsInDrawArea(Vector2 onScreen) const {
    const Vector2 screen = Camera->PixelSize();
    const float height = screen.y * DrawableAreaHeightPercent;
    return Rect{0, (screen.y - height) / 2, screen.x, height}.Contains(onScreen);
}

void FreehandWriting::DrawAlong(const std::vector<Vector2>& path) {
    for (Vector2 position : path) {
        if (IsInDrawArea(position))
            DrawTo(Camera->ScreenToWorld(position).Flat());
        else
            currentLine = {};
    }
}

void FreehandWriting::DrawTo(Vector2 point) {
    if (!currentLine) {
        // A new stroke begins, and currentLine draws its first part.
        strokes.emplace_back();
        CreateNewLine();
        currentLine->points = {point, point}; // a tap leaves a dot
    } else if ((point - currentLine->points.back()).Length() > MinDistanceBetweenPoints) {
        AddCurveTowards(point);
        currentLine->points.push_back(point);
    }
}

// Adds points between the end of the line and this point, so that the line turns gradually. DrawTo then adds
// this point itself. If the turn is too sharp, a new line starts.
void FreehandWriting::AddCurveTowards(Vector2 point) {
    const std::vector<Vector2>& pointsSoFar = currentLine->points;
    const Vector2 last = pointsSoFar.back();
    const Vector2 movement = point - last;
    const float length = movement.Length();

    // A line that has just begun leads straight to the finger.
    Vector2 startDirection = movement;
    if (pointsSoFar.size() >= NumInterimPoints) {
        const Vector2 earlier = pointsSoFar[pointsSoFar.size() - NumInterimPoints];
        // Both directions have the same length, so that Lerp gives them the same weight.
        const Vector2 lineDirection = (last - earlier).Normalized() * length;
        const bool isSharpTurn = std::abs(SignedAngle(lineDirection, movement)) > SharpestBend;
        if (isSharpTurn)
            CreateNewLine();
        else
            startDirection = lineDirection;
    }

    for (int i = 1; i <= NumInterimPoints; ++i) {
        const float fraction = float(i) / (NumInterimPoints + 1);
        const Vector2 direction = Lerp(startDirection, movement, fraction).Normalized();
        currentLine->points.push_back(last + direction * (length * fraction));
    }
}

void FreehandWriting::CreateNewLine() {
    currentLine = Object::New("DrawnLine", GetObject())->Add<LineRenderer>();
    currentLine->material = lineMaterial;
    currentLine->color = lineColor;
    currentLine->startWidth = currentLine->endWidth = LineWidth;
    currentLine->roundEnds = currentLine->roundCorners = true;
    currentLine->order = 1;
    strokes.back().push_back(currentLine);
    // Each sharp turn in the first stroke starts another line and raises the event again, harmlessly.
    if (strokes.size() == 1) LetterTracingEvents::FreehandWritingStarted();
}

void FreehandWriting::EndStroke() {
    currentLine = {};
    fingers.Clear(); // otherwise, a hand that's still resting on the paper could take the pen
}

void FreehandWriting::UndoLastStroke() {
    if (strokes.empty()) return;
    currentLine = {};
    for (auto& line : strokes.back()) line->GetObject()->Destroy();
    strokes.pop_back();
    if (strokes.empty()) LetterTracingEvents::UndoBecameImpossible();
}

void FreehandWriting::ClearAllStrokes() {
    while (!strokes.empty()) UndoLastStroke();
    LetterTracingEvents::UndoBecameImpossible();
}
