// WordCharacter: what comes out of the cloud: the letter that it has eaten, then a picture and the whole
// word, which fly into the sticker book.
//
// The word's owner hears by messages what happens: WordCharacterIntroductionCompleteMsg, and
// WordCharacterDissipatedMsg as it arrives.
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

    // The letter is the one that was eaten, small or capital. The slot is its place in the sticker book.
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
    static constexpr float TravelSpeed = 65;                                               // units a second
    static constexpr float IntroduceTime = 1.5f, TravelDelayTime = 1, RevealDelay = 0.35f; // seconds

    void Frame() override;
    Ref<Object> Target() const;              // where it flies to
    float SizeAt(const Object& place) const; // of the picture, as large as the place
    void GoOnTo(WordCharacterState following, float seconds);
    void Say(const Asset<SoundClip>& clip, float delay);

    Ref<SpriteRenderer> wordObj;
    Ref<SpriteTrail> trail;
    Ref<Object> picture; // with its rim
    Ref<WordPanel> wordTextPanel;

    std::string word;
    char firstLetter = 'a'; // as it was eaten
    Asset<SoundClip> letterClip, wordClip;
    Ref<Object> owner, slot, board;
    WordCharacterState state = WordCharacterState::Nothing;
    WordCharacterMode wordCharacterMode = WordCharacterMode::Normal;
    float travelDistance = 0;
    TaskHandle next;
};
