#include "engine/canvas/CanvasButton.h"

#include "engine/canvas/Canvas.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/input/Input.h"
#include "engine/input/KeyTaps.h"
#include "engine/scene/Scenes.h"

COMPONENT(CanvasButton)

void CanvasButton::Fields(Archive& archive) {
    CanvasControl::Fields(archive);
    archive("clicked", Clicked);
    EACH_FIELD(archive, tapKey);
}

void CanvasButton::Click() {
    if (IsInteractable()) Clicked();
}

// A point where a finger would tap the button, if it isn't covered.
static std::optional<Vector2> FindTouchablePoint(const CanvasButton& button, const Camera& camera) {
    const Ref<Object> object = button.GetObject();
    const auto isTouchable = [&](Vector2 point) {
        return !Input::IsOverDocument(point) && WorldHits::Topmost(point) == object;
    };
    return KeyTaps::FindFreePoint(Canvas::PixelRectOf(*object, camera), isTouchable);
}

static std::optional<Vector2> FindTapPoint(std::string_view key) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return std::nullopt;
    for (const Ref<CanvasButton>& button : Scenes::FindAll<CanvasButton>()) {
        if (button->tapKey != key || !button->IsInteractable()) continue;
        if (const auto point = FindTouchablePoint(*button, *camera)) return point;
    }
    return std::nullopt;
}

static const KeyTaps buttonTaps(PointerLayer::World, &FindTapPoint);
