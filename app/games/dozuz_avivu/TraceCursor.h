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
    bool IsTouchedAt(Vector2 point) const;
    void TraceCursorTouched();
    void TracingStart();
    void TracingEnd();
    void Drag(Vector2 position, Vector2 direction);
    void MoveTo(Vector2 position, Vector2 direction); // glides there
    void ShowMood(PilotMood mood);                    // for a moment

    void ShowHint(const std::vector<Vector2>& path); // a hand shows how to drag the ship along the path
    void HideHint();

    void Fields(Archive& archive) override;

private:
    enum class State { Away, Arriving, Ready, Leaving };

    void Frame() override;
    void Fly(State newState, Vector2 destination, const Asset<SoundClip>& sound);
    void Arrive();
    void TurnTowards(Vector2 direction);

    Ref<Object> craft;    // its visible parts, which may lag behind its position
    Ref<Object> traceObj; // its hull, which points in the direction of travel
    Ref<Object> flame;
    Ref<SpriteRenderer> pilot;
    std::map<PilotMood, Sprite> moods;
    Ref<ParticleSystem> touchedEffect;
    Ref<TrailRenderer> trail;
    Asset<SoundClip> warpInClip, warpOutClip;
    float speed = 4;          // for SmoothingFactor
    float touchRadius = 0.9f; // in world units

    State state = State::Away;
    Vector2 destPos;
    float wantedRotation = 0; // of the hull
    TaskHandle leaving, calmingDown;
};
