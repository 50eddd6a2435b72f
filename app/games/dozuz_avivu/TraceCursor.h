// TraceCursor: the little ship that a finger drags along a letter's strokes. It flies in, waits, shows a hint
// if nobody drags it, and flies off once the letter is drawn.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TrailRenderer.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

ENUM(PilotMood, Calm, Glad, Startled)

class TraceCursor : public Script {
public:
    void Setup(Vector2 startPos, Vector2 startDrawPos); // flies in from startPos to startDrawPos
    void TracingComplete(double delayToTransitionOut);  // flies off

    Vector2 Position() const { return GetObject()->Position().Flat(); }

    // --- For the stroke being drawn ---

    bool IsTouchedAt(Vector2 point) const;
    void TraceCursorTouched(); // a finger has landed on the ship
    void TracingStart();       // the finger begins to draw
    void Drag(Vector2 position, Vector2 direction);
    void TracingEnd(); // the finger has let go or made a mistake, or the stroke is complete
    void MoveTo(Vector2 position, Vector2 direction); // glides there
    void ShowMood(PilotMood mood);                    // for a moment

    void ShowHint(const std::vector<Vector2>& path); // a hand shows how to drag the ship along the path
    void HideHint();

    void Fields(Archive& archive) override;

private:
    // Only a Ready ship can be touched. An Unavailable one is out of sight or about to leave.
    enum class State { Unavailable, Arriving, Ready, Leaving };

    void Frame() override;
    void Fly(State newState, Vector2 destination, const Asset<SoundClip>& sound);
    void Arrive();
    void TurnTowards(Vector2 direction); // over the next frames
    void CatchUp();

    Ref<Object> craft;    // the whole visible ship, which may lag behind the cursor's position
    Ref<Object> traceObj; // the ship's hull, which turns in the direction of travel; the pilot stays upright
    Ref<Object> flame;
    Ref<SpriteRenderer> pilot;
    std::map<PilotMood, Sprite> moods;
    Ref<ParticleSystem> touchedEffect;
    Ref<TrailRenderer> trail;
    Asset<SoundClip> warpInClip, warpOutClip;
    float speed = 4;          // how fast the ship flies in and off; for SmoothingFactor
    float touchRadius = 0.9f; // in world units

    State state = State::Unavailable;
    Vector2 destPos;
    float wantedRotation = 0; // of the hull
    TaskHandle leaving, calmingDown;
};
