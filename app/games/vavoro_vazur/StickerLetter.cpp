#include "app/games/vavoro_vazur/StickerLetter.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(StickerLetter)

void StickerLetter::Fields(Archive& archive) { EACH_FIELD(archive, stickerObj); }

const Messages& StickerLetter::Handlers() const {
    static const Messages all{{"IngoreUserInputMsg", &StickerLetter::IngoreUserInputMsg},
                              {"OnStickerLetterClicked", &StickerLetter::OnStickerLetterClicked}};
    return all;
}

void StickerLetter::SetSticker(const std::string& shownWord) {
    word = shownWord;
    stickerObj->sprite = Sprite(Resources::Load<Picture>("Lessons/Pictures/" + word).Shared());
    stickerObj->GetObject()->SetActive(true);
    Bounce();
}

void StickerLetter::OnStickerLetterClicked() {
    if (ignoreInput || !IsOccupied() || !tapPause.TryBegin(BusyTime)) return;
    Bounce();
    GetObject()->Send("AnnounceStickerMsg", word, Object::Reach::Ancestors);
}

void StickerLetter::Bounce() {
    const Ref<Object> sticker = stickerObj->GetObject();
    Tweens::Stop(*sticker);
    sticker->localScale = {1, 1, 1};
    ObjectTweens::PunchScale(sticker, {0.25f, 0.25f, 0}, 0.5);
}
