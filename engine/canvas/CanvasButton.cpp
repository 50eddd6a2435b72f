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

static const KeyTaps taps(PointerLayer::World, [](std::string_view key) -> std::optional<Vector2> {
    const auto camera = Camera::Main();
    if (!camera) return std::nullopt;
    for (const auto& button : Scenes::FindAll<CanvasButton>()) {
        if (button->tapKey != key || !button->IsInteractable()) continue;
        const auto object = button->GetObject();
        const auto place = KeyTaps::PlaceIn(Canvas::PixelRectOf(*object, *camera), [&](Vector2 at) {
            return !Input::IsOverDocument(at) && WorldHits::Topmost(at) == object;
        });
        if (place) return place;
    }
    return std::nullopt;
});
