// CharacterCreation: dresses a rig of parts as a character: its head, hat, hair, arms and legs, and where
// they sit.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

// A part whose position and size vary from character to character.
ENUM(RigPlace, Head, LeftEyeParent, LeftEyeAnimal, LeftEyeHuman, RightEyeParent, RightEyeAnimal,
     RightEyeHuman, Mouth, Body, Hat, Facial, HairBehind)
// A part with its own picture.
ENUM(RigPart, Head, Hat, HairBehind, Facial, Torso, LeftArmUpper, LeftArmForearm, RightArmUpper,
     RightArmForearm, LeftLegUpper, LeftLegLower, RightLegUpper, RightLegLower)

class CharacterCreationSO : public DataAsset {
public:
    std::map<RigPart, Sprite> sprites;             // hat, facial and back hair may be missing
    std::map<RigPlace, Vector3> positions, scales; // if the head has none, all stay as they are in the rig
    bool isAnimal = false;                         // has an animal's eyes
    bool hasLashes = false;

    FIELDS(sprites, positions, scales, isAnimal, hasLashes)
};

class CharacterCreation : public Script {
public:
    Asset<CharacterCreationSO> CharacterParts() const { return characterData; }
    Ref<Object> Place(RigPlace place) const;

    void Initialize(const Asset<CharacterCreationSO>& data);
    using Script::Initialize;

    void Fields(Archive& archive) override;

private:
    struct Eyes {
        Ref<Object> left, right, leftLashes, rightLashes; // any may be missing
        FIELDS(left, right, leftLashes, rightLashes)
        void Show(bool on, bool withLashes) const;
    };
    void PlaceParts(const std::map<RigPlace, Vector3>& positions) const;
    void ScaleParts(const std::map<RigPlace, Vector3>& scales) const;

    Asset<CharacterCreationSO> characterData;
    std::map<RigPart, Ref<SpriteRenderer>> parts;
    std::map<RigPlace, Ref<Object>> places;
    Eyes animalEyes, humanEyes;
};
