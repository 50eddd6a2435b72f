// WordBuildLetterTile: a letter that bobs in its row until a finger drags it into a slot or throws it. It
// reports to the row's WordBuildTileManager.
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
    // How long FallOffScreen takes, in seconds. For the last moments, the tile is already out of sight.
    static constexpr double FallDuration = 0.75;

    Ref<WordBuildSlot> CurrentSlot; // the slot that holds the tile, or that it's flying to

    // offsetX is the tile's distance to the right of the row's middle. On phones, tiles are closer together.
    // timeOffset, in seconds, keeps neighbors from bobbing in sync.
    void Initialize(char letterChar, float offsetX, float rotation, float timeOffset);
    using Script::Initialize;

    char Letter() const { return letter; }
    TileState State() const { return state; }
    bool IsDragging() const { return state == TileState::Dragging; }
    bool IsDescender() const; // a lowercase letter that extends below the line
    void SetInteractive(bool on) { tileCollider->SetEnabled(on); }
    // Measured from the tile's edge; 0 inside.
    float DistanceTo(Vector2 worldPoint) const { return tileCollider->DistanceTo(worldPoint); }
    void Disable(); // stops the tile and makes fingers ignore it

    // --- Fingers ---
    void HandleTouchDown();
    void HandleTouchDrag(Vector2 worldPosition);
    void HandleTouchUp(Vector2 worldVelocity); // in units per second
    // Throws the tile if it was released fast enough. Returns whether it was.
    bool TryLaunchFlingFromRelease();

    // --- Entering and leaving ---
    void SnapToSlot(Ref<WordBuildSlot> slot);
    void TeleportHomeWithBounce();
    void HideOffscreenBelow(float offsetY);
    // The tile rises to its place in the row, from offsetY below.
    void RippleInFromBelow(float offsetY, double seconds);
    void FallOffScreen(float targetY, std::function<void()> onLanded); // targetY: in world coordinates
    void SetNudgeOffset(Vector3 offset, double seconds);               // relative to its home

    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void Destroyed() override { HideGhost(); }
    bool IsInRow() const { return state == TileState::Bobbing || state == TileState::RipplingIn; }
    void Bob();
    void Fly(float seconds);
    bool IsFarOffscreen() const;

    Vector3 TargetDrift() const; // driftOffset slowly follows it
    Vector3 HomePosition() const;
    Vector3 ShiftedHomePosition() const { return HomePosition() + nudgeOffset + driftOffset; }
    static Vector3 BaseScale();
    void FitScreen(); // called when the screen has changed
    void LeaveSlot();
    void GoHome(float offsetBelow = 0); // to its place in the row, or this far below
    void ShowGhost();                   // marks the tile's place while it's away
    void HideGhost();
    void UpdateLift(); // moves the letter up or down on its tile
    void SetSortingOrder(int order);
    void CancelTweens();

    Ref<SpriteRenderer> border, background;
    Ref<TextRenderer> letterText;
    Ref<Collider> tileCollider;
    Asset<ObjectTemplate> ghostTemplate;
    float flingGravity = -30;

    Ref<WordBuildTileManager> tileManager;
    Ref<Object> originalParent;
    char letter = 0;
    TileState state = TileState::Bobbing;

    Vector3 nudgeOffset, driftOffset;
    float homeOffsetX = 0, rotationHome = 0, animationTimeOffset = 0, rippleOffsetY = 0, initialLetterY = 0;
    Tween nudge;
    Ref<Object> ghost;

    Vector2 velocity; // set by the finger that released it, then updated in flight
    float airTime = 0;
    bool isShrinking = false;
};
