#include "engine/ui/CameraPicture.h"

#include "engine/ui/InlineStyle.h"

COMPONENT(CameraPicture)

void CameraPicture::Fields(Archive& archive) {
    EACH_FIELD(archive, document);
    archive("element", elementName);
    archive("figure", figure);
    isOfFigure = bool(figure);
}

void CameraPicture::Enabled() {
    camera = GetObject()->Get<Camera>();
    element = document->Root()->Q(elementName);
    fitting = element->On<GeometryChanged>(*this, [this](GeometryChanged&) { Fit(); });
    Fit();
}

void CameraPicture::Disabled() {
    if (element) element->Off(fitting);
    camera->target = nullptr;
}

void CameraPicture::LateFrame() {
    if (element) Fit(); // the screen's resolution may change while the element's size in points doesn't
    const bool isFigureGone = isOfFigure && !figure;
    camera->SetEnabled(element && element->IsDisplayed() && !isFigureGone);
    if (!figure) return;
    const Rect bounds = figure->Bounds();
    camera->only = figure->GetObject();
    camera->GetObject()->SetPosition(bounds.Center());
    camera->halfHeight = std::max(bounds.height, bounds.width / camera->Aspect()) / 2;
}

void CameraPicture::Fit() {
    const auto panel = element->GetPanel();
    const Vector2 size = element->Box().Size() * (panel ? panel->PixelsPerPoint() : 1);
    const Vector2 pixels{std::max(std::round(size.x), 1.f), std::max(std::round(size.y), 1.f)};
    if (camera->target && camera->target->Size() == pixels) return;
    auto target = std::make_shared<RenderTexture>(int(pixels.x), int(pixels.y));
    camera->target = target;
    element->Style().backgroundImage = Sprite(target);
}
