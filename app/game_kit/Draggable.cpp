#include "app/game_kit/Draggable.h"

#include "engine/physics/Body.h"

COMPONENT(Draggable)
COMPONENT(Tappable)

void Draggable::Fields(Archive& archive) { EACH_FIELD(archive, onPressed, onReleased, physics); }

void Draggable::SetInteractiveState(bool on) {
    isInteractive = on;
    if (!on) fingers.Clear();
}

Ref<Body> Draggable::DrivenBody() const { return physics ? GetObject()->Get<Body>() : nullptr; }

void Draggable::PointerDown(const WorldPointer& pointer) {
    if (!isInteractive) return;
    const bool isFirst = fingers.AddAndLeadIfFirst(pointer.id, pointer.screen);
    if (!isFirst) return;
    hasMoved = false;
    fingerPosition = pointer.world;
    onPressed();
}

void Draggable::PointerUp(const WorldPointer& pointer) {
    if (fingers.Remove(pointer.id) && fingers.IsEmpty()) onReleased();
}

void Draggable::DragBegan(const WorldPointer& pointer) {
    if (fingers.IsOn(pointer.id)) hasMoved = true;
}

void Draggable::Dragged(const WorldPointer& pointer) {
    if (!fingers.Follow(pointer.id, pointer.screen)) return;
    fingerPosition = pointer.world;
    if (!DrivenBody()) GetObject()->SetPosition({fingerPosition, 0});
}

// Updates the body's speed in every physics step, and not only when the finger moves. Otherwise, the body
// would fly past a finger that has stopped.
void Draggable::FixedFrame() {
    if (fingers.IsEmpty()) return;
    const auto body = DrivenBody();
    if (!body) return;
    const Vector2 distance = fingerPosition - GetObject()->Position().Flat();
    body->velocity = distance * SpeedPerUnit;
}

void Tappable::Fields(Archive& archive) { EACH_FIELD(archive, onPressed, useOnlyOnce); }

void Tappable::PointerDown(const WorldPointer&) {
    if (useOnlyOnce && wasTapped) return;
    wasTapped = true;
    onPressed();
}
