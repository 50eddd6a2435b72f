#include "app/game_kit/ParallaxLayer.h"

COMPONENT(ParallaxLayer)

void ParallaxLayer::Fields(Archive& archive) { EACH_FIELD(archive, cameraParallaxZ, objsToParallax); }

void ParallaxLayer::LateFrame() {
    const Vector2 movement = GetObject()->Position().Flat() - previousPosition;
    for (const FarObject& far : objsToParallax) {
        const bool isLayerItself = !far.objToParallax && objsToParallax.size() == 1;
        const Ref<Object> object = isLayerItself ? GetObject() : far.objToParallax;
        const bool isFar = far.parallaxZ > cameraParallaxZ;
        const float share = isFar ? 1 - cameraParallaxZ / far.parallaxZ : 0; // of the movement
        object->SetPosition(object->Position() + Vector3(movement * share));
    }
    previousPosition = GetObject()->Position().Flat(); // read again, since the layer may have moved itself
}
