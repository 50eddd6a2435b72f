// PresentationManager: runs the end of a party. The boxes come back closed, the child opens them, and the
// host gets the gifts.
#pragma once

#include "app/games/phoneme_isolation/GiftBox.h"
#include "app/media/SoundChoice.h"
#include "engine/motion/Figure.h"
#include "engine/scene/WiredEvent.h"

class PresentationManager : public Script {
public:
    using Script::Initialize;
    void Initialize(const std::string& look);       // the host waits behind the table
    void Reset();                                   // clears all boxes
    Routine Show(std::vector<Ref<GiftBox>> boxes);  // ends when the host has all the gifts
    void InitializeBoxes();                         // the boxes fly in, as at the start of Show
    void RecordPoppedGiftBox(Ref<GiftBox> giftBox); // called by each box when it's opened
    void HideAllHands();                            // those that tap a closed box as a hint

    void Fields(Archive& archive) override;

private:
    static constexpr double FlyInDuration = 0.8, HintDelay = 3, AutomaticOpeningDelay = 6.5; // seconds
    enum Order { BehindTable = 2, OnTable = 4 };

    void JumpOntoTable();
    void FlyIn(const Ref<GiftBox>& giftBox, const Ref<Object>& anchor);
    Routine PlayHandTapAnimation(); // a hand taps the next closed box, which then opens by itself
    Routine AnimateGiftsToCharacter(Ref<GiftBox> giftBox);

    // For three, four and five boxes, in this order. Each has an anchor for each box.
    std::vector<Ref<Object>> layouts;
    Ref<Figure> character;
    Ref<Object> waitingPlace, stage; // behind the table and on it
    Ref<Object> catchingPlace;       // between the host's arms
    SoundChoice characterCelebrate;
    WiredEvent onAllGiftBoxesPopped; // called once the host has all the gifts

    std::vector<Ref<GiftBox>> giftBoxes, poppedGiftBoxes; // popped ones are in the order they were opened
};
