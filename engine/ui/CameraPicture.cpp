#include "engine/ui/CameraPicture.h"

COMPONENT(CameraPicture)

void CameraPicture::Enabled() {
    element = document->Root()->Q(elementName);
    fitting = element->On<GeometryChanged>(*this, [this](GeometryChanged& event) { Fit(event.box); });
    Fit(element->Box());
}

void CameraPicture::Disabled() {
    if (element) element->Off(fitting);
    GetObject()->Get<Camera>()->target = nullptr;
}

void CameraPicture::Fit(const Rect& box) {
    Vector2 pixels = box.Size() * (element->GetPanel() ? element->GetPanel()->PixelsPerPoint() : 1);
    auto target = std::make_shared<RenderTexture>(int(pixels.x + 0.5f), int(pixels.y + 0.5f));
    GetObject()->Get<Camera>()->target = target;
    element->Style().backgroundImage = Sprite(target);
}
