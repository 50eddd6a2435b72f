#include "app/spare/CharacterCreation.h"

COMPONENT(CharacterCreation)
DATA_ASSET(CharacterCreationSO)

void CharacterCreation::Fields(Archive& archive) {
    EACH_FIELD(archive, parts, places, animalEyes, humanEyes);
}

Ref<Object> CharacterCreation::Place(RigPlace place) const {
    auto found = places.find(place);
    return found == places.end() ? Ref<Object>() : found->second;
}

void CharacterCreation::Eyes::Show(bool on, bool withLashes) const {
    for (auto& eye : {left, right})
        if (eye) eye->SetActive(on);
    for (auto& lashes : {leftLashes, rightLashes})
        if (lashes) lashes->SetActive(on && withLashes);
}

void CharacterCreation::Initialize(const Asset<CharacterCreationSO>& data) {
    characterData = data;
    for (auto& [part, renderer] : parts) {
        auto sprite = data->sprites.find(part);
        renderer->sprite = sprite == data->sprites.end() ? Sprite() : sprite->second;
        const bool mayBeMissing =
            part == RigPart::Hat || part == RigPart::HairBehind || part == RigPart::Facial;
        if (mayBeMissing) renderer->GetObject()->SetActive(bool(renderer->sprite));
    }
    animalEyes.Show(data->isAnimal, data->hasLashes);
    humanEyes.Show(!data->isAnimal, data->hasLashes);

    const bool hasPositions = data->positions.contains(RigPlace::Head);
    const bool hasScales = data->scales.contains(RigPlace::Head);
    for (auto& [place, object] : places) {
        const auto position = data->positions.find(place);
        const auto scale = data->scales.find(place);
        if (hasPositions)
            object->localPosition = position == data->positions.end() ? Vector3() : position->second;
        if (hasScales && scale != data->scales.end()) object->localScale = scale->second;
    }
}
