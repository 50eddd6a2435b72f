#include "app/games/word_building/WordBuildTouchManager.h"

#include "app/games/word_building/ITappable.h"
#include "app/shell/HapticService.h"
#include "engine/physics/Physics.h"

COMPONENT(WordBuildTouchManager)

void WordBuildTouchManager::Frame() {
    for (const Touch& touch : Input::Touches()) {
        const Vector2 worldPosition = gameCamera->ScreenToWorld(touch.position).Flat();
        if (touch.phase == TouchPhase::Began)
            Begin(touch, worldPosition);
        else
            GoOn(touch, worldPosition);
    }
}

void WordBuildTouchManager::LetGo() {
    for (auto& [finger, drag] : std::exchange(activeDrags, {}))
        if (drag.tile) drag.tile->HandleTouchUp({});
}

void WordBuildTouchManager::Begin(const Touch& touch, Vector2 worldPosition) {
    activeDrags.erase(touch.finger);
    if (Input::IsOverUi(touch.position)) return;
    const auto hit = Physics::UnderScreen(touch.position, *gameCamera);
    if (auto tile = hit ? hit->GetObject()->Get<WordBuildLetterTile>() : nullptr) {
        tile->HandleTouchDown();
        activeDrags[touch.finger] = {.tile = tile, .touchedAt = touch.position};
        return activeDrags[touch.finger].trail.AppendSample(touch.position);
    }
    HapticService::LightTap();
    if (auto tappable = hit ? hit->GetObject()->Get<ITappable>() : nullptr)
        tappable->HandleTap(worldPosition);
}

void WordBuildTouchManager::GoOn(const Touch& touch, Vector2 worldPosition) {
    const auto found = activeDrags.find(touch.finger);
    if (found == activeDrags.end()) return;
    ActiveDrag& drag = found->second;
    const auto holdsTile = [&drag](const auto& other) { return other.second.tile == drag.tile; };
    const bool isShared = std::ranges::count_if(activeDrags, holdsTile) > 1;
    // A tap only lifts the tile, so a short way is enough to carry it.
    drag.hasMoved |= (touch.position - drag.touchedAt).Length() > Input::LongestSlip() / 3;
    // Of several fingers on a tile, the one that moves has it.
    if (drag.tile && drag.hasMoved && (!isShared || touch.phase == TouchPhase::Moved))
        drag.tile->HandleTouchDrag(worldPosition);
    if (!touch.IsOver()) return drag.trail.AppendSample(touch.position);
    const Vector2 speed = drag.trail.ComputeVelocity(touch.position) * gameCamera->UnitsPerPixel();
    const bool isLifted = touch.phase == TouchPhase::Ended;
    if (drag.tile && !isShared) drag.tile->HandleTouchUp(isLifted ? speed : Vector2());
    activeDrags.erase(found);
}
