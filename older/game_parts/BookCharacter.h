// BookCharacter: a living book. It reacts to taps, waves when something passes by, and can be shown in a
// large size as a reward.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/input/PointerHandler.h"
#include "engine/physics/ContactHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class Animator;
class BlobShadow;

class BookCharacter : public Script, public PointerHandler, public ContactHandler {
public:
    MEMBER_ENUM(BookCharacterState, Spawning, Idling, Reacting, Waving)

    void SetupAfterSpawn(Ref<Object> owner);
    Ref<Object> Owner() const { return spawner; }
    void SetState(BookCharacterState newState);
    void SetSortingGroupData(SortingLayer layer, int order);
    void OverrideSortingLayer(int order);
    void ShowAsReward();
    float GetBookCharacterScale() const { return bookCharacterScale; } // to fit next to others

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float MaxReactTime = 1.4f;            // in seconds, if there's no animation
    static constexpr const char* PassersBy = "Passers-by"; // the book waves at objects on this layer

    void Created() override;
    void PointerClicked(const WorldPointer&) override;
    void TriggerEntered(const Contact& with) override;
    void IngoreUserInputMsg(bool on) { ignoreInput = on; }
    void BackToIdle();

    void Play(const std::string& animation);
    void React(const std::string& animation, const Asset<SoundClip>& clip);

    Ref<Object> bookCharObj;
    std::string spawnAnimation, idleAnimation, reactAnimation, passByAnimation;
    Ref<ParticleSystem> tapEffect;
    Asset<SoundClip> tapClip, waveClip;
    Ref<BlobShadow> blobShadow;
    float bookCharacterScale = 0.9f;

    Ref<Animator> animator;
    Ref<Object> spawner;
    BookCharacterState characterState = BookCharacterState::Spawning;
    TaskHandle reacting;
    bool ignoreInput = false;
};
