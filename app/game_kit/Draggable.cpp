#include "app/game_kit/Draggable.h"

#include "engine/physics/Body.h"

COMPONENT(Draggable)
COMPONENT(Tappable)

void Draggable::Fields(Archive& archive) {
    archive("onPressed", onPressed);
    archive("onReleased", onReleased);
    archive("physics", physics);
}

void Draggable::PointerDown(const WorldPointer&) {
    if (isInteractive) onPressed();
}

void Draggable::PointerUp(const WorldPointer&) {
    if (isInteractive) onReleased();
}

void Draggable::Dragged(const WorldPointer& pointer) {
    if (!isInteractive) return;
    auto body = GetObject()->Get<Body>();
    if (body && physics)
        body->velocity = (pointer.world - GetObject()->Position().Flat()) * Eagerness;
    else
        GetObject()->SetPosition({pointer.world.x, pointer.world.y, 0});
}

void Tappable::Fields(Archive& archive) {
    archive("onPressed", onPressed);
    archive("useOnlyOnce", useOnlyOnce);
}

void Tappable::PointerDown(const WorldPointer&) {
    if (useOnlyOnce && wasTapped) return;
    wasTapped = true;
    onPressed();
}
