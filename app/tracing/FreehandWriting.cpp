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

void FreehandWriting::Follow(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) AddFinger(touch);
    const bool isWaiting = fingers.IsOn(touch.finger) && touch.finger != fingers.Leader();
    // A finger off the paper can't take the pen from another, so its movement always starts over.
    if (isWaiting && !IsInDrawArea(touch.position)) fingers.Add(touch.finger, touch.position);

    const bool hadLeaderWritten = fingers.HasDragged(); // Follow may make this finger the leader
    const bool hasPen = fingers.Follow(touch.finger, touch.position);
    if (hasPen) {
        if (fingers.HasNewLeader()) TakePen(hadLeaderWritten);
        for (Vector2 position : touch.path) {
            if (IsInDrawArea(position))
                DrawTo(Camera->ScreenToWorld(position).Flat());
            else
                currentLine = {};
        }
    }

    if (!touch.IsOver()) return;
    if (touch.finger == fingers.Leader())
        EndStroke();
    else
        fingers.Remove(touch.finger);
}

// A finger that comes down while a hand is resting on the paper starts writing at once.
void FreehandWriting::AddFinger(const Touch& touch) {
    fingers.Add(touch.finger, touch.position);
    const bool hasLeader = fingers.Leader() != DragFingers::Nobody;
    const bool isLeaderWriting = currentLine && fingers.HasDragged();
    const bool canTakePen = IsInDrawArea(touch.position) && !isLeaderWriting;
    if (hasLeader && !canTakePen) return;
    TakePen(fingers.HasDragged());
    fingers.Lead(touch.finger);
}

void FreehandWriting::TakePen(bool hadLeaderWritten) {
    if (currentLine && !hadLeaderWritten) UndoLastStroke(); // left there by a resting hand
    currentLine = {};
}

bool FreehandWriting::IsInDrawArea(Vector2 onScreen) const {
    const Vector2 screen = Camera->PixelSize();
    const float height = screen.y * DrawableAreaHeightPercent;
    return Rect{0, (screen.y - height) / 2, screen.x, height}.Contains(onScreen);
}

void FreehandWriting::DrawTo(Vector2 point) {
    if (!currentLine) {
        strokes.emplace_back();
        CreateNewLine();
        currentLine->points = {point, point}; // a tap leaves a dot
    } else if ((point - currentLine->points.back()).Length() > MinDistanceBetweenPoints) {
        BendTo(point);
        currentLine->points.push_back(point);
    }
}

// Adds points in between that continue the line's direction and turn gradually towards the finger.
void FreehandWriting::BendTo(Vector2 point) {
    const std::vector<Vector2>& points = currentLine->points;
    const Vector2 last = points.back();
    const Vector2 movement = point - last;
    const float length = movement.Length();

    // A line that has just begun leads straight to the finger.
    Vector2 startDirection = movement;
    if (points.size() >= NumInterimPoints) {
        const Vector2 earlier = points[points.size() - NumInterimPoints];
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
    if (strokes.size() == 1) LetterTracingEvents::FreehandWritingStarted();
}

void FreehandWriting::EndStroke() {
    currentLine = {};
    fingers.Clear(); // a hand still resting there doesn't write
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
