#include "app/tracing/WorldspaceTracingHandler.h"

#include "app/qvui/events/LetterTracingEvents.h"

COMPONENT(WorldspaceTracingHandler)

static constexpr float MinimumProgress = 0.05f;

void WorldspaceTracingHandler::Created() {
    traceInput->OnGeometrySectionFinish.Add(*this, [this](Ref<Geometry>) {
        if (isActivated) LetterTracingEvents::TracingLineCompleted();
    });
    traceInput->OnProgress.Add(*this, [this](float progress) {
        if (isActivated) OnProgressMade(progress);
    });
}

void WorldspaceTracingHandler::Activate() {
    isActivated = true;
    minimumProgressMade = false;
    traceInput->TracePainter->BrushObject->SetActive(true);
    traceInput->Activate();
    traceInput->TracePainter->Activate();
}

void WorldspaceTracingHandler::Deactivate() {
    isActivated = false;
    traceInput->TracePainter->BrushObject->SetActive(false);
    traceInput->Deactivate();
}

void WorldspaceTracingHandler::ResetToStart() {
    traceInput->TracePainter->Clear();
    traceInput->Deactivate();
}

void WorldspaceTracingHandler::OnProgressMade(float progress) {
    if (progress > MinimumProgress && !std::exchange(minimumProgressMade, true))
        LetterTracingEvents::TracingStarted();
    if (progress >= 1)
        LetterTracingEvents::TracingLetterCompleted(traceInput->TracePainter->BrushObject->Position());
}
