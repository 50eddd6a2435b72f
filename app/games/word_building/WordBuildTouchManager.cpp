#include "app/games/word_building/WordBuildTouchManager.h"

#include "app/games/word_building/ITappable.h"
#include "app/shell/HapticService.h"
#include "engine/physics/Physics.h"

COMPONENT(WordBuildTouchManager)

void WordBuildTouchManager::Frame() {
    for (const Touch& touch : Input::Touches()) {
        const Vector2 worldPosition = gameCamera->ScreenToWorld(touch.position).Flat();
        if (touch.phase == TouchPhase::Began) BeginTouch(touch, worldPosition);
        for (ActiveDrag& drag : activeDrags)
            if (drag.fingers.IsOn(touch.finger)) UpdateDrag(drag, touch, worldPosition);
    }
    std::erase_if(activeDrags, [](const ActiveDrag& drag) { return !drag.tile || drag.fingers.IsEmpty(); });
}

void WordBuildTouchManager::BeginTouch(const Touch& touch, Vector2 worldPosition) {
    if (Input::IsOverUi(touch.position)) return;
    const auto hit = Physics::UnderScreen(touch.position, *gameCamera);
    const auto tile = hit ? hit->GetObject()->Get<WordBuildLetterTile>() : nullptr;
    if (tile) {
        tile->HandleTouchDown();
        DragOf(tile).fingers.AddAndLeadIfFirst(touch.finger, touch.position);
        return;
    }
    HapticService::LightTap();
    const auto tappable = hit ? hit->GetObject()->Get<ITappable>() : nullptr;
    if (tappable) tappable->HandleTap(worldPosition);
}

WordBuildTouchManager::ActiveDrag& WordBuildTouchManager::DragOf(const Ref<WordBuildLetterTile>& tile) {
    const auto drag = std::ranges::find(activeDrags, tile, &ActiveDrag::tile);
    if (drag != activeDrags.end()) return *drag;
    return activeDrags.emplace_back(tile);
}

void WordBuildTouchManager::UpdateDrag(ActiveDrag& drag, const Touch& touch, Vector2 worldPosition) {
    const bool isLeader = drag.fingers.Follow(touch.finger, touch.position);
    if (isLeader) {
        if (drag.fingers.HasNewLeader()) drag.trail = {};
        if (!touch.IsOver()) drag.trail.AppendSample(touch.position);
        // The finger carries the tile after a shorter movement than in other drags. Taking a tap for a drag
        // does no harm here, since a tap does nothing but lift the tile.
        const float minDistance = Input::MaxSlip() / 3;
        if (drag.fingers.LeaderMovement().Length() > minDistance) drag.hasMoved = true;
        if (drag.tile && drag.hasMoved) drag.tile->HandleTouchDrag(worldPosition);
    }
    if (!touch.IsOver()) return;
    drag.fingers.Remove(touch.finger);
    if (drag.tile && drag.fingers.IsEmpty()) DropTile(drag, touch);
}

void WordBuildTouchManager::DropTile(const ActiveDrag& drag, const Touch& lastTouch) {
    Vector2 velocity;
    if (lastTouch.phase == TouchPhase::Ended) // rather than cancelled
        velocity = drag.trail.ComputeVelocity(lastTouch.position) * gameCamera->UnitsPerPixel();
    drag.tile->HandleTouchUp(velocity);
}
