#include "app/qvui/PositionExtensions.h"

#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Panel.h"

using Extensions = PositionExtensions;

Vector3 Extensions::GetWorldPosition(const Ref<Element>& element, Ref<Camera> camera, float zDepth) {
    if (!element) return {};
    return ScreenPosToWorldPos(element->GetPanel()->ToScreen(element->PanelBox().Center()), camera, zDepth);
}

Vector3 Extensions::ScreenPosToWorldPos(Vector2 screenPosition, Ref<Camera> camera, float zDepth) {
    if (!camera) camera = Camera::Main();
    if (!camera || !std::isfinite(screenPosition.x) || !std::isfinite(screenPosition.y)) return {};
    return camera->ScreenToWorld(screenPosition, zDepth);
}

static void MoveBy(const Ref<Element>& element, Vector2 points) {
    element->SetOffset(element->Offset() + points);
}

void Extensions::MoveToWorldPosition(const Ref<Element>& element, Vector3 worldPosition, Vector2 worldSize) {
    const Vector3 corner = worldPosition + Vector2{-worldSize.x, worldSize.y} / 2;
    const Vector2 cornerOnScreen = Camera::Main()->WorldToScreen(corner);
    MoveBy(element, element->GetPanel()->FromScreen(cornerOnScreen) - element->PanelBox().Position());
}

void Extensions::ClampToScreenBounds(const Ref<Element>& element) {
    if (!element) return;
    Rect bounds = element->PanelBox();
    for (auto& child : element->Children()) bounds = bounds.Union(child->PanelBox());
    // The farthest position that still fits; negative if the bounds are larger than the screen.
    const Vector2 farthest = element->GetPanel()->Size() - bounds.Size();
    const Vector2 clamped{std::max(0.f, std::min(bounds.x, farthest.x)),
                          std::max(0.f, std::min(bounds.y, farthest.y))};
    MoveBy(element, clamped - bounds.Position());
}

Vector2 Extensions::NormalizeClickEventPosition(Vector2 clickPosition, const Ref<Element>& rootElement) {
    const Rect page = rootElement->PanelBox();
    return {clickPosition.x / page.Right(), 1 - clickPosition.y / page.Bottom()};
}

Vector2 Extensions::GetScreenCoordinate(Vector2 clickPosition, const Ref<Element>& rootElement) {
    const Sides<float> border = rootElement->Resolved().flex.border;
    return NormalizeClickEventPosition(clickPosition + Vector2{border.left, border.top}, rootElement) *
           Screen::Size();
}

float Extensions::DistanceFromBottomOfScreen(const Ref<Element>& element) {
    return element->GetPanel()->Size().y - element->PanelBox().Bottom();
}

float Extensions::GetAbsolutePositionY(const Ref<Element>& element) {
    float y = 0;
    for (Ref<Element> at = element; at; at = at->Parent()) y += at->Box().y;
    return y;
}

void Extensions::ResetTransformation(const Ref<Object>& object) {
    object->SetPosition({});
    object->SetLocalRotation(0);
    object->localScale = {1, 1, 1};
}
