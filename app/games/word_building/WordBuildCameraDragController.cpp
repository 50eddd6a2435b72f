#include "app/games/word_building/WordBuildCameraDragController.h"

#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Physics.h"

COMPONENT(WordBuildCameraDragController)

void WordBuildCameraDragController::Fields(Archive& archive) {
    EACH_FIELD(archive, gameCamera, tileManager, dragScale, softLimit, rubberbandFalloff, snapBackDuration,
               unslottedTileDeadzone, slottedTileDeadzone);
}

void WordBuildCameraDragController::Disabled() {
    fingers.Clear();
    if (!gameCamera) return; // the scene is closing
    Tweens::Stop(*gameCamera->GetObject());
    gameCamera->GetObject()->localPosition = homeLocalPosition;
}

void WordBuildCameraDragController::Frame() {
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began && IsOnScenery(touch.position)) AddFinger(touch);
        if (fingers.Follow(touch.finger, touch.position)) PullView();
        if (touch.IsOver()) RemoveFinger(touch);
    }
}

bool WordBuildCameraDragController::IsOnScenery(Vector2 touch) const {
    if (Input::IsOverUi(touch) || Physics::UnderScreen(touch, *gameCamera)) return false;
    const Vector2 worldPosition = gameCamera->ScreenToWorld(touch).Flat();
    return !tileManager->IsNearAnyTile(worldPosition, unslottedTileDeadzone, slottedTileDeadzone);
}

void WordBuildCameraDragController::AddFinger(const Touch& touch) {
    const bool isFirst = fingers.AddAndLeadIfFirst(touch.finger, touch.position);
    if (!isFirst) return;
    Tweens::Stop(*gameCamera->GetObject());
    pulledPixels = {};
}

void WordBuildCameraDragController::PullView() {
    pulledPixels += fingers.Step();
    const Vector2 offset = pulledPixels * gameCamera->UnitsPerPixel() * dragScale;
    gameCamera->GetObject()->localPosition = homeLocalPosition + Vector3(Resist(offset.x), Resist(offset.y));
}

void WordBuildCameraDragController::RemoveFinger(const Touch& touch) {
    const bool hasPulled = touch.finger == fingers.Leader() && fingers.HasDragged();
    const bool wasOnScenery = fingers.Remove(touch.finger);
    if (!wasOnScenery) return;
    if (hasPulled || fingers.IsEmpty()) SpringBack();
}

void WordBuildCameraDragController::SpringBack() {
    fingers.Clear(); // a thumb still resting there doesn't hold the view
    ObjectTweens::LocalPosition(gameCamera->GetObject(), homeLocalPosition, snapBackDuration)
        .SetEase(Ease::OutBack);
}

float WordBuildCameraDragController::Resist(float offset) const {
    const float excess = std::abs(offset) - softLimit;
    if (excess <= 0) return offset;
    // However far the fingers pull, the view stays within twice the soft limit.
    const float distance = softLimit * (2 - 1 / (1 + excess * rubberbandFalloff / softLimit));
    return std::copysign(distance, offset);
}
