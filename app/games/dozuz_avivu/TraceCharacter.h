// TraceCharacter: a letter that the ship (TraceCursor) draws, stroke by stroke. Once drawn, it wakes up,
// jumps and says its sound, or its name if it's part of a word.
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
    void Activate();               // brings the ship to the current stroke
    void HopAfter(double seconds); // does nothing if the letter isn't complete
    void TransitionOut();          // the letter warps out of sight; the next round destroys it

    Rect Bounds() const; // bounding box of the letter's lines and eyes, relative to the letter's position
    Vector2 GetStartPoint() const { return CurrentLine().GetCheckpointPos(0); }
    Vector2 GetStartDirection() const { return CurrentLine().GetDirection(0); }
    TraceCharacterLine& CurrentLine() const { return *tracingLines.at(currentLine); }
    bool IsLetterComplete() const { return currentLine == tracingLines.size(); }

    // Called by its strokes.
    void LineCheckpoint(Vector2 position, int reached); // reached: how many checkpoints of the stroke
    void LineCompleted();
    void TraceCursorOutOfBounds();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void PlayEffect(const Asset<SoundClip>& clip, float pitch);
    Routine WakeUp();
    void PresentAnimationMarker1() { Start(Speak()); } // called by the letter's animation
    Routine Speak();

    Ref<Object> tracingLinesContainer;
    Ref<SpriteRenderer> letterSprite;      // looks like a dark road until the letter is drawn
    std::vector<Ref<SpriteRenderer>> lids; // eyelids, in the letter's color
    Ref<Object> letterFace, limbs;         // shown once it's awake; no limbs in words, for lack of room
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
