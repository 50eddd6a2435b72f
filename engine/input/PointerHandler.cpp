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

// An object that responds to a pointer, and its handlers.
template <class Handler> struct Responder {
    Ref<Object> object;
    std::vector<Ref<Handler>> handlers;

    // The first object with handlers, starting at this one and going up through its parents.
    static Responder From(Ref<Object> start, auto isWanted) {
        for (Ref<Object> object = start; object; object = object->Parent()) {
            auto handlers = HandlersOf(*object, isWanted);
            if (!handlers.empty()) return {object, std::move(handlers)};
        }
        return {};
    }
    static Responder From(Ref<Object> start) {
        return From(start, [](const Handler&) { return true; });
    }
    void Notify(void (Handler::*method)(const WorldPointer&), const WorldPointer& event) const {
        for (const auto& handler : handlers)
            if (handler) Guarded([&] { ((*handler).*method)(event); });
    }

private:
    // Disabled handlers leave their touches to the objects around them.
    static std::vector<Ref<Handler>> HandlersOf(const Object& object, auto isWanted) {
        std::vector<Ref<Handler>> handlers = object.GetAll<Handler>();
        std::erase_if(handlers, [&](const Ref<Handler>& handler) {
            const bool isActive = dynamic_cast<const Component&>(*handler).IsActive();
            return !isActive || !isWanted(*handler);
        });
        return handlers;
    }
};

struct Pointer {
    Responder<PointerHandler> hovered, pressed;
    Ref<Object> touched; // a drag starts here or on an object around it; null once it has
    Responder<DragHandler> dragged;
    Vector2 downPosition; // on screen
    Vector2 touchedPoint; // the same point on the touched object

    void Hover(Ref<Object> hit, const WorldPointer& event) {
        const Responder<PointerHandler> previous = hovered;
        hovered = Responder<PointerHandler>::From(hit);
        if (previous.object == hovered.object) return;
        previous.Notify(&PointerHandler::PointerLeft, event);
        hovered.Notify(&PointerHandler::PointerEntered, event);
    }

    void Press(Ref<Object> hit, const WorldPointer& event) {
        pressed = hovered;
        touched = hit;
        downPosition = event.screen;
        touchedPoint = hit ? hit->ToLocal(event.world) : Vector2();
        pressed.Notify(&PointerHandler::PointerDown, event);
    }

    void Move(const WorldPointer& event) {
        if (touched && Input::HasMoved(downPosition, event.screen)) BeginDrag(event);
        dragged.Notify(&DragHandler::Dragged, event);
    }

    void BeginDrag(const WorldPointer& event) {
        const Vector2 movement = event.screen - downPosition;
        const Ref<Object> start = std::exchange(touched, nullptr); // each touch begins only one drag
        dragged = Responder<DragHandler>::From(
            start, [movement](const DragHandler& handler) { return handler.TakesDrag(movement); });
        // Dragging a list ends the press on its card.
        if (dragged.object && dragged.object != pressed.object) {
            pressed.Notify(&PointerHandler::PointerUp, event);
            pressed = {};
        }
        dragged.Notify(&DragHandler::DragBegan, event);
    }

    void Lift(const WorldPointer& event, bool isClick) {
        touched = nullptr;
        dragged.Notify(&DragHandler::DragEnded, event);
        dragged = {};
        pressed.Notify(&PointerHandler::PointerUp, event);
        if (isClick) pressed.Notify(&PointerHandler::PointerClicked, event);
        pressed = {};
    }

    // Whether the finger is still on the object that it pressed. Things that yield to touch, like a shrinking
    // button, may no longer reach a finger at their edge. So it also counts if the finger would be on the
    // object after moving along with it.
    bool IsOnPressed(Vector2 screen, const Camera& camera) const {
        if (pressed.object == hovered.object) return true;
        if (!touched) return false; // it's dragging, or the object is gone
        // Where the point that the finger pressed is now.
        const Vector2 pressedPoint = camera.WorldToScreen(touched->ToWorld()(touchedPoint));
        if (Input::HasMoved(downPosition, pressedPoint)) return false; // too far for an object that yields
        const Vector2 movedFinger = screen + pressedPoint - downPosition;
        const Ref<Object> hit = WorldHits::Topmost(movedFinger);
        return Responder<PointerHandler>::From(hit).object == pressed.object;
    }
};
std::map<int, Pointer> pointers;

void Handle(int id, PointerPhase phase, Vector2 screen) {
    const Ref<Camera> camera = Camera::Main();
    const WorldPointer event{id, screen, camera ? camera->ScreenToWorld(screen).Flat() : Vector2{}};
    const bool isOnScreen = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    const Ref<Object> hit = isOnScreen ? WorldHits::Topmost(screen) : nullptr;
    Pointer& pointer = pointers[id];

    pointer.Hover(hit, event);
    if (phase == PointerPhase::Down) {
        pointer.Press(hit, event);
    } else if (phase == PointerPhase::Move) {
        pointer.Move(event);
    } else {
        const bool isClick = isOnScreen && camera && pointer.IsOnPressed(screen, *camera);
        pointer.Lift(event, isClick);
    }
    if (phase == PointerPhase::Gone) pointers.erase(id);
}

bool Scroll(Vector2 screen, Vector2 distance) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !WorldHits::IsOverPage(screen)) return false;
    const Vector2 worldDistance = (camera->ScreenToWorld(distance) - camera->ScreenToWorld({})).Flat();
    for (Ref<Object> object = WorldHits::Topmost(screen); object; object = object->Parent())
        for (const auto& handler : object->GetAll<WheelHandler>())
            if (handler->Scroll(worldDistance)) return true;
    return true; // the page covers whatever else might scroll
}

bool TakesPointers(Vector2 screen) {
    const Ref<Object> hit = WorldHits::Topmost(screen);
    return Responder<PointerHandler>::From(hit).object || Responder<DragHandler>::From(hit).object;
}

const PointerHook hook({.order = PointerLayer::World,
                        .handle = &Handle,
                        .takesPointersAt = &TakesPointers,
                        .hasPageAt = &WorldHits::IsOverPage,
                        .scrollPageAt = &Scroll});
const StepHook forget(Step::Close, [] { pointers.clear(); });

} // namespace
