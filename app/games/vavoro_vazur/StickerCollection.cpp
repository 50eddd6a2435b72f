#include "app/games/vavoro_vazur/StickerCollection.h"

#include "app/games/vavoro_vazur/StickerLetter.h"
#include "app/media/WordVoice.h"
#include "app/shell/CameraManager.h"
#include "engine/canvas/CanvasPager.h"
#include "engine/sound/SoundSource.h"

COMPONENT(StickerCollection)

void StickerCollection::Fields(Archive& archive) {
    EACH_FIELD(archive, pager, stickerPages, collectEffect, genericCollectClip);
}

const Messages& StickerCollection::Handlers() const {
    static const Messages all{{"AnnounceStickerMsg", &StickerCollection::AnnounceStickerMsg}};
    return all;
}

void StickerCollection::Started() { AddStickerPage(0); }

void StickerCollection::AddStickerPage(size_t pageToAdd) {
    const size_t templateIndex = std::min(pageToAdd, stickerPages.size() - 1);
    pager->AddPage(stickerPages.at(templateIndex)->Instantiate());
}

std::vector<Ref<StickerLetter>> StickerCollection::Slots() const {
    return pager->Content()->GetObject()->Child(size_t(currentSet))->GetAllBelow<StickerLetter>();
}

Ref<StickerLetter> StickerCollection::GetNotSoRandomStickerSlot() const {
    for (auto& slot : Slots())
        if (!slot->IsOccupied()) return slot;
    return nullptr;
}

void StickerCollection::EnsureShowingCorrectPage() { pager->GoTo(currentSet); }

void StickerCollection::ActivateSticker(Ref<StickerLetter> slot, const std::string& word) {
    CameraManager::I()->PlayOnce(genericCollectClip, 0.25f);
    collectEffect->GetObject()->SetPosition(slot->GetObject()->Position());
    collectEffect->Play();
    slot->SetSticker(word);
    if (!GetNotSoRandomStickerSlot()) FinishPage();
}

// Makes all the stickers on the page hop, one after another, and then turns to a new page.
void StickerCollection::FinishPage() {
    const auto slots = Slots();
    for (size_t i = 0; i < slots.size(); ++i)
        After(0.5 + 0.1 * double(i), [slot = slots[i]] { slot->Bounce(); });
    ++currentSet;
    AddStickerPage(size_t(currentSet));
    After(TurnDelay, [this] { EnsureShowingCorrectPage(); });
}

void StickerCollection::AnnounceStickerMsg(const std::string& word) {
    const auto source = GetObject()->Get<SoundSource>();
    source->clip = FindWordVoice(word);
    source->PlayAfter(0.1);
}
