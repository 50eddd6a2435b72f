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
    const Ref<VideoPlayer> player = GetObject()->Get<VideoPlayer>();
    player->Finished.Add(*this, [this] { LoadStartScene(); });
    player->Failed.Add(*this, [this](int, const std::string&) { LoadStartScene(); });
    player->Opened.Add(*this, [this, player] { ShowFilm(player); });
    player->Prepare();
}

void SplashVideo::ShowFilm(const Ref<VideoPlayer>& player) {
    const Vector2 size = player->Size();
    player->texture = std::make_shared<RenderTexture>(int(size.x), int(size.y));
    screen->sprite = Sprite(player->texture);
    // Shrinks a film that's wider than the view to fit.
    const float viewWidth = Camera::Main()->halfHeight * 2 * Camera::Main()->Aspect();
    const float scale = std::min(1.f, viewWidth / screen->Bounds().width);
    screen->GetObject()->localScale = {scale, scale, 1};
    player->Play();
}

void SplashVideo::Frame() {
    videoTimeoutTimer += float(Clock::FrameLength());
    if (splashCover->color.a <= 0) splashCover->GetObject()->SetActive(false);
    splashCover->color.a = 1 - (videoTimeoutTimer - splashCoverDelayTime) / splashCoverFadeTime;
    if (videoTimeoutTimer >= VideoTimeoutTime) LoadStartScene();
}

void SplashVideo::LoadStartScene() {
    if (isLeaving) return;
    isLeaving = true;
    Scenes::Load(int(SceneIndex::AppStart));
}
