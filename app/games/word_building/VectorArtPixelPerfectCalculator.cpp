#include "app/games/word_building/VectorArtPixelPerfectCalculator.h"

#include "engine/draw/Camera.h"

COMPONENT(VectorArtPixelPerfectCalculator)

void VectorArtPixelPerfectCalculator::LateFrame() {
    const float pixel = Camera::Main()->UnitsPerPixel();
    // If the figure's size is an odd number of pixels, its middle belongs in the middle of a pixel.
    // Otherwise, it belongs on the border between two pixels.
    const auto snap = [pixel](float middle, float size) {
        const bool isOdd = int(size / pixel) % 2 != 0;
        const float wholePixels = std::floor(middle / pixel);
        return pixel * (isOdd ? wholePixels + 0.5f : wholePixels);
    };
    auto object = figure->GetObject();
    unsnapped = object->localPosition; // RestorePositionAfterDrawing puts the figure back there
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
