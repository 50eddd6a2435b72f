// Gift: the picture of a word. It rides along on the belt until a finger takes it, and stays in the box where
// it belongs.
#pragma once

#include "app/curriculum/GameConfiguration.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/physics/ContactHandler.h"
#include "engine/scene/Script.h"

class PhonemeIsolationGameManager;

ENUM(GiftState, Idle, Moving, Dragged, Stored)

class Gift : public Script, public ContactHandler {
public:
    using Script::Initialize;
    void Initialize(Asset<WordSO> word, Ref<PhonemeIsolationGameManager> manager);
    const Asset<WordSO>& Word() const { return word; }
    bool IsInReach() const; // it lies on the belt, in full view

    // With the belt, unless a finger holds the gift. One that lies still can't be taken.
    void Stop();
    void Move();
    void SetDraggableState(bool on);   // off: a finger that holds the gift loses it
    Routine HoverOut(double duration); // it floats away and is gone

    // --- In a box ---

    void ForceToPresentation();        // no finger and no weight moves it any more
    Routine DropTo(Vector3 position);  // from above, as the box is closed in front
    Routine Present(Vector3 position); // rises there and says its word
    Routine SetPosition(Vector3 position);
    void ShowGift(); // pops out
    void HideGift();
    Routine FlyTo(Vector3 position); // says its word on the way

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float FallHeightLimit = -10, HoverOutDistance = 10, Speed = 2; // units, a second
    static constexpr float SizeNearGiftBox = 1.25f, MostTilt = 25;
    static constexpr double Pause = 0.5; // between two times that a held gift says its word
    enum Order { Resting = 1, OnBelt = 7, Held, Presented = 20 };

    void Frame() override;
    void FixedFrame() override;
    void TriggerEntered(const Contact& with) override;
    void TriggerLeft(const Contact& with) override;
    void CollisionEntered(const Contact& with) override { isOnBelt |= with.tag == "Ground"; }
    void CollisionLeft(const Contact& with) override { isOnBelt &= with.tag != "Ground"; }
    void OnGiftDragEnter();
    void OnGiftDragExit();

    void ChangeState(GiftState newState);
    void Add(); // to the box, if it belongs there
    void LieDown(GiftState newState);
    void SetOrder(Order order);
    void ScaleTo(float size);
    double SayWord();

    Ref<SpriteRenderer> picture;
    Ref<Object> look; // all that is seen of the gift
    Ref<PhonemeIsolationGameManager> manager;
    Asset<WordSO> word;
    GiftState state = GiftState::Idle;
    bool isNearGiftBox = false, isOnBelt = false;
    double wordDue = 0; // when it may be said again
};
