// LetterCharacter: a letter that lives in the hungry cloud's valley. It drops from the sky or out of a bush,
// walks around, waves when tapped, and says its sound while a finger carries and throws it, until the cloud
// eats it.
//
// It sends its owner LetterBeingDraggedMsg, LetterNotBeingDraggedMsg, LetterBeingEatenMsg, and
// LetterCharacterDissipatedMsg with its code.
#pragma once

#include "app/games/vavoro_vazur/FingerGrip.h"
#include "app/games/vavoro_vazur/LetterPlaces.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/ContactHandler.h"
#include "engine/sound/SoundClip.h"

class Animator;
class BlobShadow;
class Body;
class SortingGroup;
class SpriteTrail;

class LetterCharacter : public Script, public PointerHandler, public DragHandler, public ContactHandler {
public:
    // A letter changes its state by itself, except to Reaching, where it reaches up, and Joining, where it
    // has no shadow. A Waiting letter stands on a stage, and an Anchoring one can't be dragged.
    MEMBER_ENUM(LetterCharacterState, Spawning, Hiding, Waiting, Wandering, Idling, Reacting, Reaching,
                Dragging, Anchoring, Joining, Falling, Jumping, Disappearing)
    // Each Setup function sets its own mode. Only WordBuilding needs SetMode: the cloud doesn't notice such a
    // letter, and the ground doesn't stop its fall.
    MEMBER_ENUM(LetterCharacterMode, Playing, WordBuilding, MapDisplaying, Presenting)

    // For a letter that plays in the valley. It comes out of hiding after at most autoReleaseTime seconds.
    void SetupAfterSpawn(char letter, Ref<Object> letterOwner, SpawnPointType from, float autoReleaseTime);
    void StayInSight() { staysInSight = true; } // if possible, until the next SetupAfterSpawn
    void SetupAfterSpawnToDisplayAsReward(char letter, Ref<Object> letterOwner);
    void SetupAfterSpawnToDisplayOnMap(char letter, Ref<Object> letterOwner);

    LetterCharacterState GetState() const { return state; }
    void SetState(LetterCharacterState newState);
    void SetMode(LetterCharacterMode newMode) { letterCharacterMode = newMode; }
    // Replaces its color from the map until the next SetupAfterSpawn.
    void SetColorOnLetter(Color color);
    // While a letter plays in the valley, it chooses its own order in every frame, except in hiding.
    void SetSortingGroupData(SortingLayer layer, int order);
    void OverrideSortingLayer(int order);        // changes the order, but not the layer
    void SetAllLayers(const std::string& layer); // the physics layer of all its parts
    void OnForceEndDrag();                       // the letter falls, and the cloud doesn't notice
    void BeginAnimAtRand(); // keeps neighbors from moving in sync; does nothing after the first call

    int GetAsciiCode() const { return asciiCode; }
    int GetLetterAlphabetIndex() const;
    Vector2 Middle() const { return GetObject()->Position().Flat() + Vector2{0, HalfHeight}; }
    bool IsStanding() const; // standing or walking, so a finger can pick it up

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    // Lengths are in world units, times in seconds. Size is the scale of a map letter in this game, and
    // HalfHeight is half its height at that scale.
    static constexpr float Size = 1.3f, HalfHeight = 2;
    static constexpr float MinIdleTime = 5, MaxIdleTime = 9, ReactTime = 1.16f;
    static constexpr float ReachUpOnIdleChance = 12;                   // percent
    static constexpr float DefaultWalkSpeed = 3, MaxWalkSpeed = 10.5f; // per second, on screen and off
    static constexpr float FallGravityScale = 4, MaxFlingVel = 55, HopOutOfHiding = 16;
    static constexpr float PauseBetweenSounds = 0.6f;
    static constexpr int MaxSortingOrder = 950; // a letter in the air is in front of all others

    void Created() override;
    void Frame() override;
    void FixedFrame() override;

    void BecomeLetter(char letter);
    void StopMoving(float gravityScale = 0); // with gravity, the letter then starts to fall
    void LeaveState(LetterCharacterState previousState);
    void BeginToIdle();
    void BeginToDrag(bool isAboveGround);
    void LeaveShadowOnGround(bool isAboveGround);
    void BeginToWander();
    void Land(const Contact& ground);
    void Dissipate();

    void UpdateSortingOrder();
    void FreeWanderPoint();
    bool IsInSight() const;
    void Say();
    Routine KeepSaying();

    void PointerDown(const WorldPointer& pointer) override;
    bool TakesDrag(Vector2 movement) const override;
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override { grip.Move(pointer); }
    void DragEnded(const WorldPointer& pointer) override;
    void PointerClicked(const WorldPointer& pointer) override;
    void TriggerEntered(const Contact& with) override;
    void TriggerStayed(const Contact& with) override { Touch(with); }
    void TriggerLeft(const Contact& with) override;
    void Touch(const Contact& with);

    // Messages
    void IngoreUserInputMsg(bool on) { ignoreInput = on; }
    void LandAnimationCompleteMsg() { SetState(LetterCharacterState::Wandering); }
    void CharacterGonnaBeEatenMsg();
    void CharacterBuildingWordMsg();
    void LeavePlatformMsg();

    Asset<SoundClip> landClip, sound; // the landing sound, and the letter's own
    Ref<Object> noticeMeCollider;     // lets the cloud notice the letter in the air
    Ref<BlobShadow> blobShadow;

    Ref<Object> look;       // the letter's visible part, made from its template for the map
    Ref<SpriteTrail> trail; // left by its flight
    Ref<Animator> bodyAnimator;
    Ref<SortingGroup> sortingGroup;
    Ref<Body> body;
    Ref<Object> owner;
    char asciiCode = 'a';
    LetterCharacterState state = LetterCharacterState::Spawning;
    LetterCharacterMode letterCharacterMode = LetterCharacterMode::Playing;
    bool staysInSight = false, ignoreInput = false, hasBegunAtRand = false;

    float idleTimer = 0, reactingTimer = 0, autoReleaseTimer = 0; // in seconds; 0: stopped
    float offScreenIdleMultiplier = 1; // how much faster idleTimer runs while the letter is out of sight
    Ref<WanderPoint> currentWanderTgt;
    FingerGrip grip;
    TaskHandle saying;
};
