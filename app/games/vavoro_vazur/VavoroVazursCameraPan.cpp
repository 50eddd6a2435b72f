#include "app/games/vavoro_vazur/VavoroVazursCameraPan.h"

#include "app/game_kit/CameraMoves.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/games/vavoro_vazur/VavoroVazursGameManager.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/WorldHits.h"
#include "engine/input/Input.h"
#include "engine/input/ScrollMotion.h"

COMPONENT(VavoroVazursCameraPan)

void VavoroVazursCameraPan::Fields(Archive& archive) {
    EACH_FIELD(archive, leftBoundary, rightBoundary, leftScreenBoundary, rightScreenBoundary);
}

void VavoroVazursCameraPan::Started() {
    camera = GetObject()->Get<Camera>();
    panTarget = lastX = beforeLastX = GetObject()->Position().x;
    Input::WheelTurned.Add(*this, [this](Vector2 way) {
        if (allowCameraMovement) panTarget += ScrollMotion::Sideways(way) * camera->UnitsPerPixel();
    });
    const auto game = VavoroVazursGameManager::I();
    game->OnGameStateChange.Add(*this, [this] { FollowGameState(); });
    game->OnCharacterLetterBeingDragged.Add(*this, [this](Ref<LetterCharacter> letter) {
        carried = letter;
        fingers.Clear();
    });
    game->OnCharacterLetterNotBeingDragged.Add(*this, [this] { carried = nullptr; });
    FollowGameState(); // in case the game has already started
}

void VavoroVazursCameraPan::FollowGameState() {
    allowCameraMovement = VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Normal;
    if (!allowCameraMovement) fingers.Clear();
    // Otherwise a letter held beside the cloud would lure it, and the view with it, out of the valley.
    GetObject()->Get<CameraFollow>()->SetEnabled(allowCameraMovement);
}

void VavoroVazursCameraPan::SetPanToTarget(Ref<Object> lookatObj) { panToTgt = lookatObj; }

float VavoroVazursCameraPan::HalfWidth() const { return camera->halfHeight * camera->Aspect(); }

// --- Choosing a target ---

void VavoroVazursCameraPan::Frame() {
    if (!allowCameraMovement) return;
    FollowFingers();
    if (panToTgt) return PanToTarget();
    if (carried) PanAtEdge();
    KeepInside(fingers.Leader() == DragFingers::Nobody ? 0 : EdgeOverdrag);
}

// A finger on something draggable doesn't pan the view.
static bool IsOnThingToDrag(Vector2 screenPoint) {
    const Ref<Object> hit = WorldHits::Topmost(screenPoint);
    return hit && hit->GetInParents<DragHandler>();
}

void VavoroVazursCameraPan::FollowFingers() {
    fingerOnScreen = false;
    for (const Touch& touch : Input::Touches()) {
        fingerOnScreen |= !touch.IsOver();
        const bool isNew = touch.phase == TouchPhase::Began && !carried;
        if (isNew && !Input::IsOverUi(touch.position) && !IsOnThingToDrag(touch.position))
            fingers.Take(touch.finger, touch.position);
        if (fingers.Follow(touch.finger, touch.position))
            panTarget -= fingers.Step().x * camera->UnitsPerPixel() * PanSpeed;
        if (touch.IsOver()) fingers.Remove(touch.finger);
    }
}

void VavoroVazursCameraPan::PanAtEdge() {
    const float away = carried->GetObject()->Position().x - GetObject()->Position().x;
    if (std::abs(away) < HalfWidth() - EdgeTolerance) return;
    panTarget += std::copysign(EdgePanVelocity * float(Clock::FrameLength()), away);
}

void VavoroVazursCameraPan::PanToTarget() {
    panTarget = panToTgt->Position().x;
    KeepInside(0);
    if (std::abs(panTarget - GetObject()->Position().x) > 0.5f) return;
    panToTgt = nullptr;
    OnCameraPanToTargetComplete(true);
}

void VavoroVazursCameraPan::KeepInside(float overdrag) {
    const float room = HalfWidth() - overdrag;
    panTarget = std::clamp(panTarget, leftBoundary + room, rightBoundary - room);
}

// --- Moving the camera ---

float VavoroVazursCameraPan::SmoothApproach(float pastPosition, float pastTargetPosition,
                                            float targetPosition, float speed, float deltaTime) {
    const float way = speed * deltaTime, lag = (targetPosition - pastTargetPosition) / way;
    return targetPosition - lag + (pastPosition - pastTargetPosition + lag) * std::exp(-way);
}

void VavoroVazursCameraPan::LateFrame() {
    const float seconds = float(Clock::FrameLength());
    if (seconds <= 0) return;
    Vector3 place = GetObject()->Position();
    // Something else may have moved the camera in the meantime; pan on from there.
    const float moved = place.x - lastX;
    panTarget += moved;
    beforeLastX += moved;
    if (allowCameraMovement && fingerOnScreen) {
        const float x = SmoothApproach(place.x, beforeLastX, panTarget, CameraFollowFingerSpeed, seconds);
        fingerDragVel = (x - place.x) / seconds;
        beforeLastX = std::exchange(place.x, x);
    } else if (allowCameraMovement) {
        constexpr float SmoothTime = 0.3f, Slowness = 0.45f; // keeps gliding, then settles slowly
        beforeLastX = place.x;
        place.x = SmoothDamp(place.x, panTarget, fingerDragVel, SmoothTime, Slowness * seconds);
    }
    lastX = place.x;
    GetObject()->SetPosition(place);
    for (auto& [edge, side] : {std::pair(leftScreenBoundary, -1.f), {rightScreenBoundary, 1.f}})
        edge->SetPosition({place.x + side * HalfWidth(), edge->Position().y});
}
