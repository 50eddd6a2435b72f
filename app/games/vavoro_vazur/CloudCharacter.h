// CloudCharacter: the hungry cloud. It hovers above the part of the valley in view, watches letters in the
// air, snaps at them and chews. Then it waits for a tap with its mouth full, and bursts.
//
// It sends its owner CloudCharacterPrePresentingMsg as it chews, CloudCharacterPresentingMsg with the
// letter's code, and CloudCharacterPoppedMsg.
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
    // Lengths are in world units, times in seconds.
    static constexpr float CloudOffsetY = 4.5f,
                           DigestionDisplacementY = 2; // above the middle of the screen
    // For SmoothingFactor; fast enough to catch thrown letters.
    static constexpr float MoveSpeed = 35, FaceSpeed = 10;
    static constexpr float MinMouthScale = 0.6f, MaxMouthScale = 1.45f, MaxCloudBodyScale = 1.32f,
                           MaxFaceLift = 0.5f, GazeWidth = 0.28f, CurlHeight = 4.7f;
    // The cloud eats a letter within BiteDistance. Its mouth starts to open ReactDistance before that.
    static constexpr float ReactDistance = 7, BiteDistance = 3.8f;
    static constexpr float ReactTime = 1, BiteTime = 0.3f, MaxEatTime = 0.65f, MaxDigestTime = 0.8f,
                           PresentTime = 1.2f, MaxWaitingTime = 6;

    void Created() override;
    void Frame() override;
    void FixedFrame() override;
    float DistanceToLetter() const; // from the mouth to the letter it's after

    void SetStateAfter(float seconds, CloudCharacterState newState);
    void Appear();
    void Eat();
    void Digest();
    void PresentEatenLetter();
    void WaitForTap();
    void Pop();

    bool IsHovering() const; // free to catch a letter
    void Hover();
    void MoveMouth(float wantedOpening); // from 0 to 1; it gets there over several frames
    Vector2 HomePosition() const;
    void SetTarget(Ref<Object> letterDetector); // goes after this letter, or after none if null
    void Play(const Asset<SoundClip>& clip);

    void PointerClicked(const WorldPointer&) override;
    void TriggerEntered(const Contact& with) override { NoticeLetter(with); }
    void TriggerStayed(const Contact& with) override { NoticeLetter(with); }
    void TriggerLeft(const Contact& with) override;
    void NoticeLetter(const Contact& with);

    Asset<SoundClip> reactingClip, chompObjectClip, popClip, appearingClip;
    Ref<ParticleSystem> popEffect, appearEffect, chompEffect;
    Ref<Figure> cloudObj;
    Ref<ProceduralEyes> eyes;

    // Parts of the cloud's figure: the place of its mouth, the mouth while it's open, and the whole face.
    Ref<Object> mouth, maw, face;
    Ref<Object> owner;
    // The letter that the cloud is after or has just eaten, and the detector in the middle of that letter.
    Ref<Object> probableObjToEat, middleOfLetter;
    CloudCharacterState state = CloudCharacterState::None;
    TaskHandle nextAction;  // after a delay
    float lean = 0;         // how far the cloud has moved sideways from home to catch a letter
    float mouthOpening = 0; // from 0 to 1
    float restingFaceY = 0; // while the mouth is closed
    bool hasBeenPopped = false;
};
