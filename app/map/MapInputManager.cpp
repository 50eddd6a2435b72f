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
        Release(info);
    }
}

void MapInputManager::Release(TouchInfo& info) {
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
    if (info.IgnoreThisTouch) {
        if (touch.IsOver()) info.IgnoreThisTouch = false;
        return;
    }

    const float fingerDistance = (touch.position - info.InitTouchPos).Length() * mainCamera->UnitsPerPixel();
    // Another finger may scroll the map away from under a resting thumb.
    const float mapDistance = std::abs(scrolledDistance - info.InitScrolledDistance);
    const bool hasMoved = std::max(fingerDistance, mapDistance) > DragThreshold;
    const bool isCancelled = touch.phase == TouchPhase::Cancelled;
    if (isCancelled || hasMoved) Release(info); // it isn't a tap
    if (!isCancelled) Scroll(touch);            // a quick finger can move and lift in the same frame

    if (!touch.IsOver()) return;
    fingers.Remove(touch.finger);
    const auto tapped = std::exchange(info.InputReceiver, nullptr);
    if (tapped) tapped->TapUp({world, 0});
}

void MapInputManager::Begin(const Touch& touch, TouchInfo& info, Vector2 world) {
    const bool isCovered = MapCover::IsMapCovered() && activeLayer == DefaultLayerName;
    info = {.IgnoreThisTouch = isCovered || Input::IsOverUi(touch.position),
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
