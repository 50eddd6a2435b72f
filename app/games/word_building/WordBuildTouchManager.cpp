#include "app/games/word_building/WordBuildTouchManager.h"

#include "app/games/word_building/ITappable.h"
#include "app/shell/HapticService.h"
#include "engine/physics/Physics.h"

COMPONENT(WordBuildTouchManager)

void WordBuildTouchManager::Frame() {
    for (const Touch& touch : Input::Touches()) {
        const Vector2 worldPosition = gameCamera->ScreenToWorld(touch.position).Flat();
        if (touch.phase == TouchPhase::Began) Begin(touch, worldPosition);
        for (ActiveDrag& drag : activeDrags)
            if (drag.fingers.IsOn(touch.finger)) GoOn(drag, touch, worldPosition);
    }
    std::erase_if(activeDrags, [](const ActiveDrag& drag) { return !drag.tile || drag.fingers.IsEmpty(); });
}

void WordBuildTouchManager::Begin(const Touch& touch, Vector2 worldPosition) {
    if (Input::IsOverUi(touch.position)) return;
    const auto hit = Physics::UnderScreen(touch.position, *gameCamera);
    if (auto tile = hit ? hit->GetObject()->Get<WordBuildLetterTile>() : nullptr) {
        tile->HandleTouchDown();
        const auto held = std::ranges::find(activeDrags, tile, &ActiveDrag::tile);
        ActiveDrag& drag = held == activeDrags.end() ? activeDrags.emplace_back(tile) : *held;
        drag.fingers.Take(touch.finger, touch.position);
        return;
    }
    HapticService::LightTap();
    if (auto tappable = hit ? hit->GetObject()->Get<ITappable>() : nullptr)
        tappable->HandleTap(worldPosition);
}

void WordBuildTouchManager::GoOn(ActiveDrag& drag, const Touch& touch, Vector2 worldPosition) {
    if (drag.fingers.Follow(touch.finger, touch.position)) {
        if (drag.fingers.HasChanged()) drag.trail = {};
        if (!touch.IsOver()) drag.trail.AppendSample(touch.position);
        // A tap only lifts the tile, so it takes just a short movement to start carrying it.
        drag.hasMoved |= drag.fingers.Way().Length() > Input::LongestSlip() / 3;
        if (drag.tile && drag.hasMoved) drag.tile->HandleTouchDrag(worldPosition);
    }
    if (!touch.IsOver()) return;
    drag.fingers.Remove(touch.finger);
    if (!drag.tile || !drag.fingers.IsEmpty()) return;
    const Vector2 speed = drag.trail.ComputeVelocity(touch.position) * gameCamera->UnitsPerPixel();
    drag.tile->HandleTouchUp(touch.phase == TouchPhase::Ended ? speed : Vector2());
}
