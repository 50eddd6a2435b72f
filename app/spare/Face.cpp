#include "app/spare/Face.h"

#include "app/base/HelpersAndExtensions.h"

COMPONENT(EyesController)
COMPONENT(MouthController)
COMPONENT(BrowsController)

template <class Look>
static void Show(const FaceSprites<Look>& sprites, const std::string& look, const Ref<SpriteRenderer>& on) {
    const auto found = FindEnum<Look>(look);
    if (found && sprites.contains(*found))
        on->sprite = CollectionExtensions::GetRandomEntry(sprites.at(*found));
}

const Messages& EyesController::Handlers() const {
    static const Messages all{{"AnimEvent_Eyes", &EyesController::AnimEvent_Eyes}};
    return all;
}

void EyesController::Fields(Archive& archive) { EACH_FIELD(archive, eyeSets, eyes); }

void EyesController::Created() { eyeSet = size_t(Random::Range(0, int(eyeSets.size()))); }

void EyesController::AnimEvent_Eyes(const std::string& look) { Show(eyeSets.at(eyeSet), look, eyes); }

const Messages& MouthController::Handlers() const {
    static const Messages all{{"AnimEvent_Mouth", &MouthController::AnimEvent_Mouth}};
    return all;
}

void MouthController::Fields(Archive& archive) { EACH_FIELD(archive, mouthAnimations, mouth); }

void MouthController::AnimEvent_Mouth(const std::string& look) { Show(mouthAnimations, look, mouth); }

const Messages& BrowsController::Handlers() const {
    static const Messages all{{"AnimEvent_Brows", &BrowsController::AnimEvent_Brows}};
    return all;
}

void BrowsController::Fields(Archive& archive) { EACH_FIELD(archive, browAnimations, brows); }

void BrowsController::AnimEvent_Brows(const std::string& look) { Show(browAnimations, look, brows); }
