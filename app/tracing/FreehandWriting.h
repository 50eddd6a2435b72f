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
    using Stroke = std::vector<Ref<LineRenderer>>; // a new line starts after each sharp turn

    void Frame() override;
    void Disabled() override { EndStroke(); }
    void Follow(const Touch& touch);
    void AddFinger(const Touch& touch);
    void TakePen(bool hadLeaderWritten);
    bool IsInDrawArea(Vector2 onScreen) const;
    void DrawTo(Vector2 point);
    void BendTo(Vector2 point);
    void CreateNewLine();
    void EndStroke();

    std::vector<Stroke> strokes;
    Ref<LineRenderer> currentLine;
    DragFingers fingers;
};
