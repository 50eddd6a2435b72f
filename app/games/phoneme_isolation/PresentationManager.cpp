#include "app/games/phoneme_isolation/PresentationManager.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(PresentationManager)

void PresentationManager::Fields(Archive& archive) {
    EACH_FIELD(archive, layouts, character, waitingPlace, stage, catchingPlace, characterCelebrate,
               onAllGiftBoxesPopped);
}

void PresentationManager::Initialize(const std::string& look) {
    character->SetLook(look);
    character->order = BehindTable;
    character->GetObject()->SetPosition(waitingPlace->Position());
    Reset();
}

void PresentationManager::Reset() {
    giftBoxes.clear();
    poppedGiftBoxes.clear();
}

void PresentationManager::JumpOntoTable() {
    character->order = OnTable;
    character->Fire("triggerNod");
    ObjectTweens::Position(character->GetObject(), stage->Position(), 0.4).SetEase(Ease::OutBack);
}

// If the child opens a box while another's gifts are still flying to the host, the new gifts wait their turn.
Routine PresentationManager::Show(std::vector<Ref<GiftBox>> boxes) {
    giftBoxes = std::move(boxes);
    JumpOntoTable();
    InitializeBoxes();
    GetObject()->Get<SoundSource>()->PlayAfter(FlyInDuration);
    for (size_t next = 0; next < giftBoxes.size(); ++next) {
        const TaskHandle hint = Start(PlayHandTapAnimation());
        co_await Until([this, next] { return poppedGiftBoxes.size() > next; });
        hint.Stop();
        co_await AnimateGiftsToCharacter(poppedGiftBoxes[next]);
    }
    onAllGiftBoxesPopped();
}

void PresentationManager::InitializeBoxes() {
    const size_t count = giftBoxes.size();
    const auto hasRoom = [count](const Ref<Object>& layout) { return layout->ChildCount() >= count; };
    const auto layout = std::ranges::find_if(layouts, hasRoom); // the smallest one that fits
    const bool isLayoutMissing = count == 0 || layout == layouts.end();
    if (isLayoutMissing)
        return Log::Error("Gift boxes in the Presentation Manager hold IOOB exception with an amount of: {}",
                          count);
    for (size_t i = 0; i < count; ++i) FlyIn(giftBoxes[i], (*layout)->Child(i));
}

void PresentationManager::FlyIn(const Ref<GiftBox>& giftBox, const Ref<Object>& anchor) {
    giftBox->SetPresentationMode();
    auto box = giftBox->GetObject();
    box->SetPosition({float(Random::Range(-10, 10)), 10, 0});
    ObjectTweens::Position(box, anchor->Position(), FlyInDuration).SetEase(Ease::OutBack);
    ObjectTweens::Rotation(box, anchor->Rotation(), FlyInDuration).SetEase(Ease::OutBack);
    ObjectTweens::Scale(box, anchor->localScale, FlyInDuration).SetEase(Ease::OutBack);
}

void PresentationManager::RecordPoppedGiftBox(Ref<GiftBox> giftBox) {
    poppedGiftBoxes.push_back(giftBox);
    HideAllHands();
}

void PresentationManager::HideAllHands() {
    for (auto& box : giftBoxes) box->HideHand();
}

// Show stops this routine as soon as the child opens a box.
Routine PresentationManager::PlayHandTapAnimation() {
    co_await Seconds(HintDelay);
    const auto closed = std::ranges::find_if(giftBoxes, [](auto& box) { return !box->IsUnwrapped(); });
    if (closed == giftBoxes.end()) co_return; // the last one was opened this very frame
    (*closed)->PlayHandAnimation();
    co_await Seconds(AutomaticOpeningDelay);
    (*closed)->PseudoTapBox(); // the box opens by itself
}

Routine PresentationManager::AnimateGiftsToCharacter(Ref<GiftBox> giftBox) {
    character->Fire("triggerCelebrate");
    co_await Seconds(GiftBox::LoudSeconds); // until the opening box no longer drowns out the host's voice
    const auto voice = GetObject()->Get<SoundSource>();
    characterCelebrate.Play(voice);
    co_await Until([voice] { return !voice->IsPlaying(); });
    for (auto& gift : giftBox->GetGifts()) {
        character->Fire("triggerCatch");
        co_await gift->FlyTo(catchingPlace->Position());
        gift->GetObject()->Destroy();
    }
}
