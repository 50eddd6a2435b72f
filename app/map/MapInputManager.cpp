#include "app/map/MapInputManager.h"

#include "app/map/MapCameraManager.h"
#include "engine/input/ScrollMotion.h"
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
    for (TouchInfo& info : touchInfos) {
        info.IgnoreThisTouch = true;
        info.Dragging = false;
        Release(info);
    }
}

void MapInputManager::Release(TouchInfo& info) {
    if (auto held = std::exchange(info.InputReceiver, nullptr)) held->ReleaseHold();
}

void MapInputManager::Frame() {
    if (inputDisabled || Input::Touches().empty()) return;
    bool isDragged = false;
    for (const Touch& touch : Input::Touches()) {
        if (touchInfos.size() <= size_t(touch.finger)) touchInfos.resize(size_t(touch.finger) + 1);
        Follow(touch, touchInfos[size_t(touch.finger)]);
        if (inputDisabled) return; // the tapped thing may have switched input off
        const TouchInfo& info = touchInfos[size_t(touch.finger)];
        isDragged |= info.Dragging && !info.IgnoreThisTouch && !scrollingDisabled;
    }
    if (isDragged)
        cameraManager->StartDragging();
    else
        cameraManager->StopDragging();
}

void MapInputManager::Follow(const Touch& touch, TouchInfo& info) {
    const Vector2 world = mainCamera->ScreenToWorld(touch.position).Flat();
    if (touch.phase == TouchPhase::Began) return Begin(touch, info, world);
    if (info.IgnoreThisTouch) {
        info.IgnoreThisTouch = !touch.IsOver();
        return;
    }
    // A quick finger moves and lifts in one frame.
    if (touch.phase != TouchPhase::Cancelled) Move(touch, info);
    if (!touch.IsOver()) return;
    info.Dragging = false;
    if (touch.phase == TouchPhase::Cancelled) return Release(info);
    if (auto tapped = std::exchange(info.InputReceiver, nullptr)) tapped->TapUp({world, 0});
}

void MapInputManager::Begin(const Touch& touch, TouchInfo& info, Vector2 world) {
    info = {.IgnoreThisTouch = Input::IsOverUi(touch.position),
            .PrevTouchPos = touch.position,
            .InitTouchPos = touch.position};
    if (info.IgnoreThisTouch) return;
    if (!scrollingDisabled) cameraManager->DragCamera(0);
    auto hit = Physics::At(world, {activeLayer});
    if (!hit) return;
    info.InputReceiver = hit->GetObject()->GetInParents<MapInputReceiver>();
    if (auto tapped = info.InputReceiver) tapped->TapDown({world, 0});
}

void MapInputManager::Move(const Touch& touch, TouchInfo& info) {
    if (!info.Dragging || scrollingDisabled) {
        if ((touch.position - info.InitTouchPos).Length() > ScrollMotion::LongestSlip()) {
            Release(info);
            info.Dragging = !scrollingDisabled;
        }
    } else {
        cameraManager->DragCamera((info.PrevTouchPos.y - touch.position.y) * mainCamera->UnitsPerPixel());
    }
    info.PrevTouchPos = touch.position;
}
