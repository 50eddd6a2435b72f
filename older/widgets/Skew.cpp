#include "older/widgets/Skew.h"

#include "engine/draw/Painter.h"

COMPONENT(Skew)

void Skew::Fields(Archive& archive) {
    CanvasImage::Fields(archive);
    EACH_FIELD(archive, skewX, skewY);
}

// The picture's lower left corner doesn't move. Painters' y axis points down.
void Skew::Draw(Painter& painter) {
    const Rect box = OwnBounds();
    const Vector2 corner{box.x, box.Bottom()};
    const auto slope = [](float degrees) { return std::tan(degrees * std::numbers::pi_v<float> / 180); };
    const Affine lean{{1, -slope(skewY)}, {-slope(skewX), 1}, {}};
    painter.PushTransform(Affine::Move(corner) * lean * Affine::Move(-corner));
    CanvasImage::Draw(painter);
    painter.PopTransform();
}
