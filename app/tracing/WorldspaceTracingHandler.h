// WorldspaceTracingHandler: a letter to trace, which tells with LetterTracingEvents how far a finger is.
#pragma once

#include "app/tracing/TraceInput.h"

class WorldspaceTracingHandler : public Script {
public:
    Ref<TraceInput> traceInput;
    bool minimumProgressMade = false; // enough to be worth an undo

    void Activate();     // from the beginning
    void Deactivate();   // what is painted stays
    void ResetToStart(); // nothing is painted
    void SetCamera(Ref<Camera> camera) { traceInput->Camera = camera; }

    bool IsTracing() const { return traceInput->IsDragging(); }
    bool IsAnimatingToNextGeometry() const { return !traceInput->TracePainter->CanDraw(); }

    void Fields(Archive& archive) override { EACH_FIELD(archive, traceInput); }

private:
    void Created() override;
    void OnProgressMade(float progress);
    void LandBrush(float fromScale); // where the brush waits, or under a finger that takes it
    void Hop();                      // the letter is done

    bool isActivated = false;
};
