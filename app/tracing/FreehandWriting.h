// FreehandWriting: lines that a finger draws on its own, over whatever lies below. It writes as long as its
// object is active. A hand that barely moves on the paper leaves nothing, and a finger that begins to write
// takes the pen from it.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/LineRenderer.h"
#include "engine/input/DragFingers.h"
#include "engine/scene/Script.h"

struct Touch;

class FreehandWriting : public Script {
public:
    Ref<::Camera> Camera; // that shows the lines
    Color lineColor;
    std::shared_ptr<Material> lineMaterial;

    // Both tell with LetterTracingEvents when nothing is left to undo.
    void UndoLastStroke();
    void ClearAllStrokes();

    void Fields(Archive& archive) override;

private:
    using Stroke = std::vector<Ref<LineRenderer>>; // one for each sharp turn

    void Frame() override;
    void Disabled() override { EndStroke(); }
    void Follow(const Touch& touch);
    void Welcome(const Touch& touch);
    void TakePen(bool fromWriter);
    bool IsInDrawArea(Vector2 onScreen) const;
    void DrawTo(Vector2 place);
    void BendTo(Vector2 place);
    void CreateNewLine();
    void EndStroke();

    std::vector<Stroke> strokes;
    Ref<LineRenderer> currentLine;
    DragFingers fingers;
};
