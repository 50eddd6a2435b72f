#include "app/shell/SplashVideo.h"

#include "app/base/SceneIndex.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"

COMPONENT(SplashVideo)

void SplashVideo::Fields(Archive& archive) {
    EACH_FIELD(archive, screen, splashCover, splashCoverDelayTime, splashCoverFadeTime);
}

void SplashVideo::Created() {
    Ref<VideoPlayer> player = GetObject()->Get<VideoPlayer>();
    player->Finished.Add(*this, [this] { LoadStartScene(); });
    player->Failed.Add(*this, [this](int, const std::string&) { LoadStartScene(); });
    player->Opened.Add(*this, [this, player] {
        Vector2 size = player->Size();
        player->texture = std::make_shared<RenderTexture>(int(size.x), int(size.y));
        screen->sprite = Sprite(player->texture);
        // Shrinks a film that's wider than the view to fit.
        float width = Camera::Main()->halfHeight * 2 * Camera::Main()->Aspect();
        float fit = std::min(1.f, width / screen->Bounds().width);
        screen->GetObject()->localScale = {fit, fit, 1};
        player->Play();
    });
    player->Prepare();
}

void SplashVideo::Frame() {
    videoTimeoutTimer += float(Clock::FrameLength());
    if (splashCover->color.a <= 0) splashCover->GetObject()->SetActive(false);
    splashCover->color.a = 1 - (videoTimeoutTimer - splashCoverDelayTime) / splashCoverFadeTime;
    if (videoTimeoutTimer >= VideoTimeoutTime) LoadStartScene();
}

void SplashVideo::LoadStartScene() {
    if (!std::exchange(loading, true)) Scenes::Load(int(SceneIndex::AppStart));
}
