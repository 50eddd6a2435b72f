#include "app/game_kit/ParallaxLayer.h"

COMPONENT(ParallaxLayer)

void ParallaxLayer::Fields(Archive& archive) { EACH_FIELD(archive, cameraParallaxZ, objsToParallax); }

void ParallaxLayer::LateFrame() {
    const Vector2 way = GetObject()->Position().Flat() - lastPlace;
    for (const FarThing& far : objsToParallax) {
        const Ref<Object> moved =
            !far.objToParallax && objsToParallax.size() == 1 ? GetObject() : far.objToParallax;
        const float stays = far.parallaxZ > 0 ? std::min(cameraParallaxZ / far.parallaxZ, 1.f) : 1;
        moved->SetPosition(moved->Position() + Vector3(way * (1 - stays)));
    }
    lastPlace = GetObject()->Position().Flat();
}
