#include "app/games/word_building/WordBuildTouchManager.h"

#include "app/games/word_building/ITappable.h"
#include "app/shell/HapticService.h"
#include "engine/base/Clock.h"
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

void WordBuildTouchManager::Begin(const Touch& touch, Vector2 worldPosition) {
    activeDrags.erase(touch.finger);
    if (Input::IsOverUi(touch.position)) return;
    const auto hit = Physics::UnderScreen(touch.position, *gameCamera);
    if (auto tile = hit ? hit->GetObject()->Get<WordBuildLetterTile>() : nullptr) {
        tile->HandleTouchDown();
        activeDrags[touch.finger] = {.tile = tile, .touchedAt = touch.position};
        return activeDrags[touch.finger].AppendSample(worldPosition);
    }
    HapticService::LightTap();
    if (auto tappable = hit ? hit->GetObject()->Get<ITappable>() : nullptr)
        tappable->HandleTap(worldPosition);
}

void WordBuildTouchManager::GoOn(const Touch& touch, Vector2 worldPosition) {
    const auto found = activeDrags.find(touch.finger);
    if (found == activeDrags.end()) return;
    ActiveDrag& drag = found->second;
    const bool isOver = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
    drag.AppendSample(worldPosition);
    drag.hasMoved |= Input::HasLeft(drag.touchedAt, touch.position);
    if (drag.tile && drag.hasMoved && !isOver) drag.tile->HandleTouchDrag(worldPosition);
    if (!isOver) return;
    if (drag.tile)
        drag.tile->HandleTouchUp(touch.phase == TouchPhase::Ended ? drag.ComputeVelocity() : Vector2());
    activeDrags.erase(touch.finger);
}

void WordBuildTouchManager::ActiveDrag::AppendSample(Vector2 worldPosition) {
    constexpr size_t mostSamples = 6;
    samples.push_back({worldPosition, Clock::Time()});
    if (samples.size() > mostSamples) samples.erase(samples.begin());
}

Vector2 WordBuildTouchManager::ActiveDrag::ComputeVelocity() const {
    constexpr double window = 0.05; // seconds
    const Sample& last = samples.back();
    const Sample& first =
        *std::ranges::find_if(samples, [&](auto& sample) { return sample.time >= last.time - window; });
    const double seconds = last.time - first.time;
    return seconds > 0 ? (last.worldPosition - first.worldPosition) / float(seconds) : Vector2();
}
