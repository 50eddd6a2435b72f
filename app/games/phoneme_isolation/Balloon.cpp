#include "app/games/phoneme_isolation/Balloon.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/shell/HapticService.h"
#include "engine/sound/SoundSource.h"

COMPONENT(Balloon)

const Messages& Balloon::Handlers() const {
    static const Messages all{{"OnTap", &Balloon::OnTap}};
    return all;
}

void Balloon::Fields(Archive& archive) { EACH_FIELD(archive, balloon, pop, looks); }

void Balloon::Reset() {
    isTapped = false;
    balloon->GetObject()->SetActive(true);
    balloon->sprite = CollectionExtensions::GetRandomEntry(looks);
}

void Balloon::OnTap() {
    if (isTapped) return;
    isTapped = true;
    balloon->GetObject()->SetActive(false);
    pop->Play();
    GetObject()->Get<SoundSource>()->Play();
    HapticService::LightTap();
}
