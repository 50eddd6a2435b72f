#include "app/tracing/WorldspaceTracingHandler.h"

#include "app/qvui/events/LetterTracingEvents.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(WorldspaceTracingHandler)

static constexpr float MinimumProgress = 0.05f;

void WorldspaceTracingHandler::Created() {
    traceInput->OnGeometryStart.Add(*this, [this](Ref<Geometry>) { GrowBrushFrom(0.7f); });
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
    // An undo may interrupt the letter's hop in midair.
    Tweens::Stop(*GetObject());
    GetObject()->localPosition.y = 0;

    traceInput->TracePainter->BrushObject->SetActive(true);
    GrowBrushFrom(0);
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
    if (progress > MinimumProgress && !minimumProgressMade) {
        minimumProgressMade = true;
        LetterTracingEvents::TracingStarted();
    }
    if (progress < 1) return;
    LetterTracingEvents::TracingLetterCompleted(traceInput->TracePainter->BrushObject->Position());
    Hop();
}

void WorldspaceTracingHandler::GrowBrushFrom(float scale) {
    const Ref<Object> brush = traceInput->TracePainter->BrushObject;
    Tweens::Stop(*brush);
    brush->localScale = {scale, scale, 1};
    ObjectTweens::Scale(brush, {1, 1, 1}, 0.3).SetEase(Ease::OutBack);
}

void WorldspaceTracingHandler::Hop() {
    const Ref<Object> letter = GetObject();
    Sequence()
        .Then(ObjectTweens::LocalPosition(letter, &Vector3::y, 0.8f, 0.15).SetEase(Ease::OutQuad))
        .Then(ObjectTweens::LocalPosition(letter, &Vector3::y, 0, 0.4).SetEase(Ease::OutBounce))
        .SetOwner(*letter);
}
