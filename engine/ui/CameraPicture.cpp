#include "engine/ui/CameraPicture.h"

#include "engine/ui/InlineStyle.h"

COMPONENT(CameraPicture)

void CameraPicture::Fields(Archive& archive) {
    EACH_FIELD(archive, document);
    archive("element", elementName);
    archive("figure", figure);
    showsFigure = bool(figure);
}

void CameraPicture::Enabled() {
    camera = GetObject()->Get<Camera>();
    element = document->Root()->Q(elementName);
    sizeHandler = element->On<GeometryChanged>(*this, [this](GeometryChanged&) { UpdateTexture(); });
    UpdateTexture();
}

void CameraPicture::Disabled() {
    if (element) element->Off(sizeHandler);
    camera->target = nullptr;
}

void CameraPicture::LateFrame() {
    if (element) UpdateTexture(); // a new screen resolution doesn't always raise GeometryChanged
    const bool isDisplayed = element && element->IsDisplayed();
    const bool isFigureGone = showsFigure && !figure;
    camera->SetEnabled(isDisplayed && !isFigureGone);
    if (figure) ShowFigure();
}

void CameraPicture::ShowFigure() {
    const Rect bounds = figure->Bounds();
    const float heightForWidth = bounds.width / camera->Aspect();
    camera->onlyObject = figure->GetObject();
    camera->GetObject()->SetPosition(bounds.Center());
    camera->halfHeight = std::max(bounds.height, heightForWidth) / 2;
}

void CameraPicture::UpdateTexture() {
    const auto panel = element->GetPanel();
    const Vector2 size = element->Box().Size() * (panel ? panel->PixelsPerPoint() : 1);
    const Vector2 pixels{std::max(std::round(size.x), 1.f), std::max(std::round(size.y), 1.f)};
    if (camera->target && camera->target->Size() == pixels) return;
    auto target = std::make_shared<RenderTexture>(int(pixels.x), int(pixels.y));
    camera->target = target;
    element->Style().backgroundImage = Sprite(target);
}
