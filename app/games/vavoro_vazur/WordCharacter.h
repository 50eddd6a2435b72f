// WordCharacter: what comes out of the cloud: the letter it ate, then a picture and the whole word, which fly
// into the sticker book.
//
// It sends its owner WordCharacterIntroductionCompleteMsg, and WordCharacterDissipatedMsg when it arrives.
#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/SpriteTrail.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class WordPanel;

class WordCharacter : public Script {
public:
    MEMBER_ENUM(WordCharacterState, Nothing, Appearing, Idling, Introducing, Delaying, Traveling, Boarding,
                Destroying)
    MEMBER_ENUM(WordCharacterMode, Normal, Sticker)

    // The letter is the one that was eaten, in the same case. The slot is the word's place in the book.
    void SetupAfterSpawn(const std::string& shownWord, char letter, Ref<Object> wordCharacterOwner,
                         Ref<Object> targetStickerSlot);
    void SetState(WordCharacterState newState);
    void SetMode(WordCharacterMode newMode) { wordCharacterMode = newMode; }
    void RevealMsg() { SetState(WordCharacterState::Introducing); }
    // The word grows on its way to the board, introduces itself again, and flies back to its slot.
    void ShowAsSticker(Ref<Object> stickerBoardObj);

    const std::string& Word() const { return word; }
    void SayStickerName() { SayLetterWordSound(0.1f); }
    void SayLetterWordSound(float delay);
    void SayLetterSoundWithDelay(float delay);

    void Fields(Archive& archive) override;

private:
    static constexpr float TravelSpeed = 65;                                               // units per second
    static constexpr float IntroduceTime = 1.5f, TravelDelayTime = 1, RevealDelay = 0.35f; // seconds

    void Frame() override;
    Ref<Object> Target() const;                    // where it's flying to
    float ScaleToFill(const Object& target) const; // makes the picture as wide as the target
    void SetStateAfter(float seconds, WordCharacterState newState);
    void Introduce();
    void Say(const Asset<SoundClip>& clip, float delay);

    Ref<SpriteRenderer> wordObj;
    Ref<SpriteTrail> trail;
    Ref<Object> picture; // including its rim
    Ref<WordPanel> wordTextPanel;

    std::string word;
    char firstLetter = 'a'; // the eaten letter, in upper or lower case
    Asset<SoundClip> letterClip, wordClip;
    Ref<Object> owner, slot, board;
    WordCharacterState state = WordCharacterState::Nothing;
    WordCharacterMode wordCharacterMode = WordCharacterMode::Normal;
    float travelDistance = 0;
    TaskHandle nextAction; // after a delay
};
