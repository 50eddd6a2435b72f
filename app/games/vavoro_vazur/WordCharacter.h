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
    // After SetupAfterSpawn, a word goes through its states by itself, but stays Idling until RevealMsg.
    MEMBER_ENUM(WordCharacterState, Nothing, Appearing, Idling, Introducing, Delaying, Traveling, Boarding,
                Destroying)
    MEMBER_ENUM(WordCharacterMode, Normal, Sticker) // Sticker is set by ShowAsSticker

    // The letter is the one that was eaten, in the same case. The slot is the word's place in the book.
    void SetupAfterSpawn(const std::string& shownWord, char letter, Ref<Object> wordCharacterOwner,
                         Ref<Object> targetStickerSlot);
    void SetState(WordCharacterState newState);
    void SetMode(WordCharacterMode newMode) { wordCharacterMode = newMode; }
    void RevealMsg() { SetState(WordCharacterState::Introducing); }
    // Shows a word from the book again: it grows on its way to the board, introduces itself there, and flies
    // back to its slot.
    void ShowAsSticker(Ref<Object> stickerBoardObj);

    const std::string& Word() const { return word; }
    void SayStickerName() { SayLetterWordSound(0.1f); }
    void SayLetterWordSound(float delay);      // says the word
    void SayLetterSoundWithDelay(float delay); // says the sound of the word's first letter

    void Fields(Archive& archive) override;

private:
    static constexpr float TravelSpeed = 65;                                               // units per second
    static constexpr float IntroduceTime = 1.5f, TravelDelayTime = 1, RevealDelay = 0.35f; // seconds

    void Frame() override;
    Ref<Object> Target() const;                    // where it's flying to
    float ScaleToFill(const Object& target) const; // makes the picture as wide as the target
    void SetStateAfter(float seconds, WordCharacterState newState);
    void ScaleInFlight(const Object& target, float remainingDistance);
    void Introduce();
    void Say(const Asset<SoundClip>& clip, float delay);

    Ref<SpriteRenderer> wordObj;
    Ref<SpriteTrail> trail;
    Ref<Object> picture; // including its rim
    Ref<WordPanel> wordTextPanel;

    std::string word;
    char firstLetter = 'a'; // the eaten letter, which may be a capital, unlike the word's own first letter
    Asset<SoundClip> letterClip, wordClip;
    Ref<Object> owner, slot, board;
    WordCharacterState state = WordCharacterState::Nothing;
    WordCharacterMode wordCharacterMode = WordCharacterMode::Normal;
    float travelDistance = 0;
    TaskHandle nextAction; // after a delay
};
