#include "app/games/word_building/WordBuildBackgroundParallax.h"

COMPONENT(WordBuildBackgroundParallax)

void WordBuildBackgroundParallax::Fields(Archive& archive) { archive("parallaxFactor", parallaxFactor); }

void WordBuildBackgroundParallax::Created() {
    targetOrigin = GetObject()->Position();
    cameraOrigin = Camera::Main()->GetObject()->localPosition;
}

void WordBuildBackgroundParallax::LateFrame() {
    const Vector2 way = (Camera::Main()->GetObject()->localPosition - cameraOrigin).Flat();
    GetObject()->SetPosition(targetOrigin + Vector3(way * parallaxFactor));
}
