// Faces that change by exchanged pictures. The clips of a character's animator call AnimEvent_Eyes,
// AnimEvent_Mouth and AnimEvent_Brows with the name of a look; of several pictures for it, one is drawn by
// chance.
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

    std::vector<FaceSprites<EyeLook>> eyeSets; // one of these styles is drawn by chance, and kept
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

// Eyes that follow something. While there is nothing to see they look at their own object, which may lie
// aside.
class ProceduralEyes : public Script {
public:
    struct Eye {
        Ref<Object> eye;  // what moves in it
        float radius = 0; // how far
        FIELDS(eye, radius)
    };
    std::vector<Eye> Eyes;

    void SetLookatTarget(Ref<Object> lookAtObj) { lookAt = lookAtObj; }
    void Fields(Archive& archive) override { archive("eyes", Eyes); }

private:
    static constexpr float Speed = 14; // the share of its way that an eye moves in a second

    void Frame() override;

    Ref<Object> lookAt;
};

// Is calm for a few seconds, pulls a face, and begins again.
class FaceProcedural : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override { Start(PullFaces()); }
    Routine PullFaces();

    std::vector<std::string> idleAnimations, pullFaceAnimations; // states of its object's animator
};
