#include "app/games/word_building/LavaRipple.h"

COMPONENT(LavaRipple)

void LavaRipple::Fields(Archive& archive) {
    EACH_FIELD(archive, figure, isLava, playOneShot, oneShotLifetime);
}

void LavaRipple::Started() {
    if (playOneShot) Start(PlayOnce());
}

Routine LavaRipple::ShowAt(Vector3 worldPosition, float lifetime) {
    GetObject()->SetPosition(worldPosition);
    figure->Fire("triggerRipple");
    co_await Seconds(lifetime);
}

Routine LavaRipple::PlayOnce() {
    co_await ShowAt(GetObject()->Position(), oneShotLifetime);
    if (auto parent = GetObject()->Parent())
        parent->Destroy();
    else
        GetObject()->Destroy();
}
