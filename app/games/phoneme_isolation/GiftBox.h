// GiftBox: takes the gifts that sound alike, names them once it is full, and is opened at the end of the
// party.
#pragma once

#include "app/games/phoneme_isolation/Gift.h"
#include "app/games/phoneme_isolation/GiftBoxStar.h"
#include "engine/motion/Animator.h"
#include "engine/sound/SoundClip.h"

class PhonemeVoice;

struct GiftSlot {
    Ref<Object> place;
    Ref<Gift> gift;
    bool IsFilled() const { return bool(gift); }
};

class GiftBox : public Script {
public:
    static constexpr double LoudSeconds = 0.6; // in which nobody would be understood, once it lands or opens

    // For a sound with so many words: 3, 4 or 5, or -1 if they are too few.
    static int GetAmountOfStars(size_t wordCount);

    using Script::Initialize;
    void Initialize(int giftSize, Color color, Asset<PhonemeSO> phoneme,
                    Ref<PhonemeIsolationGameManager> manager);
    Color BoxColor() const { return boxColor; }
    bool IsPhonemeEqual(const WordSO& word) const;

    void AddGift(Ref<Gift> gift);
    void ForceAddGift(Ref<Gift> gift); // without a way to its place, and without a star
    bool HasGift(const WordSO& word) const;
    std::vector<Ref<Gift>> GetGifts() const;
    bool IsFilled() const; // no place is free
    void RewardStar();
    bool IsComplete() const; // each gift has its star

    Routine FallTo(Vector3 place);
    Routine OnGiftboxCompleted(); // the gifts say their words, and what they have in common is told
    Routine PlayAllStars();
    void Disable(); // falls silent, and stands still

    // --- At the end of the party ---

    void SetPresentationMode(); // closed, to be opened by a tap
    void SetLid(bool on);
    void SetTapInteractivity(bool on);
    void SetStarsActive(bool on);
    void PlayHandAnimation();
    void HideHand();
    bool IsUnwrapped() const { return isUnwrapped; }
    void OnGiftBoxTapped();                    // opens it
    void PseudoTapBox() { OnGiftBoxTapped(); } // opens the box as a tap does
    void ShowGifts();
    void HideGifts();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    struct Size {
        int gifts = 0;
        Ref<Object> slots, stars; // a slot and a star for each gift lie below them
        FIELDS(gifts, slots, stars)
    };

    GiftSlot* GetEmptySlot();
    void PlayThudSFX();
    Routine DropIn(Ref<Gift> gift);
    Routine Unwrap();

    std::vector<Size> sizes;
    std::vector<Ref<SpriteRenderer>> tinted; // in its colour
    Asset<SoundClip> onFloorLanding, onOpening;
    Ref<Object> starsContainer, lid, dropArea, tapArea;
    Ref<Animator> hand;
    Ref<ParticleSystem> confetti;

    Ref<PhonemeIsolationGameManager> manager;
    Asset<PhonemeSO> phoneme;
    std::vector<GiftSlot> slots;
    std::vector<Ref<GiftBoxStar>> stars;
    Color boxColor;
    bool isUnwrapped = false;
};
