#include "engine/input/PointerHandler.h"

#include "engine/base/Event.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/input/Input.h"
#include "engine/input/WheelHandler.h"

#include <map>
#include <utility>

namespace {

// The handlers of one object.
template <class Handler> struct Heard {
    Ref<Object> object;
    std::vector<Ref<Handler>> handlers;

    // Disabled handlers leave their touches to the objects around them.
    static Heard Around(Ref<Object> at, auto isWanted) {
        for (; at; at = at->Parent()) {
            auto found = at->GetAll<Handler>();
            std::erase_if(found, [&](const auto& handler) {
                return !dynamic_cast<const Component&>(*handler).IsActive() || !isWanted(*handler);
            });
            if (!found.empty()) return {at, std::move(found)};
        }
        return {};
    }
    static Heard Around(Ref<Object> at) {
        return Around(at, [](const Handler&) { return true; });
    }
    void Tell(void (Handler::*what)(const WorldPointer&), const WorldPointer& event) const {
        for (const auto& handler : handlers)
            if (handler) Guarded([&] { ((*handler).*what)(event); });
    }
};

struct Pointer {
    Heard<PointerHandler> over, pressed;
    Ref<Object> touched; // drags start here or on an object around it
    Heard<DragHandler> dragged;
    Vector2 pressedAt, spot; // on screen, and on the touched object

    // Things that yield to touch, like a shrinking button, may no longer reach a finger at the edge.
    bool IsOnPressed(Vector2 screen, const Camera& camera) const {
        if (pressed.object == over.object) return true;
        if (!touched) return false; // dragging
        const Vector2 now = camera.WorldToScreen(touched->ToWorld()(spot));
        const Ref<Object> hit = WorldHits::Topmost(screen + now - pressedAt);
        return !Input::HasMoved(pressedAt, now) &&
               Heard<PointerHandler>::Around(hit).object == pressed.object;
    }
};
std::map<int, Pointer> pointers;

void Handle(int id, PointerPhase phase, Vector2 screen) {
    Ref<Camera> camera = Camera::Main();
    const WorldPointer event{id, screen, camera ? camera->ScreenToWorld(screen).Flat() : Vector2{}};
    const bool isThere = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    const Ref<Object> hit = isThere ? WorldHits::Topmost(screen) : nullptr;
    Pointer& pointer = pointers[id];

    const auto before = std::exchange(pointer.over, Heard<PointerHandler>::Around(hit));
    if (before.object != pointer.over.object) {
        before.Tell(&PointerHandler::PointerLeft, event);
        pointer.over.Tell(&PointerHandler::PointerEntered, event);
    }
    if (phase == PointerPhase::Down) {
        pointer.pressed = pointer.over;
        pointer.touched = hit;
        pointer.pressedAt = screen;
        pointer.spot = hit ? hit->ToLocal(event.world) : Vector2();
        pointer.pressed.Tell(&PointerHandler::PointerDown, event);
    } else if (phase == PointerPhase::Move) {
        if (pointer.touched && Input::HasMoved(pointer.pressedAt, screen)) {
            const Vector2 way = screen - pointer.pressedAt;
            pointer.dragged = Heard<DragHandler>::Around(
                std::exchange(pointer.touched, nullptr),
                [way](const DragHandler& handler) { return handler.TakesDrag(way); });
            if (pointer.dragged.object && pointer.pressed.object != pointer.dragged.object)
                std::exchange(pointer.pressed, {}).Tell(&PointerHandler::PointerUp, event);
            pointer.dragged.Tell(&DragHandler::DragBegan, event);
        }
        pointer.dragged.Tell(&DragHandler::Dragged, event);
    } else {
        const bool isClick = isThere && camera && pointer.IsOnPressed(screen, *camera);
        pointer.touched = nullptr;
        std::exchange(pointer.dragged, {}).Tell(&DragHandler::DragEnded, event);
        const auto pressed = std::exchange(pointer.pressed, {});
        pressed.Tell(&PointerHandler::PointerUp, event);
        if (isClick) pressed.Tell(&PointerHandler::PointerClicked, event);
    }
    if (phase == PointerPhase::Gone) pointers.erase(id);
}

bool Scroll(Vector2 screen, Vector2 way) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !WorldHits::IsOverPage(screen)) return false;
    const Vector2 inWorld = (camera->ScreenToWorld(way) - camera->ScreenToWorld({})).Flat();
    for (Ref<Object> at = WorldHits::Topmost(screen); at; at = at->Parent())
        for (const auto& handler : at->GetAll<WheelHandler>())
            if (handler->Scroll(inWorld)) return true;
    return true;
}

bool TakesPointers(Vector2 screen) {
    const Ref<Object> hit = WorldHits::Topmost(screen);
    return Heard<PointerHandler>::Around(hit).object || Heard<DragHandler>::Around(hit).object;
}

const PointerHook hook({.order = PointerLayer::World,
                        .handle = &Handle,
                        .takesPointersAt = &TakesPointers,
                        .hasPageAt = &WorldHits::IsOverPage,
                        .scrollPageAt = &Scroll});
const StepHook forget(Step::Close, [] { pointers.clear(); });

} // namespace
