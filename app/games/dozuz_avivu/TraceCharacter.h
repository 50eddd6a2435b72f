// TraceCharacter: a letter that the ship draws, stroke by stroke. Once it is drawn it wakes up, jumps and
// says its sound, or its name if it belongs to a word.
#pragma once

#include "app/games/dozuz_avivu/TraceCharacterLine.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/sound/SoundSource.h"

class DozuzAvivuGameManager;

class TraceCharacter : public Script {
public:
    void Initialize(Ref<DozuzAvivuGameManager> characterOwner, Ref<TraceCursor> cursor, Color newLineColor,
                    bool isPartOfWord);
    using Script::Initialize;
    void Activate();               // the ship comes to it
    void HopAfter(double seconds); // if it is awake
    void TransitionOut();

    Rect Bounds() const; // the box around its lines and its eyes, seen from its own place
    Vector2 GetStartPoint() const { return CurrentLine().GetCheckpointPos(0); }
    Vector2 GetStartDirection() const { return CurrentLine().GetDirection(0); }
    TraceCharacterLine& CurrentLine() const { return *tracingLines.at(currentLine); }
    bool IsLetterComplete() const { return currentLine == tracingLines.size(); }

    // Called by its strokes.
    void LineCheckpoint(Vector2 place, int reached);
    void LineCompleted();
    void TraceCursorOutOfBounds();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void PlayEffect(const Asset<SoundClip>& clip, float pitch);
    Routine Present();
    void PresentAnimationMarker1() { Start(Speak()); }
    Routine Speak();

    Ref<Object> tracingLinesContainer;
    Ref<SpriteRenderer> letterSprite;      // a dark road until it is drawn
    std::vector<Ref<SpriteRenderer>> lids; // of its eyes, in its colour
    Ref<Object> letterFace, limbs;         // there once it is awake; in a word there is no room for arms
    Ref<ParticleSystem> completeEffect, checkpointEffect;
    Ref<SoundSource> effects, voice;
    Asset<SoundClip> voLetterNameClip, voLetterSoundClip;
    Asset<SoundClip> checkpointClip, lineCompleteClip, letterCompleteClip, resetLineClip;
    float pitchModifier = 0.15f;

    Ref<DozuzAvivuGameManager> owner;
    std::vector<Ref<TraceCharacterLine>> tracingLines;
    size_t currentLine = 0;
    Color color;
    bool isInWord = false;
};
