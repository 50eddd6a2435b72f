// StickerCollection: the sticker book, a row of places for each page. A full one turns over to the next.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class CanvasPager;
class StickerLetter;

class StickerCollection : public Script {
public:
    Ref<StickerLetter> GetNotSoRandomStickerSlot() const; // the first free one of the newest page
    void EnsureShowingCorrectPage();
    void ActivateSticker(Ref<StickerLetter> slot, const std::string& word);
    void AddStickerPage(size_t pageToAdd); // after the last template comes the last one again

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float TurnDelay = 1; // seconds for a look at the full page

    void Started() override;
    void AnnounceStickerMsg(const std::string& word);
    void FinishPage();
    std::vector<Ref<StickerLetter>> Slots() const; // of the newest page

    Ref<CanvasPager> pager;
    std::vector<Asset<ObjectTemplate>> stickerPages;
    Ref<ParticleSystem> collectEffect;
    Asset<SoundClip> genericCollectClip;
    int currentSet = 0; // the newest page
};
