// Faces that change by swapping pictures. The clips of a character's animator call AnimEvent_Eyes,
// AnimEvent_Mouth and AnimEvent_Brows with the name of a look; if that has several pictures, one is picked at
// random.
#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

ENUM(EyeLook, Open, Close, Wince, Cry, Happy, LookLeft, LookRight, LookUp, LookDown)
ENUM(MouthLook, Crummy, Sad, Open, Happy, Meh, Eat)
ENUM(BrowLook, Up, Down, Normal)

template <class Look> using FaceSprites = std::map<Look, std::vector<Sprite>>;

class EyesController : public Script {
public:
    void AnimEvent_Eyes(const std::string& look);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;

    std::vector<FaceSprites<EyeLook>> eyeSets; // one of these styles is picked at random, and kept
    Ref<SpriteRenderer> eyes;
    size_t eyeSet = 0;
};

class MouthController : public Script {
public:
    void AnimEvent_Mouth(const std::string& look);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    FaceSprites<MouthLook> mouthAnimations;
    Ref<SpriteRenderer> mouth;
};

class BrowsController : public Script {
public:
    void AnimEvent_Brows(const std::string& look);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    FaceSprites<BrowLook> browAnimations;
    Ref<SpriteRenderer> brows;
};
