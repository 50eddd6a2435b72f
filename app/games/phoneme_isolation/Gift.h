// Gift: a picture of a word. It rides on the belt until a finger picks it up, and stays in the box if it
// belongs there.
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
    bool IsInReach() const; // on the belt and fully visible

    // Stop and restart the gift with the belt, unless a finger holds it. A stopped gift can't be picked up.
    void Stop();
    void Move();
    void SetDraggableState(bool on);   // turning it off also makes a finger drop the gift
    Routine HoverOut(double duration); // floats away, then is destroyed

    // --- In a box ---

    // Fingers and gravity no longer move the gift. It calls this itself when it's put in the right box.
    void ForceToPresentation();
    Routine DropTo(Vector3 position);      // drops in from above, since the front of the box is closed
    Routine Present(Vector3 position);     // rises there and says its word
    Routine SetPosition(Vector3 position); // glides there
    void ShowGift();                       // pops out
    void HideGift();
    Routine FlyTo(Vector3 position); // says its word on the way

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float FallHeightLimit = -10, HoverOutDistance = 10, Speed = 2; // units; Speed per second
    static constexpr float SizeNearGiftBox = 1.25f, MaxTilt = 25;
    static constexpr double PauseBetweenWords = 0.5; // while a finger holds the gift
    enum Order { Resting = 1, OnBelt = 7, Held, Presented = 20 };

    void Frame() override;
    void FixedFrame() override;
    void TriggerEntered(const Contact& with) override;
    void TriggerLeft(const Contact& with) override;
    void CollisionEntered(const Contact& with) override;
    void CollisionLeft(const Contact& with) override;
    void OnGiftDragEnter();
    void OnGiftDragExit();

    void ChangeState(GiftState newState);
    void RepeatWord();  // after a pause
    void DropIntoBox(); // if it belongs there
    void BounceOffBox();
    void ReturnToBelt(GiftState newState);
    void SetOrder(Order order);
    void ScaleTo(float size);
    double SayWord(); // returns how many seconds that takes

    Ref<SpriteRenderer> picture;
    Ref<Object> look; // the visible part of the gift
    Ref<PhonemeIsolationGameManager> manager;
    Asset<WordSO> word;
    GiftState state = GiftState::Idle;
    bool isNearGiftBox = false, isOnBelt = false;
    double nextWordTime = 0; // when it may say its word again
};
