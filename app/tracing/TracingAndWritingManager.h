// TracingAndWritingManager: a row of letters to trace one after another, then write freehand. It has the
// screen to itself while it exists, and communicates with pages only through LetterTracingEvents.
#pragma once

#include "app/qvui/events/LetterTracingEvents.h"
#include "app/tracing/FreehandWriting.h"
#include "app/tracing/WorldspaceTracingHandler.h"
#include "engine/draw/ParticleSystem.h"

class TracingAndWritingManager : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Frame() override;

    // --- The row ---

    void OnTracingLettersSet(const std::string& letters, bool isWord);
    void SpawnTraceableLetters(const std::string& text);
    Ref<WorldspaceTracingHandler> SpawnTraceableLetter(char letter);
    void SpawnDashedLetterSprites(const std::string& text);
    void SetupCamera();

    // --- Tracing, then writing ---

    void SetCurrentWritingMode(WritingMode mode);
    void OnPreviousButtonPressed();
    void OnUndoPressed();
    void OnTracingLetterCompleted(Vector3 traceCompletePos);
    void UndoLastTracingStroke();
    void ClearAllTracingStrokes();
    bool HasLetterToTrace() const { return currentLetterIndex < letters.size(); }

    Ref<Object> tracingLetterParent;
    Ref<FreehandWriting> freehandWriting; // on the parent of the dashed letters
    Ref<Camera> tracingAndWritingCamera;
    Ref<SpriteRenderer> guidelinesSprite; // stretched to both edges of the screen
    Ref<ParticleSystem> traceCompleteEffect;
    Color traceableLetterColor;

    Ref<Camera> baseCamera; // the scene's own camera, disabled while this one is in use
    WritingMode currentWritingMode = WritingMode::Tracing;
    std::vector<Ref<WorldspaceTracingHandler>> letters;
    size_t currentLetterIndex = 0;
    float aspect = 0; // the screen's aspect ratio when the camera was set up
};
