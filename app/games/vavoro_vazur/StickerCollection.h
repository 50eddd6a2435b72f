// StickerCollection: the sticker book, with a row of slots on each page. When a page is full, it turns to the
// next.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class CanvasPager;
class StickerLetter;

class StickerCollection : public Script {
public:
    Ref<StickerLetter> GetNotSoRandomStickerSlot() const; // the first free one on the newest page, or null
    void EnsureShowingCorrectPage();                      // turns to the newest page
    void ActivateSticker(Ref<StickerLetter> slot, const std::string& word);
    void AddStickerPage(size_t pageToAdd); // the last template is reused for all later pages

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float TurnDelay = 1; // seconds to look at the full page

    void Started() override;
    void AnnounceStickerMsg(const std::string& word);
    void FinishPage();
    std::vector<Ref<StickerLetter>> Slots() const; // on the newest page

    Ref<CanvasPager> pager;
    std::vector<Asset<ObjectTemplate>> stickerPages;
    Ref<ParticleSystem> collectEffect;
    Asset<SoundClip> genericCollectClip;
    int currentSet = 0; // the newest page
};
