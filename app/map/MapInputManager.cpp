#include "app/map/MapInputManager.h"

#include "app/map/MapCameraManager.h"
#include "app/map_pages/MapCover.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"

COMPONENT(MapInputManager)

void MapInputManager::Fields(Archive& archive) { EACH_FIELD(archive, cameraManager); }

void MapInputManager::Created() {
    mainCamera = Camera::Main();
    Input::SetMultiTouch(true);
    Input::WheelTurned.Add(*this, [this](Vector2 distance) {
        if (!inputDisabled && !scrollingDisabled)
            cameraManager->ScrollBy(-distance.y * mainCamera->UnitsPerPixel());
    });
}

void MapInputManager::DisableInput() {
    inputDisabled = true;
    DropAllTouches();
    cameraManager->StopDragging();
}

void MapInputManager::DropAllTouches() {
    fingers.Clear();
    for (TouchInfo& info : touchInfos) {
        info.IgnoreThisTouch = true;
        ReleaseReceiver(info);
    }
}

void MapInputManager::ReleaseReceiver(TouchInfo& info) {
    const auto receiver = std::exchange(info.InputReceiver, nullptr);
    if (receiver) receiver->ReleaseHold();
}

void MapInputManager::Frame() {
    if (inputDisabled || Input::Touches().empty()) return;
    for (const Touch& touch : Input::Touches()) {
        const auto finger = size_t(touch.finger);
        if (finger >= touchInfos.size()) touchInfos.resize(finger + 1);
        Follow(touch, touchInfos[finger]);
        if (inputDisabled) return; // the tapped object may have disabled input
    }
    if (fingers.Leader() == DragFingers::Nobody || scrollingDisabled)
        cameraManager->StopDragging();
    else
        cameraManager->StartDragging();
}

void MapInputManager::Follow(const Touch& touch, TouchInfo& info) {
    const Vector2 world = mainCamera->ScreenToWorld(touch.position).Flat();
    if (touch.phase == TouchPhase::Began) return Begin(touch, info, world);
    if (info.IgnoreThisTouch) { // the finger isn't in `fingers`, and has no receiver
        if (touch.IsOver()) info.IgnoreThisTouch = false;
        return;
    }

    const bool isCancelled = touch.phase == TouchPhase::Cancelled;
    const bool canBeTap = !isCancelled && !HasMoved(touch, info);
    if (!canBeTap) ReleaseReceiver(info); // the object gets a ReleaseHold instead of a TapUp
    // Scrolls even if the finger has just lifted, since a quick one can move and lift in the same frame.
    if (!isCancelled) Scroll(touch);

    if (!touch.IsOver()) return;
    fingers.Remove(touch.finger);
    const auto tapped = std::exchange(info.InputReceiver, nullptr);
    if (tapped) tapped->TapUp({world, 0});
}

bool MapInputManager::HasMoved(const Touch& touch, const TouchInfo& info) const {
    const float fingerDistance = (touch.position - info.InitTouchPos).Length() * mainCamera->UnitsPerPixel();
    // Another finger may scroll the map away from under a resting thumb.
    const float mapDistance = std::abs(scrolledDistance - info.InitScrolledDistance);
    return std::max(fingerDistance, mapDistance) > DragThreshold;
}

void MapInputManager::Begin(const Touch& touch, TouchInfo& info, Vector2 world) {
    // While something covers the map, its objects ignore touches. Gifts respond even then, since they're on a
    // layer of their own.
    const bool isLayerCovered = MapCover::IsMapCovered() && activeLayer == DefaultLayerName;
    info = {.IgnoreThisTouch = isLayerCovered || Input::IsOverUi(touch.position),
            .InitTouchPos = touch.position,
            .InitScrolledDistance = scrolledDistance};
    if (info.IgnoreThisTouch) return;
    fingers.Add(touch.finger, touch.position);
    if (!scrollingDisabled) cameraManager->DragCamera(0); // stops any gliding
    auto hit = Physics::At(world, {activeLayer});
    if (!hit) return;
    info.InputReceiver = hit->GetObject()->GetInParents<MapInputReceiver>();
    if (auto tapped = info.InputReceiver) tapped->TapDown({world, 0});
}

void MapInputManager::Scroll(const Touch& touch) {
    if (!fingers.Follow(touch.finger, touch.position) || scrollingDisabled) return;
    const float previousHeight = cameraManager->Height();
    cameraManager->DragCamera(-fingers.Step().y * mainCamera->UnitsPerPixel());
    // Past an edge, the map moves less than the finger.
    scrolledDistance += cameraManager->Height() - previousHeight;
}
