#include "app/games/word_building/VectorArtPixelPerfectCalculator.h"

#include "engine/draw/Camera.h"

COMPONENT(VectorArtPixelPerfectCalculator)

void VectorArtPixelPerfectCalculator::LateFrame() {
    const float pixel = Camera::Main()->UnitsPerPixel();
    // The middle of an odd number of pixels is on a pixel; the middle of an even number is between two.
    const auto snap = [pixel](float middle, float size) {
        const bool isOdd = int(size / pixel) % 2 != 0;
        const float wholePixels = std::floor(middle / pixel);
        return pixel * (isOdd ? wholePixels + 0.5f : wholePixels);
    };
    auto object = figure->GetObject();
    unsnapped = object->localPosition;
    const Vector3 position = object->Position();
    const Rect bounds = figure->Bounds();
    object->SetPosition({snap(position.x, bounds.width), snap(position.y, bounds.height), position.z});
}

Routine VectorArtPixelPerfectCalculator::RestorePositionAfterDrawing() {
    for (;;) {
        co_await EndOfFrame();
        figure->GetObject()->localPosition = unsnapped;
    }
}
