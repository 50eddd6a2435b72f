// FreehandWriting: lets a finger draw lines freehand while its object is active. A finger that starts writing
// takes the pen from a resting hand, and the mark that the hand has left disappears.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/LineRenderer.h"
#include "engine/input/DragFingers.h"
#include "engine/scene/Script.h"

struct Touch;

class FreehandWriting : public Script {
public:
    Ref<::Camera> Camera; // shows the lines
    Color lineColor;
    std::shared_ptr<Material> lineMaterial;

    // Both raise LetterTracingEvents::UndoBecameImpossible when nothing is left to undo.
    void UndoLastStroke();
    void ClearAllStrokes();

    void Fields(Archive& archive) override;

private:
    // What a finger draws without leaving the paper. A new line starts after each sharp turn.
    using Stroke = std::vector<Ref<LineRenderer>>;

    void Frame() override;
    void Disabled() override { EndStroke(); }
    void Follow(const Touch& touch);
    void AddFinger(const Touch& touch);
    // Ends the leader's line. If the leader has only rested, its mark disappears.
    void TakePen(bool hadLeaderWritten);
    bool IsInDrawArea(Vector2 onScreen) const;
    void DrawAlong(const std::vector<Vector2>& path);
    void DrawTo(Vector2 point);
    void AddCurveTowards(Vector2 point);
    void CreateNewLine();
    void EndStroke();

    std::vector<Stroke> strokes;
    Ref<LineRenderer> currentLine; // null unless a finger is drawing
    DragFingers fingers;           // the leading one has the pen
};
