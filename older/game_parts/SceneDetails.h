// Small things that made the scenes of older games alive.
#pragma once

#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

// Plays eight notes up the scale when the scene begins, the last one after a little pause.
class PlaygroundAudioPath : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, notes); }

private:
    void Started() override { Start(PlayNotes()); }
    Routine PlayNotes();

    std::vector<Asset<SoundClip>> notes;
};

// Puts the letters of a title out of step: each is held once for a moment.
class TextDynamicCharacter : public Script {
public:
    void Fields(Archive& archive) override { archive("characters", Characters); }

private:
    void Started() override { Start(HoldEach()); }
    Routine HoldEach();

    std::vector<Ref<Object>> Characters;
};

// The message "PrallaxForceMsg" changes the force to a side with which a ConstantForce pushes the object.
class ParallaxForceAffectee : public Script {
public:
    void PrallaxForceMsg(float forceToApply);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { EACH_FIELD(archive, maxForce); }

private:
    float maxForce = 25;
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
