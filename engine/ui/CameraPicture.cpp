#include "engine/ui/CameraPicture.h"

COMPONENT(CameraPicture)

void CameraPicture::Enabled() {
    element = document->Root()->Q(elementName);
    element->On<GeometryChanged>(*this, [this](GeometryChanged& event) { Fit(event.box); });
    Fit(element->Box());
}

void CameraPicture::Disabled() { GetObject()->Get<Camera>()->target = nullptr; }

void CameraPicture::Fit(const Rect& box) {
    Vector2 pixels = box.Size() * (element->GetPanel() ? element->GetPanel()->PixelsPerPoint() : 1);
    auto target = std::make_shared<RenderTexture>(std::max(1, int(pixels.x + 0.5f)), std::max(1, int(pixels.y + 0.5f)));
    GetObject()->Get<Camera>()->target = target;
    element->Style().backgroundImage = Sprite(target);
}
