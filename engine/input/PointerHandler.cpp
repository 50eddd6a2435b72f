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
    // The topmost object where the finger went down, even if it has no handlers. A drag goes to this object
    // or to one around it. Null once the finger has dragged.
    Ref<Object> touchedObject;
    Responder<DragHandler> dragged;
    Vector2 downPosition;         // where the finger went down, on screen
    Vector2 downPositionInObject; // the same point, in the touched object's space

    void Hover(Ref<Object> hit, const WorldPointer& event) {
        const Responder<PointerHandler> previous = hovered;
        hovered = Responder<PointerHandler>::From(hit);
        if (previous.object == hovered.object) return;
        previous.Notify(&PointerHandler::PointerLeft, event);
        hovered.Notify(&PointerHandler::PointerEntered, event);
    }

    void Press(Ref<Object> hit, const WorldPointer& event) {
        pressed = hovered;
        touchedObject = hit;
        downPosition = event.screen;
        downPositionInObject = hit ? hit->ToLocal(event.world) : Vector2();
        pressed.Notify(&PointerHandler::PointerDown, event);
    }

    void Move(const WorldPointer& event) {
        if (touchedObject && Input::HasMoved(downPosition, event.screen)) BeginDrag(event);
        dragged.Notify(&DragHandler::Dragged, event);
    }

    void BeginDrag(const WorldPointer& event) {
        const Vector2 movement = event.screen - downPosition;
        const Ref<Object> start = std::exchange(touchedObject, nullptr); // each touch begins only one drag
        dragged = Responder<DragHandler>::From(
            start, [movement](const DragHandler& handler) { return handler.TakesDrag(movement); });
        // If another object is dragged, the press ends, as when a finger on a card drags the list around it.
        if (dragged.object && dragged.object != pressed.object) {
            pressed.Notify(&PointerHandler::PointerUp, event);
            pressed = {};
        }
        dragged.Notify(&DragHandler::DragBegan, event);
    }

    void Lift(const WorldPointer& event, bool isClick) {
        touchedObject = nullptr;
        dragged.Notify(&DragHandler::DragEnded, event);
        dragged = {};
        pressed.Notify(&PointerHandler::PointerUp, event);
        if (isClick) pressed.Notify(&PointerHandler::PointerClicked, event);
        pressed = {};
    }

    // Whether the finger is still on the object that it pressed. Things that yield to touch, like a shrinking
    // button, may no longer reach a finger at their edge. So the finger also counts as on the object if it
    // would be there after moving along with the object.
    bool IsOnPressed(Vector2 fingerPosition, const Camera& camera) const {
        if (pressed.object == hovered.object) return true;
        if (!touchedObject) return false; // the finger has dragged, or the object that it touched is gone
        // If the object has moved, so has the point on it where the finger went down.
        const Vector2 movedDownPoint = camera.WorldToScreen(touchedObject->ToWorld()(downPositionInObject));
        const bool hasMovedAway = Input::HasMoved(downPosition, movedDownPoint); // and not just yielded
        if (hasMovedAway) return false;
        const Vector2 movedFinger = fingerPosition + movedDownPoint - downPosition;
        const Ref<Object> hit = WorldHits::Topmost(movedFinger);
        return Responder<PointerHandler>::From(hit).object == pressed.object;
    }
};
std::map<int, Pointer> pointers;

void HandlePointer(int id, PointerPhase phase, Vector2 screen) {
    const Ref<Camera> camera = Camera::Main();
    const WorldPointer event{id, screen, camera ? camera->ScreenToWorld(screen).Flat() : Vector2{}};
    const bool canHit = phase != PointerPhase::Gone && phase != PointerPhase::Cancel;
    const Ref<Object> hit = canHit ? WorldHits::Topmost(screen) : nullptr;
    Pointer& pointer = pointers[id];

    pointer.Hover(hit, event);
    if (phase == PointerPhase::Down) {
        pointer.Press(hit, event);
    } else if (phase == PointerPhase::Move) {
        pointer.Move(event);
    } else { // Up, Cancel or Gone. A Gone that follows an Up lifts again, which then does nothing.
        const bool isClick = phase == PointerPhase::Up && camera && pointer.IsOnPressed(screen, *camera);
        pointer.Lift(event, isClick);
    }
    if (phase == PointerPhase::Gone) pointers.erase(id);
}

// Scrolls a page that's part of the world, such as a canvas. Returns whether there is one at this position.
bool ScrollPageAt(Vector2 screen, Vector2 distance) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !WorldHits::IsOverPage(screen)) return false;
    const Vector2 worldDistance = (camera->ScreenToWorld(distance) - camera->ScreenToWorld({})).Flat();
    for (Ref<Object> object = WorldHits::Topmost(screen); object; object = object->Parent())
        for (const auto& handler : object->GetAll<WheelHandler>())
            if (handler->Scroll(worldDistance)) return true;
    return true; // even if the page doesn't scroll, nothing behind it should
}

bool TakesPointers(Vector2 screen) {
    const Ref<Object> hit = WorldHits::Topmost(screen);
    return Responder<PointerHandler>::From(hit).object || Responder<DragHandler>::From(hit).object;
}

const PointerHook hook({.order = PointerLayer::World,
                        .handle = &HandlePointer,
                        .takesPointersAt = &TakesPointers,
                        .hasPageAt = &WorldHits::IsOverPage,
                        .scrollPageAt = &ScrollPageAt});
const StepHook forget(Step::Close, [] { pointers.clear(); });

} // namespace
