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
    Input::WheelTurned.Add(*this, [this](Vector2 distance) {
        if (allowCameraMovement) panTarget += ScrollMotion::Sideways(distance) * camera->UnitsPerPixel();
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
    // While nothing keeps the view inside the valley, it doesn't follow the cloud, either: a letter held
    // beside the cloud would lure both of them out.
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
        if (!touch.IsOver()) fingerOnScreen = true;
        const bool startsPanning = touch.phase == TouchPhase::Began && !carried &&
                                   !Input::IsOverUi(touch.position) && !IsOnThingToDrag(touch.position);
        if (startsPanning) fingers.AddAndLeadIfFirst(touch.finger, touch.position);
        if (fingers.Follow(touch.finger, touch.position))
            panTarget -= fingers.Step().x * camera->UnitsPerPixel() * PanSpeed;
        if (touch.IsOver()) fingers.Remove(touch.finger);
    }
}

void VavoroVazursCameraPan::PanAtEdge() {
    const float offset = carried->GetObject()->Position().x - GetObject()->Position().x;
    const bool isNearEdge = std::abs(offset) >= HalfWidth() - EdgeTolerance;
    if (isNearEdge) panTarget += std::copysign(EdgePanVelocity * float(Clock::FrameLength()), offset);
}

void VavoroVazursCameraPan::PanToTarget() {
    constexpr float near = 0.5f;
    panTarget = panToTgt->Position().x;
    KeepInside(0);
    if (std::abs(panTarget - GetObject()->Position().x) > near) return;
    panToTgt = nullptr;
    OnCameraPanToTargetComplete(true);
}

void VavoroVazursCameraPan::KeepInside(float overdrag) {
    const float distance = HalfWidth() - overdrag; // from the ends to the middle of the view
    panTarget = std::clamp(panTarget, leftBoundary + distance, rightBoundary - distance);
}

// --- Moving the camera ---

float VavoroVazursCameraPan::SmoothApproach(float pastPosition, float pastTargetPosition,
                                            float targetPosition, float speed, float deltaTime) {
    const float decay = speed * deltaTime;
    // How far it stays behind a target that keeps moving like this.
    const float lag = (targetPosition - pastTargetPosition) / decay;
    const float pastDeviation = pastPosition - pastTargetPosition + lag;
    return targetPosition - lag + pastDeviation * std::exp(-decay);
}

void VavoroVazursCameraPan::LateFrame() {
    const float seconds = float(Clock::FrameLength());
    if (seconds <= 0) return;
    Vector3 position = GetObject()->Position();
    // Something else may have moved the camera in the meantime; pan on from there.
    const float movementByOthers = position.x - lastX;
    panTarget += movementByOthers;
    beforeLastX += movementByOthers;
    if (allowCameraMovement) {
        const float previousX = position.x;
        position.x = NextX(previousX, seconds);
        beforeLastX = previousX;
    }
    lastX = position.x;
    GetObject()->SetPosition(position);
    leftScreenBoundary->SetPosition({position.x - HalfWidth(), leftScreenBoundary->Position().y});
    rightScreenBoundary->SetPosition({position.x + HalfWidth(), rightScreenBoundary->Position().y});
}

float VavoroVazursCameraPan::NextX(float x, float seconds) {
    if (fingerOnScreen) {
        // The view's own last position stands in for its target's.
        const float next = SmoothApproach(x, beforeLastX, panTarget, CameraFollowFingerSpeed, seconds);
        fingerDragVel = (next - x) / seconds;
        return next;
    }
    constexpr float SmoothTime = 0.3f, Slowness = 0.45f; // keeps gliding, then settles slowly
    return SmoothDamp(x, panTarget, fingerDragVel, SmoothTime, Slowness * seconds);
}
