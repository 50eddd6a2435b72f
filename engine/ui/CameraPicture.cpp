#include "engine/ui/CameraPicture.h"

COMPONENT(CameraPicture)

void CameraPicture::Fields(Archive& archive) {
    archive("document", document);
    archive("element", elementName);
    archive("figure", figure);
    isOfFigure = bool(figure);
}

void CameraPicture::Enabled() {
    camera = GetObject()->Get<Camera>();
    element = document->Root()->Q(elementName);
    fitting = element->On<GeometryChanged>(*this, [this](GeometryChanged& event) { Fit(event.box); });
    Fit(element->Box());
}

void CameraPicture::Disabled() {
    if (element) element->Off(fitting);
    camera->target = nullptr;
}

void CameraPicture::LateFrame() {
    const bool isFigureGone = isOfFigure && !figure;
    camera->SetEnabled(element && element->IsDisplayed() && !isFigureGone);
    if (!figure) return;
    const Rect bounds = figure->Bounds();
    camera->only = figure->GetObject();
    camera->GetObject()->SetPosition(bounds.Center());
    camera->halfHeight = std::max(bounds.height, bounds.width / camera->Aspect()) / 2;
}

void CameraPicture::Fit(const Rect& box) {
    Vector2 pixels = box.Size() * (element->GetPanel() ? element->GetPanel()->PixelsPerPoint() : 1);
    auto target = std::make_shared<RenderTexture>(int(pixels.x + 0.5f), int(pixels.y + 0.5f));
    camera->target = target;
    element->Style().backgroundImage = Sprite(target);
}
