#include "app/game_kit/ParallaxLayer.h"

COMPONENT(ParallaxLayer)

void ParallaxLayer::Fields(Archive& archive) { EACH_FIELD(archive, cameraParallaxZ, objsToParallax); }

// The layer's object is usually the camera. The larger a far object's share of the camera's movement, the
// more slowly it moves on the screen.
void ParallaxLayer::LateFrame() {
    const Vector2 movement = GetObject()->Position().Flat() - previousPosition;
    for (const FarObject& far : objsToParallax) {
        // If the only entry names no object, the layer's own object is the one that's far away.
        const bool isLayerItself = !far.objToParallax && objsToParallax.size() == 1;
        const Ref<Object> object = isLayerItself ? GetObject() : far.objToParallax;
        const bool isFar = far.parallaxZ > cameraParallaxZ;
        const float shareOfMovement = isFar ? 1 - cameraParallaxZ / far.parallaxZ : 0;
        object->SetPosition(object->Position() + Vector3(movement * shareOfMovement));
    }
    // The position is read again, because the loop may have moved the layer's own object.
    previousPosition = GetObject()->Position().Flat();
}
