#include "engine/physics/PointerHandler.h"

#include "engine/base/Event.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/input/PointerLayer.h"

#include <map>
#include <utility>

namespace {

struct Pointer {
    Ref<PointerHandler> over, pressed;
};
std::map<int, Pointer> pointers;

// Those that are switched off leave their fingers to the ones around them.
Ref<PointerHandler> HandlerAt(Vector2 screen) {
    for (Ref<Object> at = WorldHits::Topmost(screen); at; at = at->Parent())
        for (auto& handler : at->GetAll<PointerHandler>())
            if (dynamic_cast<const Component&>(*handler).IsActive()) return handler;
    return nullptr;
}

void Handle(int id, PointerPhase phase, Vector2 screen) {
    Ref<Camera> camera = Camera::Main();
    const WorldPointer event{id, screen, camera ? camera->ScreenToWorld(screen).Flat() : Vector2{}};
    auto tell = [&](const Ref<PointerHandler>& handler, void (PointerHandler::*what)(const WorldPointer&)) {
        if (handler) Guarded([&] { ((*handler).*what)(event); });
    };

    const bool isThere = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    const Ref<PointerHandler> over = isThere ? HandlerAt(screen) : nullptr;
    const Ref<PointerHandler> before = std::exchange(pointers[id].over, over);
    if (before != over) {
        tell(before, &PointerHandler::PointerLeft);
        tell(over, &PointerHandler::PointerEntered);
    }
    if (phase == PointerPhase::Down) {
        pointers[id].pressed = over;
        tell(over, &PointerHandler::PointerDown);
    } else if (phase == PointerPhase::Move) {
        tell(pointers[id].pressed, &PointerHandler::PointerDragged);
    } else {
        const Ref<PointerHandler> pressed = std::exchange(pointers[id].pressed, nullptr);
        tell(pressed, &PointerHandler::PointerUp);
        if (pressed == over) tell(pressed, &PointerHandler::PointerClicked);
    }
    if (phase == PointerPhase::Gone) pointers.erase(id);
}

const PointerLayer layer(PointerLayer::World, &Handle,
                         [](Vector2 screen) { return bool(HandlerAt(screen)); }, &WorldHits::IsOverPage);
const StepHook forget(Step::Close, [] { pointers.clear(); });

} // namespace
