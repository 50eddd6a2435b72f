// SceneryObject: something in the landscape that reacts to taps and to letters thrown at it. Its color
// changes with the time of day.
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
    // Palette 0 is for the day, and 1 for the night.
    void SetColor(int paletteNumber);
    void AnimateToColor(int paletteNumber, float colorAnimateTime);
    void OnSceneryObjectTapped();         // does nothing while busy with the last tap
    void OverrideSortingLayer(int order); // sets its SortingGroup's order

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Started() override;
    void Frame() override;
    void PointerDown(const WorldPointer&) override;
    void PointerClicked(const WorldPointer&) override;
    void TriggerEntered(const Contact& with) override { ReactToLetter(with); }
    void TriggerStayed(const Contact& with) override { ReactToLetter(with); }
    void TriggerLeft(const Contact& with) override;
    void ReactToLetter(const Contact& with);
    void ReactToFinger();
    void IngoreUserInputMsg(bool on) { ignoreInput = on; } // misspelled like the message itself
    Ref<Object> Colored() const { return objToColor ? objToColor : GetObject(); }
    void Paint(Color newColor);

    std::string tapAnimationName = "tap";
    Asset<SoundClip> tappedClip;     // if there's none, taps are ignored
    bool triggerOnTouchDown = false; // reacts at once, even if the finger goes on to move the view
    Ref<ParticleSystem> tapEffect;
    Ref<Object> objToColor; // colored instead of this object
    Ref<Object> parentObj;  // is sent parentMsg on each tap, with ignoreTapTime as the time for its reaction
    std::string parentMsg;
    Ref<Body> forceReceiverObj; // leans as the view moves
    float ignoreTapTime = 0;    // seconds between taps, unless the object's animation takes longer

    Ref<Animator> animator;
    Ref<Object> letterReactedTo; // null again once that letter has flown past
    bool ignoreInput = false;
    double tappableFrom = 0;
    float lastViewX = 0;
};

// Something that hangs or rolls: a tap pushes it, and it lags behind when the view moves.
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
    float force = 0; // how hard a tap pushes it to the right

    bool ignoreInput = false;
    float lastViewX = 0;
};
