// PresentationManager: the end of a party. The boxes come back closed, the child opens them, and the host
// gets their gifts.
#pragma once

#include "app/games/phoneme_isolation/GiftBox.h"
#include "engine/motion/Ease.h"
#include "engine/motion/Figure.h"

class PresentationManager : public Script {
public:
    Routine Show(std::vector<Ref<GiftBox>> boxes); // until the host has all gifts
    void InitializeBoxes();                        // they fly in
    void RecordPoppedGiftBox(Ref<GiftBox> giftBox);
    void HideAllHands();

    void Fields(Archive& archive) override;

private:
    static constexpr double HintDelay = 3, AutomaticOpeningDelay = 6.5; // seconds

    void FlyIn(const Ref<GiftBox>& giftBox, const Ref<Object>& anchor);
    Routine PlayHandTapAnimation(); // on the next closed box, which then opens by itself
    Routine AnimateGiftsToCharacter(Ref<GiftBox> giftBox);

    double inAnimationDelay = 0.2, inAnimationMoveDuration = 0.8, inAnimationRotateDuration = 0.4,
           inAnimationScaleDuration = 0.4;
    Ease easeType = Ease::OutBack;
    std::vector<Ref<Object>> layouts; // for three boxes, for four and for five, with an anchor for each
    Ref<Figure> character;
    Ref<Object> catchingPlace; // where the host's arms are
    std::vector<Asset<SoundClip>> characterCelebrate;

    std::vector<Ref<GiftBox>> giftBoxes, poppedGiftBoxes; // the opened ones in their order
    int lastCelebration = -1;
};
