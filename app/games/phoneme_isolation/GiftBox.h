// GiftBox: collects gifts that share a sound, names them once it's full, and is opened at the end of the
// party.
#pragma once

#include "app/games/phoneme_isolation/Gift.h"
#include "app/games/phoneme_isolation/GiftBoxStar.h"
#include "engine/motion/Animator.h"
#include "engine/sound/SoundClip.h"

class PhonemeVoice;

struct GiftSlot {
    Ref<Object> anchor;
    Ref<Gift> gift;
    bool IsFilled() const { return bool(gift); }
    Vector3 PositionAbove() const { return anchor->Position() + Vector3(0, 1); } // out of the box
};

class GiftBox : public Script {
public:
    static constexpr double LoudSeconds = 0.6; // landing and opening drown out voices for this long

    // How many gifts a box takes, each of which earns a star: 3, 4 or 5, depending on how many words the
    // sound has, or -1 if there are too few.
    static int GetAmountOfStars(size_t wordCount);
    static bool CanBeFilledWith(size_t wordCount) { return GetAmountOfStars(wordCount) > 0; }

    using Script::Initialize;
    // giftSize is how many gifts the box takes; see GetAmountOfStars.
    void Initialize(int giftSize, Color color, Asset<PhonemeSO> phoneme,
                    Ref<PhonemeIsolationGameManager> manager);
    Color BoxColor() const { return boxColor; }
    bool IsPhonemeEqual(const WordSO& word) const;

    void AddGift(Ref<Gift> gift);
    void ForceAddGift(Ref<Gift> gift); // leaves the gift where it is, and earns no star
    bool HasGift(const WordSO& word) const;
    std::vector<Ref<Gift>> GetGifts() const;
    bool IsFilled() const; // every slot is taken
    void RewardStar();
    bool IsComplete() const; // every gift has earned its star

    Routine FallTo(Vector3 position);
    Routine OnGiftboxCompleted(); // the gifts say their words, and a voice says what they have in common
    Routine PlayAllStars();
    void Disable(); // stops its voice and routines

    // --- At the end of the party ---

    void SetPresentationMode(); // closed, waiting for a tap to open it
    void SetLid(bool on);       // shows or hides the lid
    void SetTapInteractivity(bool on);
    void SetStarsActive(bool on);
    void PlayHandAnimation();
    void HideHand();
    bool IsUnwrapped() const { return isUnwrapped; }
    void OnGiftBoxTapped();                    // opens it
    void PseudoTapBox() { OnGiftBoxTapped(); } // opens the box as if it were tapped
    void ShowGifts();                          // the gifts rise out of the box, as they do when it's opened
    void HideGifts();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    struct Size {
        int gifts = 0;
        Ref<Object> slots, stars; // their child objects are the slots and stars, one for each gift
        FIELDS(gifts, slots, stars)
    };

    GiftSlot* GetEmptySlot();
    void PlayThudSFX();
    Routine DropIn(Ref<Gift> gift);
    Routine PresentGifts();
    Routine DropGifts();
    Routine Unwrap();

    std::vector<Size> sizes;
    std::vector<Ref<SpriteRenderer>> tinted; // parts painted in its color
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
