// UIButtonHold: a button that must be held until the ring around it is full.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/sound/SoundSource.h"

class UIButtonHold : public Script, public PointerHandler {
public:
    void Fields(Archive& archive) override;

private:
    void Enabled() override { SetHolding(false); }
    void Frame() override;
    void PointerDown(const WorldPointer&) override;
    void PointerUp(const WorldPointer&) override { SetHolding(false); }

    void SetHolding(bool on);
    void Complete(); // sends "CompleteButtonHeldMsg" to the receiver

    Ref<Object> msgReceiverObj, holdIndicatorObj;
    Ref<CanvasImage> holdIndicatorImg;
    Asset<SoundClip> buttonHeldClip;
    Ref<ParticleSystem> buttonHeldEffect;
    float holdTime = 1.3f;
    bool isHolding = false;
};
