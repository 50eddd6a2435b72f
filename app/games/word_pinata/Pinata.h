// Pinata: swings on its rope, laughs when hit, and finally breaks.
#pragma once

#include "app/games/word_pinata/PinataSplitter.h"
#include "app/games/word_pinata/ShakeEffect.h"
#include "engine/input/PointerHandler.h"
#include "engine/motion/Figure.h"
#include "engine/physics/Body.h"

// The looks its figure can have.
ENUM(PinataColor, Black, Blue, Green, Indigo, Orange, Pink, Red, White, Yellow)

class Pinata : public Script, public PointerHandler {
public:
    void ResetPinata(PinataColor color); // makes it whole; it can't be hit yet
    void AnimatePinataIntoView();        // once the piñata is there, it can be hit
    void AnimatePinataOutOfView();
    void FitScreen();                        // call this when the camera shows more or less of the sky
    void EnablePinata() { canBeHit = true; } // AnimatePinataIntoView does this itself
    bool CanBeHit() const { return canBeHit; }
    // The callback can't be left out. The piñata calls it shortly after bursting.
    void SetPinataDestroyedCallback(std::function<void()> callback) { destroyed = std::move(callback); }

    void Fields(Archive& archive) override;

private:
    static constexpr int HitsToBreak = 15;

    void Started() override { restPosition = GetObject()->localPosition; }
    void PointerDown(const WorldPointer& pointer) override;
    void Hit(Vector2 point);
    void DropFlag(); // one of its paper flags falls off
    Routine DestroyPinata();
    void HangStill();
    float HeightOutOfView() const;

    Ref<Body> body;
    Ref<Figure> figure;
    Ref<PinataSplitter> pinataSplitter;
    Ref<ShakeEffect> spriteShaker;
    Asset<ObjectTemplate> hitEffect, destroyEffect;

    std::function<void()> destroyed;
    Vector3 restPosition; // where it hangs
    bool isOutOfView = false;
    bool canBeHit = false;
    int timesHit = 0;
    double lastHitTime = 0;
};
