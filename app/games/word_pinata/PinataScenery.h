// The piñata's yard, where the sun and the guests join in.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

class SunAnimations : public Script {
public:
    // Both play only some of the time.
    void PlayCorrectAnimation() { SometimesPlayOneOf(correctAnimationTriggers); }
    void PlayIncorrectAnimation() { SometimesPlayOneOf(incorrectAnimationTriggers); }

    void Fields(Archive& archive) override;

private:
    void SometimesPlayOneOf(const std::vector<std::string>& triggers);

    Ref<Figure> sunAnimator;
    std::vector<std::string> correctAnimationTriggers, incorrectAnimationTriggers;
};

// A guest in the yard, waiting for candy.
class PinataGuest : public Script {
public:
    void Cheer() { GetObject()->Get<Figure>()->Fire("Cheer"); }
    void Dance(bool on) { GetObject()->Get<Figure>()->SetSwitch("isDancing", on); }
};

// Makes the view as wide as the yard on every screen.
class CameraBoundsAdjuster : public Script {
public:
    void AdjustCameraSize(); // call this at the start, and whenever the screen has changed
    void Fields(Archive& archive) override;

private:
    Ref<Camera> mainCamera;
    Ref<Object> leftBoundTransform;
};
