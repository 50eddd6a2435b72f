#include "app/games/phoneme_isolation/Envelope.h"

COMPONENT(Envelope)

void Envelope::Fields(Archive& archive) { EACH_FIELD(archive, cards, host); }

void Envelope::Initialize(PhonemePosition position, const std::string& character) {
    GetObject()->SetActive(true);
    for (auto& [where, card] : cards) card->SetActive(where == position);
    host->SetLook(character);
    host->Fire("triggerWave");
    GetObject()->Get<Animator>()->Play("Enter");
}
