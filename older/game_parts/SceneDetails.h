// Small effects that bring the scenes of older games to life.
#pragma once

#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

// Plays a scale of eight notes when the scene starts, with a short pause before the last one.
class PlaygroundAudioPath : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, notes); }

private:
    void Started() override { Start(PlayNotes()); }
    Routine PlayNotes();

    std::vector<Asset<SoundClip>> notes;
};

// Puts the letters of a title out of sync by pausing each of them once.
class TextDynamicCharacter : public Script {
public:
    void Fields(Archive& archive) override { archive("characters", Characters); }

private:
    void Started() override { Start(PutOutOfSync()); }
    Routine PutOutOfSync();

    std::vector<Ref<Object>> Characters;
};

// Responds to the message "PrallaxForceMsg" by changing the sideways force of the object's ConstantForce.
class ParallaxForceAffectee : public Script {
public:
    void PrallaxForceMsg(float forceToApply);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, maxForce); }

private:
    float maxForce = 25;
};

// Stays calm for a few seconds, makes a face, and starts over.
class FaceProcedural : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override { Start(PullFaces()); }
    Routine PullFaces();

    std::vector<std::string> idleAnimations, pullFaceAnimations; // states of the object's animator
};
