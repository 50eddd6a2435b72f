// TracingAndWritingManager: letters in a row, which a finger first traces one after the other and then writes
// on its own. It has the screen as long as it exists, and talks to pages with LetterTracingEvents alone.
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
    bool IsLetterLeft() const { return currentLetterIndex < letters.size(); }

    Ref<Object> tracingLetterParent;
    Ref<FreehandWriting> freehandWriting; // on the parent of the dashed letters
    Ref<Camera> tracingAndWritingCamera;
    Ref<SpriteRenderer> guidelinesSprite; // stretched to both edges of the screen
    Ref<ParticleSystem> traceCompleteEffect;
    Color traceableLetterColor;

    Ref<Camera> baseCamera; // the scene's own camera, which rests meanwhile
    WritingMode currentWritingMode = WritingMode::Tracing;
    std::vector<Ref<WorldspaceTracingHandler>> letters;
    size_t currentLetterIndex = 0;
    float aspect = 0; // the shape of the screen for which the camera was set up
};
