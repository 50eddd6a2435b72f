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

    PlaceParts(data->positions);
    ScaleParts(data->scales);
}

// A character with its own positions always has one for the head. Parts without a position go to 0.
void CharacterCreation::PlaceParts(const std::map<RigPlace, Vector3>& positions) const {
    if (!positions.contains(RigPlace::Head)) return;
    for (auto& [place, object] : places) {
        const auto position = positions.find(place);
        object->localPosition = position == positions.end() ? Vector3() : position->second;
    }
}

// A character with its own scales always has one for the head. Parts without a scale keep the rig's, because
// 0 would hide them.
void CharacterCreation::ScaleParts(const std::map<RigPlace, Vector3>& scales) const {
    if (!scales.contains(RigPlace::Head)) return;
    for (auto& [place, object] : places) {
        const auto scale = scales.find(place);
        if (scale != scales.end()) object->localScale = scale->second;
    }
}
