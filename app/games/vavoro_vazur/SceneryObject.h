// SceneryObject: a thing in the landscape that answers when it is tapped, or when somebody throws a letter at
// it. It changes its colour with the time of day.
#pragma once

#include "app/game_kit/Colors.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/input/PointerHandler.h"
#include "engine/physics/ContactHandler.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

class Animator;
class Body;

class SceneryObject : public Script, public PointerHandler, public ContactHandler {
public:
    void SetColor(int paletteNumber);
    void AnimateToColor(int paletteNumber, float colorAnimateTime);
    void OnSceneryObjectTapped();
    void OverrideSortingLayer(int order); // of its SortingGroup

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void Frame() override;
    void PointerDown(const WorldPointer&) override;
    void PointerClicked(const WorldPointer&) override;
    void TriggerEntered(const Contact& with) override { FeelLetter(with); }
    void TriggerStayed(const Contact& with) override { FeelLetter(with); }
    void TriggerLeft(const Contact& with) override;
    void FeelLetter(const Contact& with);
    void AnswerFinger();
    void IngoreUserInputMsg(bool on) { ignoreInput = on; }
    Ref<Object> Colored() const { return objToColor ? objToColor : GetObject(); }
    void Paint(Color newColor);

    std::string tapAnimationName = "tap";
    Asset<SoundClip> tappedClip;     // without one it leaves fingers alone
    bool triggerOnTouchDown = false; // it answers at once, even if the finger then moves the view
    Ref<ParticleSystem> tapEffect;
    Ref<Object> objToColor; // is coloured in place of this object
    Ref<Object> parentObj;  // hears of each tap by a message, with the time until the next one
    std::string parentMsg;
    Ref<Body> forceReceiverObj; // leans as the view moves
    float ignoreTapTime = 0;    // seconds between taps; as long as its animation if that has a length

    Ref<Animator> animator;
    Ref<Object> thrown; // the letter that is passing
    bool ignoreInput = false;
    double tappableFrom = 0;
    float lastViewX = 0;
};

// A thing that hangs or rolls: it is pushed when it is tapped, and lags behind as the view moves.
class InteractableObject : public Script, public PointerHandler {
public:
    void OnObjectTapped();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void PointerClicked(const WorldPointer&) override;
    void IngoreUserInputMsg(bool on) { ignoreInput = on; }

    std::string tapAnimationName;
    Asset<SoundClip> tappedClip;
    Ref<Body> objToAffect;
    float force = 0; // of a tap, to the right

    bool ignoreInput = false;
    float lastViewX = 0;
};
