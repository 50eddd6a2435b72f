// IsolatingSoundCharacter: a word that says its first sound, then reveals itself. Fingers can carry it
// around, and a cloud can eat it.
#pragma once

#include "app/games/vavoro_vazur/FingerGrip.h"
#include "engine/physics/ContactHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class WordPanel;

class IsolatingSoundCharacter : public Script,
                                public PointerHandler,
                                public DragHandler,
                                public ContactHandler {
public:
    MEMBER_ENUM(IsolatingSoundCharacterState, Nothing, Appearing, Introducing, Idling, Dragging, Falling,
                Reacting, Disappearing, Destroying)

    void SetupAfterSpawn(Ref<Object> wordCharacterOwner, char letter);
    void SetState(IsolatingSoundCharacterState newState);
    void RevealMsg() { SetState(IsolatingSoundCharacterState::Introducing); }
    void OnForceEndDrag(); // drops the character
    void SayStickerName() { Say(wordClip, 0.1f); }
    void SayLetterWordSound(float delay) { Say(wordClip, delay); }
    void SayLetterSoundWithDelay(float delay) { Say(soundClip, delay); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float RestDelay = 1.5f, IntroduceTime = 1.5f, ReactTime = 1.5f; // seconds
    static constexpr float FallGravityScale = 4;

    void Frame() override;
    void Say(const Asset<SoundClip>& clip, float delay);
    void ResetMotion(float gravityScale); // with a scale above 0, the character then falls

    void PointerDown(const WorldPointer& pointer) override;
    bool TakesDrag(Vector2 movement) const override;
    void DragBegan(const WorldPointer& pointer) override;
    void Dragged(const WorldPointer& pointer) override;
    void DragEnded(const WorldPointer& pointer) override;
    void PointerClicked(const WorldPointer&) override;
    void TriggerEntered(const Contact& with) override { Land(with); }
    void TriggerStayed(const Contact& with) override { Land(with); }
    void Land(const Contact& contact);
    void CharacterGonnaBeEatenMsg() { SetState(IsolatingSoundCharacterState::Disappearing); }

    std::string stickerID; // the word
    Asset<SoundClip> soundClip, wordClip;
    Ref<Object> wordObj; // the word's picture
    Ref<Object> noticeMeCollider;
    Ref<WordPanel> wordTextPanel;

    Ref<Object> owner;
    char asciiChar = 'a';
    IsolatingSoundCharacterState state = IsolatingSoundCharacterState::Nothing;
    FingerGrip grip;
    TaskHandle nextStep;
};
