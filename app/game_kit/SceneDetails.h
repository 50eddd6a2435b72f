// Small things that make the scene of a game alive.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

// Gives its object's BoxCollider the size of its rectangle, once that is laid out.
class ColliderFitRectangle : public Script {
    void Started() override { Start(Fit()); }
    Routine Fit();
};

// Plays eight notes up the scale when the scene begins, the last one after a little pause.
class PlaygroundAudioPath : public Script {
public:
    void Fields(Archive& archive) override { archive("notes", notes); }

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
    void Fields(Archive& archive) override { archive("maxForce", maxForce); }

private:
    float maxForce = 25;
};

// Hands points of an animation on to another object, as messages.
class AnimationEventHandler : public Script {
public:
    void SendAnimationEvent(const std::string& eventMessage);
    const Messages& Handlers() const override;
    void Fields(Archive& archive) override { archive("animEventReceiver", animEventReceiver); }

private:
    Ref<Object> animEventReceiver;
};
