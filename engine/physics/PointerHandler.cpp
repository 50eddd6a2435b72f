#include "engine/physics/PointerHandler.h"

#include "engine/base/Event.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/WorldHits.h"
#include "engine/input/PointerLayer.h"

#include <map>
#include <utility>

namespace {

struct Pointer {
    Ref<PointerHandler> over, pressed;
    Ref<DragHandler> drags; // if it moves
    bool isDragged = false;
    Vector2 pressedAt;
};
std::map<int, Pointer> pointers;

// Handlers that are switched off leave their fingers to the ones around them.
template <class Handler> Ref<Handler> Around(Ref<Object> object) {
    for (; object; object = object->Parent())
        for (auto& handler : object->GetAll<Handler>())
            if (dynamic_cast<const Component&>(*handler).IsActive()) return handler;
    return nullptr;
}

// A finger that has moved less may still tap.
bool HasLeft(Vector2 place, Vector2 screen) {
    const Vector2 size = Display::Size();
    return (screen - place).Length() > std::min(size.x, size.y) / 50;
}

Ref<Object> ObjectOf(const auto& handler) { return dynamic_cast<const Component&>(*handler).GetObject(); }

void Handle(int id, PointerPhase phase, Vector2 screen) {
    Ref<Camera> camera = Camera::Main();
    const WorldPointer event{id, screen, camera ? camera->ScreenToWorld(screen).Flat() : Vector2{}};
    auto tell = [&]<class Handler>(const Ref<Handler>& handler, void (Handler::*what)(const WorldPointer&)) {
        if (handler) Guarded([&] { ((*handler).*what)(event); });
    };

    const bool isThere = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    const Ref<Object> hit = isThere ? WorldHits::Topmost(screen) : nullptr;
    const Ref<PointerHandler> over = Around<PointerHandler>(hit);
    Pointer& pointer = pointers[id];
    const Ref<PointerHandler> before = std::exchange(pointer.over, over);
    if (before != over) {
        tell(before, &PointerHandler::PointerLeft);
        tell(over, &PointerHandler::PointerEntered);
    }
    if (phase == PointerPhase::Down) {
        pointer.pressed = over;
        pointer.drags = Around<DragHandler>(hit);
        pointer.pressedAt = screen;
        tell(over, &PointerHandler::PointerDown);
    } else if (phase == PointerPhase::Move) {
        if (pointer.drags && !pointer.isDragged && HasLeft(pointer.pressedAt, screen)) {
            pointer.isDragged = true;
            if (pointer.pressed && ObjectOf(pointer.pressed) != ObjectOf(pointer.drags))
                tell(std::exchange(pointer.pressed, nullptr), &PointerHandler::PointerUp);
            tell(pointer.drags, &DragHandler::DragBegan);
        }
        if (pointer.isDragged) tell(pointer.drags, &DragHandler::Dragged);
    } else {
        const Ref<DragHandler> dragged = std::exchange(pointer.drags, nullptr);
        if (std::exchange(pointer.isDragged, false)) tell(dragged, &DragHandler::DragEnded);
        const Ref<PointerHandler> pressed = std::exchange(pointer.pressed, nullptr);
        tell(pressed, &PointerHandler::PointerUp);
        if (pressed == over) tell(pressed, &PointerHandler::PointerClicked);
    }
    if (phase == PointerPhase::Gone) pointers.erase(id);
}

const PointerLayer layer(
    PointerLayer::World, &Handle,
    [](Vector2 screen) {
        const Ref<Object> hit = WorldHits::Topmost(screen);
        return Around<PointerHandler>(hit) || Around<DragHandler>(hit);
    },
    &WorldHits::IsOverPage);
const StepHook forget(Step::Close, [] { pointers.clear(); });

} // namespace
