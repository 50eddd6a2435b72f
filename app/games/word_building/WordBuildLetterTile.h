// WordBuildLetterTile: a letter that bobs in its row until a finger takes it: into a slot, or through the
// air. It tells its row, a WordBuildTileManager, what happens to it.
#pragma once

#include "app/games/word_building/WordBuildSlot.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"

class WordBuildTileManager;

class WordBuildLetterTile : public Script {
public:
    MEMBER_ENUM(TileState, Bobbing, Dragging, Snapping, Slotted, Flying, Disabled, RipplingIn)
    static constexpr double FallDuration = 0.75; // in seconds

    Ref<WordBuildSlot> CurrentSlot; // the slot that holds the tile, or into which it flies

    // The tile's home lies so far to the right of the row's middle; phones bring all homes closer together.
    void Initialize(char letterChar, float home, float rotation, float timeOffset);
    using Script::Initialize;

    char Letter() const { return letter; }
    TileState State() const { return state; }
    bool IsDragging() const { return state == TileState::Dragging; }
    bool IsDescender() const; // a small letter that reaches below its line
    void SetInteractive(bool on) { tileCollider->SetEnabled(on); }
    // From its edge, 0 inside.
    float DistanceTo(Vector2 worldPoint) const { return tileCollider->DistanceTo(worldPoint); }
    void Disable(); // the tile stands still, and no finger takes it

    // --- Fingers ---
    void HandleTouchDown();
    void HandleTouchDrag(Vector2 worldPosition);
    void HandleTouchUp(Vector2 worldVelocity); // in units a second
    // Throws the tile if it was let go fast enough. Tells whether it flies.
    bool TryLaunchFlingFromRelease();

    // --- Ways in and out ---
    void SnapToSlot(Ref<WordBuildSlot> slot);
    void TeleportHomeWithBounce();
    void HideOffscreenBelow(float offsetY);
    void RippleInFromBelow(float offsetY, double seconds);
    void FallOffScreen(float targetY, std::function<void()> onLanded);
    void SetNudgeOffset(Vector3 offset, double seconds); // from its home

    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void Destroyed() override { HideGhost(); }
    void Bob();
    void Fly(float seconds);
    bool IsFarOffscreen() const;

    Vector3 TargetDrift() const; // away from who jumps below, where there is little room
    Vector3 HomePosition() const;
    Vector3 PlaceAtHome() const { return HomePosition() + nudgeOffset + driftOffset; }
    static Vector3 BaseScale();
    void FitScreen(); // after the screen has changed
    void GoHome(float offsetBelow = 0);
    void ShowGhost(); // where it belongs, while it is away
    void HideGhost();
    void UpdateLift();
    void SetSortingOrder(int order);
    void CancelTweens();

    Ref<SpriteRenderer> border, background;
    Ref<TextRenderer> letterText;
    Ref<Collider> tileCollider;
    Asset<ObjectTemplate> ghostTemplate;
    float flingGravity = -30;

    Ref<WordBuildTileManager> row;
    Ref<Object> originalParent;
    char letter = 0;
    TileState state = TileState::Bobbing;

    Vector3 nudgeOffset, driftOffset;
    float placeInRow = 0, rotationHome = 0, animationTimeOffset = 0, rippleOffsetY = 0, initialLetterY = 0;
    Tween nudge;
    Ref<Object> ghost;

    Vector2 velocity; // with which a finger let it go, then that of its flight
    float airTime = 0;
    bool isShrinking = false;
};
