// WorldspaceTracingHandler: a letter to trace, which reports its progress through LetterTracingEvents.
#pragma once

#include "app/tracing/TraceInput.h"

class WorldspaceTracingHandler : public Script {
public:
    Ref<TraceInput> traceInput;
    bool minimumProgressMade = false; // whether enough has been traced to be worth an undo

    void Activate();     // starts from the beginning
    void Deactivate();   // keeps what has been painted
    void ResetToStart(); // clears what has been painted
    void SetCamera(Ref<Camera> camera) { traceInput->Camera = camera; }

    bool IsTracing() const { return traceInput->IsDragging(); }
    bool IsAnimatingToNextGeometry() const { return !traceInput->TracePainter->CanDraw(); }

    void Fields(Archive& archive) override { EACH_FIELD(archive, traceInput); }

private:
    void Created() override;
    void OnProgressMade(float progress);
    void GrowBrushFrom(float scale); // to full size, when the brush appears or a finger picks it up
    void Hop();                      // celebrates a finished letter

    bool isActivated = false;
};
