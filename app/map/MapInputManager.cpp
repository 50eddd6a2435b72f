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
    Input::WheelTurned.Add(*this, [this](Vector2 way) {
        if (!inputDisabled && !scrollingDisabled)
            cameraManager->ScrollBy(-way.y * mainCamera->UnitsPerPixel());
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
    if (auto held = std::exchange(info.InputReceiver, nullptr)) held->ReleaseHold();
}

void MapInputManager::Frame() {
    if (inputDisabled || Input::Touches().empty()) return;
    for (const Touch& touch : Input::Touches()) {
        if (touchInfos.size() <= size_t(touch.finger)) touchInfos.resize(size_t(touch.finger) + 1);
        Follow(touch, touchInfos[size_t(touch.finger)]);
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
        info.IgnoreThisTouch = !touch.IsOver();
        return;
    }
    const bool isCancelled = touch.phase == TouchPhase::Cancelled;
    // Another finger may scroll the map away from under a resting thumb.
    const float moved = std::max((touch.position - info.InitTouchPos).Length() * mainCamera->UnitsPerPixel(),
                                 std::abs(scrolled - info.InitScrolled));
    if (isCancelled || moved > DragThreshold) Release(info);
    if (!isCancelled) Scroll(touch); // a quick finger can move and lift in the same frame
    if (!touch.IsOver()) return;
    fingers.Remove(touch.finger);
    if (auto tapped = std::exchange(info.InputReceiver, nullptr)) tapped->TapUp({world, 0});
}

void MapInputManager::Begin(const Touch& touch, TouchInfo& info, Vector2 world) {
    const bool isCovered = MapCover::IsThere() && activeLayer == DefaultLayerName;
    info = {.IgnoreThisTouch = isCovered || Input::IsOverUi(touch.position),
            .InitTouchPos = touch.position,
            .InitScrolled = scrolled};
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
    const float before = cameraManager->Height();
    cameraManager->DragCamera(-fingers.Step().y * mainCamera->UnitsPerPixel());
    scrolled += cameraManager->Height() - before;
}
