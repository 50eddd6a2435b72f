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
    panTarget = xBeforeLastStep = xAfterLastStep = GetObject()->Position().x;
    Input::WheelTurned.Add(*this, [this](Vector2 distance) {
        if (allowCameraMovement) panTarget += ScrollMotion::Sideways(distance) * camera->UnitsPerPixel();
    });
    const auto game = VavoroVazursGameManager::I();
    game->OnGameStateChange.Add(*this, [this] { FollowGameState(); });
    game->OnCharacterLetterBeingDragged.Add(*this, [this](Ref<LetterCharacter> letter) {
        carriedLetter = letter;
        fingers.Clear(); // while a letter is carried, no finger pans the view
    });
    game->OnCharacterLetterNotBeingDragged.Add(*this, [this] { carriedLetter = nullptr; });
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
    if (carriedLetter) PanAtEdge();
    KeepTargetInside(fingers.Leader() == DragFingers::Nobody ? 0 : EdgeOverdrag);
}

// A finger on something draggable doesn't pan the view.
static bool IsOnThingToDrag(Vector2 screenPoint) {
    const Ref<Object> hit = WorldHits::Topmost(screenPoint);
    return hit && hit->GetInParents<DragHandler>();
}

bool VavoroVazursCameraPan::StartsPanning(const Touch& touch) const {
    return touch.phase == TouchPhase::Began && !carriedLetter && !Input::IsOverUi(touch.position) &&
           !IsOnThingToDrag(touch.position);
}

void VavoroVazursCameraPan::FollowFingers() {
    fingerOnScreen = false;
    for (const Touch& touch : Input::Touches()) {
        if (!touch.IsOver()) fingerOnScreen = true;
        if (StartsPanning(touch)) fingers.AddAndLeadIfFirst(touch.finger, touch.position);
        const bool isLeader = fingers.Follow(touch.finger, touch.position);
        if (isLeader) panTarget -= fingers.Step().x * camera->UnitsPerPixel() * PanSpeed;
        if (touch.IsOver()) fingers.Remove(touch.finger);
    }
}

void VavoroVazursCameraPan::PanAtEdge() {
    const float offset = carriedLetter->GetObject()->Position().x - GetObject()->Position().x;
    const bool isNearEdge = std::abs(offset) >= HalfWidth() - EdgeTolerance;
    if (isNearEdge) panTarget += std::copysign(EdgePanVelocity * float(Clock::FrameLength()), offset);
}

void VavoroVazursCameraPan::PanToTarget() {
    constexpr float near = 0.5f;
    panTarget = panToTgt->Position().x;
    KeepTargetInside(/*overdrag*/ 0);
    if (std::abs(panTarget - GetObject()->Position().x) > near) return;
    panToTgt = nullptr;
    OnCameraPanToTargetComplete(true);
}

void VavoroVazursCameraPan::KeepTargetInside(float overdrag) {
    const float distance = HalfWidth() - overdrag; // from the ends to the middle of the view
    panTarget = std::clamp(panTarget, leftBoundary + distance, rightBoundary - distance);
}

// --- Moving the camera ---

float VavoroVazursCameraPan::SmoothApproach(float pastPosition, float pastTargetPosition,
                                            float targetPosition, float speed, float deltaTime) {
    const float decay = speed * deltaTime;
    // A follower of a target that moves evenly settles at a fixed distance behind the target.
    const float lag = (targetPosition - pastTargetPosition) / decay;
    // How far the follower was from where it would settle. The deviation fades exponentially.
    const float pastDeviation = pastPosition - pastTargetPosition + lag;
    return targetPosition - lag + pastDeviation * std::exp(-decay);
}

void VavoroVazursCameraPan::LateFrame() {
    const float seconds = float(Clock::FrameLength());
    if (seconds <= 0) return;
    Vector3 position = GetObject()->Position();
    // Something else may have moved the camera since the last frame. The pan's positions shift along, so that
    // the pan goes on from there at the same speed.
    const float movementByOthers = position.x - xAfterLastStep;
    panTarget += movementByOthers;
    xBeforeLastStep += movementByOthers;
    if (allowCameraMovement) {
        const float x = position.x;
        position.x = NextX(x, seconds);
        xBeforeLastStep = x;
    }
    xAfterLastStep = position.x;
    GetObject()->SetPosition(position);
    MoveScreenBoundaries(position.x);
}

void VavoroVazursCameraPan::MoveScreenBoundaries(float cameraX) {
    leftScreenBoundary->SetPosition({cameraX - HalfWidth(), leftScreenBoundary->Position().y});
    rightScreenBoundary->SetPosition({cameraX + HalfWidth(), rightScreenBoundary->Position().y});
}

float VavoroVazursCameraPan::NextX(float x, float seconds) {
    if (fingerOnScreen) {
        // SmoothApproach expects the target's past position. Getting the view's own past position instead
        // makes the view follow more gently.
        const float next = SmoothApproach(x, xBeforeLastStep, panTarget, CameraFollowFingerSpeed, seconds);
        fingerDragVel = (next - x) / seconds;
        return next;
    }
    // After a drag, the view glides on until it reaches panTarget. SmoothDamp runs in slow motion, so the
    // view starts at only part of its former speed and takes longer to stop.
    constexpr float SmoothTime = 0.3f, TimeScale = 0.45f;
    return SmoothDamp(x, panTarget, fingerDragVel, SmoothTime, TimeScale * seconds);
}
