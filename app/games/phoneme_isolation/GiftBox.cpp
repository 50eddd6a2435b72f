#include "app/games/phoneme_isolation/GiftBox.h"

#include "app/games/phoneme_isolation/PhonemeIsolationGameManager.h"
#include "app/games/phoneme_isolation/PhonemeVoice.h"
#include "app/shell/CameraManager.h"
#include "app/shell/HapticService.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(GiftBox)

static constexpr float EffectVolume = 0.6f; // quiet, since somebody may be speaking

const Messages& GiftBox::Handlers() const {
    static const Messages all{{"OnGiftBoxTapped", &GiftBox::OnGiftBoxTapped}};
    return all;
}

void GiftBox::Fields(Archive& archive) {
    EACH_FIELD(archive, sizes, tinted, onFloorLanding, onOpening, starsContainer, lid, dropArea, tapArea,
               hand, confetti);
}

int GiftBox::GetAmountOfStars(size_t wordCount) {
    if (wordCount > 9) return 5;
    if (wordCount > 7) return 4;
    if (wordCount > 3) return 3;
    return -1;
}

void GiftBox::Initialize(int giftSize, Color color, Asset<PhonemeSO> sound,
                         Ref<PhonemeIsolationGameManager> ownManager) {
    phoneme = std::move(sound);
    manager = ownManager;
    // Each size has its own slots and stars. Only those for this number of gifts are used.
    for (const Size& size : sizes) {
        const bool isUsed = size.gifts == giftSize;
        size.slots->SetActive(isUsed);
        size.stars->SetActive(isUsed);
        if (!isUsed) continue;
        for (auto& anchor : size.slots->Children()) slots.push_back({.anchor = anchor});
        for (auto& star : size.stars->Children()) stars.push_back(star->Get<GiftBoxStar>());
    }
    boxColor = color;
    for (auto& part : tinted) part->color = boxColor;
}

bool GiftBox::IsPhonemeEqual(const WordSO& word) const {
    const auto& wordPhoneme = PhonemeAt(word, manager->SoundPosition());
    return wordPhoneme && wordPhoneme->m_Phoneme == phoneme->m_Phoneme;
}

// --- Filling the box ---

GiftSlot* GiftBox::GetEmptySlot() {
    const auto slot = std::ranges::find_if_not(slots, &GiftSlot::IsFilled);
    return slot == slots.end() ? nullptr : &*slot;
}

bool GiftBox::IsFilled() const { return std::ranges::all_of(slots, &GiftSlot::IsFilled); }

bool GiftBox::HasGift(const WordSO& word) const {
    return std::ranges::any_of(GetGifts(), [&](auto& gift) { return gift->Word()->m_Word == word.m_Word; });
}

std::vector<Ref<Gift>> GiftBox::GetGifts() const {
    std::vector<Ref<Gift>> gifts;
    for (const GiftSlot& slot : slots)
        if (slot.gift) gifts.push_back(slot.gift);
    return gifts;
}

void GiftBox::ForceAddGift(Ref<Gift> gift) {
    GiftSlot* slot = GetEmptySlot();
    if (!slot) return;
    slot->gift = gift;
    gift->GetObject()->SetParent(slot->anchor);
}

void GiftBox::AddGift(Ref<Gift> gift) {
    if (IsFilled()) return;
    manager->OnGiftStored(gift);
    ForceAddGift(gift);
    Start(DropIn(gift));
}

Routine GiftBox::DropIn(Ref<Gift> gift) {
    ObjectTweens::Scale(gift->GetObject(), {1, 1, 1}, 0.2);
    co_await gift->DropTo(gift->GetObject()->Parent()->Position());
    RewardStar();
}

bool GiftBox::IsComplete() const {
    return std::ranges::all_of(stars, [](auto& star) { return star->IsComplete(); });
}

void GiftBox::RewardStar() {
    for (auto& star : stars)
        if (!star->IsComplete()) return star->Complete();
}

Routine GiftBox::FallTo(Vector3 position) {
    ObjectTweens::PunchRotation(GetObject(), -10, 0.5);
    co_await ObjectTweens::Position(GetObject(), position, 0.3).SetEase(Ease::OutBack).Ended();
    PlayThudSFX();
}

void GiftBox::PlayThudSFX() {
    CameraManager::I()->PlayOnce(onFloorLanding, EffectVolume);
    HapticService::MediumTap();
}

Routine GiftBox::OnGiftboxCompleted() {
    const Narration narration(manager);
    co_await PresentGifts();
    co_await GetObject()->Get<PhonemeVoice>()->Say(phoneme, manager->SoundPosition());
    co_await DropGifts();
    co_await PlayAllStars();
}

Routine GiftBox::PresentGifts() {
    for (const GiftSlot& slot : slots)
        if (slot.gift) co_await slot.gift->Present(slot.PositionAbove());
}

Routine GiftBox::DropGifts() {
    for (const GiftSlot& slot : slots) {
        if (slot.gift) Start(slot.gift->DropTo(slot.anchor->Position()));
        co_await Seconds(0.1);
    }
    co_await Seconds(0.3); // until the last gift is back in the box
}

Routine GiftBox::PlayAllStars() {
    for (auto& star : stars) {
        const bool withAudio = star == stars.back(); // one sound for all of them
        star->PlayFX(withAudio);
    }
    co_await Seconds(0.5);
}

void GiftBox::Disable() {
    StopRoutines();
    GetObject()->Get<PhonemeVoice>()->BeQuiet();
}

// --- At the end of the party ---

void GiftBox::SetPresentationMode() {
    GetObject()->SetActive(true);
    dropArea->SetActive(false);
    SetStarsActive(false);
    SetLid(true);
    SetTapInteractivity(true);
    HideGifts();
}

void GiftBox::SetLid(bool on) { lid->SetActive(on); }
void GiftBox::SetTapInteractivity(bool on) { tapArea->SetActive(on); }
void GiftBox::SetStarsActive(bool on) { starsContainer->SetActive(on); }

void GiftBox::PlayHandAnimation() {
    hand->GetObject()->SetActive(true);
    hand->Play("Hand Tap");
}

void GiftBox::HideHand() { hand->GetObject()->SetActive(false); }

void GiftBox::OnGiftBoxTapped() {
    if (isUnwrapped) return;
    isUnwrapped = true;
    Start(Unwrap());
}

Routine GiftBox::Unwrap() {
    HapticService::HeavyTap();
    // The box may still be flying in.
    co_await Until([this] { return !Tweens::IsTweened(*GetObject()); });
    CameraManager::I()->PlayOnce(onOpening, EffectVolume);
    SetTapInteractivity(false);
    ObjectTweens::LocalRotation(lid, -60, 0.5);
    ObjectTweens::LocalPosition(lid, {4, 12, 0}, 0.5).SetEase(Ease::OutQuad).OnComplete([this] {
        SetLid(false);
    });
    confetti->Play();
    ShowGifts();
    manager->Presentation()->RecordPoppedGiftBox(this);
}

// Moves the gifts out of the box's object so that they can fly in front of the other boxes.
void GiftBox::ShowGifts() {
    for (const GiftSlot& slot : slots) {
        if (!slot.gift) continue;
        slot.gift->GetObject()->SetParent(GetObject()->Parent());
        slot.gift->ShowGift();
        Start(slot.gift->SetPosition(slot.PositionAbove()));
    }
}

void GiftBox::HideGifts() {
    for (auto& gift : GetGifts()) gift->HideGift();
}
