// SplashVideo: plays the opening film and then opens the start scene, even if the film fails.
#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"
#include "engine/video/VideoPlayer.h"

class SplashVideo : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr float VideoTimeoutTime = 6;

    void Created() override;
    void Frame() override;
    void ShowFilm(const Ref<VideoPlayer>& player);
    void LoadStartScene();

    Ref<SpriteRenderer> screen; // shows the film
    Ref<SpriteRenderer> splashCover;
    float splashCoverDelayTime = 0.2f, splashCoverFadeTime = 0.3f;
    float videoTimeoutTimer = 0;
    bool isLeaving = false;
};
