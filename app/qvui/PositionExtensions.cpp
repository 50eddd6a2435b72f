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
    const Vector2 place = element->GetPanel()->FromScreen(Camera::Main()->WorldToScreen(corner));
    MoveBy(element, place - element->PanelBox().Position());
}

void Extensions::ClampToScreenBounds(const Ref<Element>& element) {
    if (!element) return;
    Rect all = element->PanelBox();
    for (auto& child : element->Children()) all = all.Union(child->PanelBox());
    const Vector2 room = element->GetPanel()->Size() - all.Size();
    MoveBy(element, Vector2{std::max(0.f, std::min(all.x, room.x)), std::max(0.f, std::min(all.y, room.y))} -
                        all.Position());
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
