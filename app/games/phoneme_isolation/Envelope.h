// Envelope: the invitation shown before a party begins. The host waves, and the card says which part of the
// words to listen to.
#pragma once

#include "app/games/phoneme_isolation/PhonemePosition.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

class Envelope : public Script {
public:
    using Script::Initialize;
    void Initialize(PhonemePosition position, const std::string& character); // character: the host's look
    void ForceClose() { GetObject()->SetActive(false); }

    void Fields(Archive& archive) override;

private:
    std::map<PhonemePosition, Ref<Object>> cards;
    Ref<Figure> host;
};
