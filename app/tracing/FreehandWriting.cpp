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
    if (touch.phase == TouchPhase::Began) Welcome(touch);
    const bool hasWritten = fingers.HasDragged();
    // A finger off the paper can't take the pen from another.
    if (fingers.IsOn(touch.finger) && touch.finger != fingers.Leader() && !IsInDrawArea(touch.position))
        fingers.Add(touch.finger, touch.position);
    if (fingers.Follow(touch.finger, touch.position)) {
        if (fingers.HasNewLeader()) TakePen(hasWritten);
        for (Vector2 place : touch.path)
            if (IsInDrawArea(place))
                DrawTo(Camera->ScreenToWorld(place).Flat());
            else
                currentLine = {};
    }
    if (!touch.IsOver()) return;
    if (touch.finger == fingers.Leader()) return EndStroke();
    fingers.Remove(touch.finger);
}

// A finger that comes down while a hand is resting on the paper starts writing at once.
void FreehandWriting::Welcome(const Touch& touch) {
    fingers.Add(touch.finger, touch.position);
    const bool isPen = IsInDrawArea(touch.position), isWriting = currentLine && fingers.HasDragged();
    if (fingers.Leader() != DragFingers::Nobody && (!isPen || isWriting)) return;
    TakePen(fingers.HasDragged());
    fingers.Lead(touch.finger);
}

void FreehandWriting::TakePen(bool fromWriter) {
    if (currentLine && !fromWriter) UndoLastStroke(); // left there by a resting hand
    currentLine = {};
}

bool FreehandWriting::IsInDrawArea(Vector2 onScreen) const {
    const Vector2 screen = Camera->PixelSize();
    const float height = screen.y * DrawableAreaHeightPercent;
    return Rect{0, (screen.y - height) / 2, screen.x, height}.Contains(onScreen);
}

void FreehandWriting::DrawTo(Vector2 place) {
    if (!currentLine) {
        strokes.emplace_back();
        CreateNewLine();
        currentLine->points = {place, place}; // a tap leaves a dot
    } else if ((place - currentLine->points.back()).Length() > MinDistanceBetweenPoints) {
        BendTo(place);
        currentLine->points.push_back(place);
    }
}

// Adds points in between that continue the line's direction and turn gradually towards the finger.
void FreehandWriting::BendTo(Vector2 place) {
    const std::vector<Vector2> before = currentLine->points;
    const Vector2 last = before.back(), way = place - last;
    Vector2 direction = way;
    if (before.size() >= NumInterimPoints) {
        direction = (last - before[before.size() - NumInterimPoints]).Normalized() * way.Length();
        if (std::abs(SignedAngle(direction, way)) > SharpestBend) {
            CreateNewLine();
            direction = way;
        }
    }
    for (int i = 1; i <= NumInterimPoints; ++i) {
        const float along = float(i) / (NumInterimPoints + 1);
        const Vector2 bent = Lerp(direction, way, along).Normalized();
        currentLine->points.push_back(last + bent * (way.Length() * along));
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
