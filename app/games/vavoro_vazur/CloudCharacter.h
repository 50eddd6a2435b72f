// CloudCharacter: the cloud with the empty stomach. It hovers over whatever the child sees, looks at each
// letter in the air, snaps at it, and chews. Then it has its mouth full until somebody taps it, and bursts.
//
// The cloud's owner hears by messages what happens: CloudCharacterPrePresentingMsg as it chews,
// CloudCharacterPresentingMsg with the letter's code, and CloudCharacterPoppedMsg.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/input/PointerHandler.h"
#include "engine/physics/ContactHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class Figure;
class ProceduralEyes;

class CloudCharacter : public Script, public PointerHandler, public ContactHandler {
public:
    MEMBER_ENUM(CloudCharacterState, None, Idling, Appearing, Reacting, Eating, Digesting, Presenting,
                Waiting, Popping, Hiding)

    void SetupAfterSpawn(Ref<Object> ownerGO);
    void Reappear() { SetState(CloudCharacterState::Appearing); }

    CloudCharacterState GetState() const { return state; }
    void SetState(CloudCharacterState newState);

    void Fields(Archive& archive) override;

private:
    // Lengths are units of the world, times are seconds.
    static constexpr float CloudOffsetY = 4.5f,
                           DigestionDisplacementY = 2; // above the middle of the screen
    // Shares of the way a second: so quick that the cloud catches letters that a child throws.
    static constexpr float MoveSpeed = 35, FaceSpeed = 10;
    static constexpr float MaxMouthScale = 1.45f, MaxCloudBodyScale = 1.32f, MaxFaceLift = 0.5f,
                           GazeWidth = 0.28f, CurlHeight = 4.7f;
    // How near a letter comes until the cloud opens its mouth, and until it bites.
    static constexpr float ReactDistance = 7, BiteDistance = 3.8f;
    static constexpr float ReactTime = 1, BiteTime = 0.3f, MaxEatTime = 0.65f, MaxDigestTime = 0.8f,
                           PresentTime = 1.2f, MaxWaitingTime = 6;

    void Created() override;
    void Frame() override;
    void FixedFrame() override;
    float DistanceToMouth() const; // of the letter that it wants

    void GoOnTo(CloudCharacterState following, float seconds);
    void Eat();
    void Digest();
    void Present();
    void Pop();

    bool IsHovering() const; // whether its mouth is free for a letter
    void Hover();
    void Open(float wanted); // how far its mouth is open, from 0 to 1
    Vector2 Home() const;
    void Target(Ref<Object> seen); // what it looks at; none: nothing
    void Play(const Asset<SoundClip>& clip);

    void PointerClicked(const WorldPointer&) override;
    void TriggerEntered(const Contact& with) override { Notice(with); }
    void TriggerStayed(const Contact& with) override { Notice(with); }
    void TriggerLeft(const Contact& with) override;
    void Notice(const Contact& with);

    Asset<SoundClip> reactingClip, chompObjectClip, popClip, appearingClip;
    Ref<ParticleSystem> popEffect, appearEffect, chompEffect;
    Ref<Figure> cloudObj;
    Ref<ProceduralEyes> eyes;

    Ref<Object> mouth, maw, face; // parts of its figure
    Ref<Object> owner;
    Ref<Object> probableObjToEat, detector; // the letter that it looks at, and the letter's middle
    CloudCharacterState state = CloudCharacterState::None;
    TaskHandle next; // what it does when its time is over
    float lean = 0;  // how far from home it has gone, towards that letter
    float appetite = 0, restOfFace = 0;
    bool hasBeenPopped = false;
};
