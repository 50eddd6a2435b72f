#include "app/games/word_building/VectorArtPixelPerfectCalculator.h"

#include "engine/draw/Camera.h"

COMPONENT(VectorArtPixelPerfectCalculator)

void VectorArtPixelPerfectCalculator::LateFrame() {
    const float pixel = Camera::Main()->UnitsPerPixel();
    // The middle of an odd number of pixels is on a pixel; the middle of an even number is between two.
    auto snap = [pixel](float place, float size) {
        const bool isOdd = int(size / pixel) % 2 != 0;
        return pixel * (std::floor(place / pixel) + (isOdd ? 0.5f : 0));
    };
    auto object = figure->GetObject();
    unsnapped = object->localPosition;
    const Vector3 place = object->Position();
    const Rect bounds = figure->Bounds();
    object->SetPosition({snap(place.x, bounds.width), snap(place.y, bounds.height), place.z});
}

Routine VectorArtPixelPerfectCalculator::PutBackAfterDrawing() {
    for (;;) {
        co_await EndOfFrame();
        figure->GetObject()->localPosition = unsnapped;
    }
}
