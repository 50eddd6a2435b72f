#include "app/games/phoneme_isolation/GiftBoxStar.h"

#include "engine/motion/ObjectTweens.h"
#include "engine/sound/SoundSource.h"

COMPONENT(GiftBoxStar)

void GiftBoxStar::Fields(Archive& archive) { EACH_FIELD(archive, completeStar, incompleteStar, onComplete); }

void GiftBoxStar::Complete() {
    isComplete = true;
    incompleteStar->SetActive(false);
    completeStar->SetActive(true);
    ObjectTweens::PunchScale(completeStar, {0.8f, 0.8f, 0}, 0.4);
    PlayFX(true);
}

void GiftBoxStar::PlayFX(bool withAudio) {
    if (withAudio) GetObject()->Get<SoundSource>()->Play();
    onComplete->Play();
}
