#include "app/games/phoneme_isolation/Envelope.h"

#include "engine/motion/Animator.h"
#include "engine/sound/SoundSource.h"

COMPONENT(Envelope)

void Envelope::Fields(Archive& archive) { EACH_FIELD(archive, cards, host); }

void Envelope::Initialize(PhonemePosition position, const std::string& character) {
    constexpr double SecondsUntilCardIsOut = 2.3;
    for (auto& [cardPosition, card] : cards) card->SetActive(cardPosition == position);
    GetObject()->SetActive(true);
    cards.at(position)->Get<SoundSource>()->PlayAfter(SecondsUntilCardIsOut);
    host->SetLook(character);
    host->Fire("triggerWave");
    GetObject()->Get<Animator>()->Play("Enter");
}
