#include "app/games/word_building/WordBuildCameraDragController.h"

#include "engine/input/Input.h"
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
        if (touch.phase == TouchPhase::Began && IsOnScenery(touch.position) &&
            fingers.Take(touch.finger, touch.position)) {
            Tweens::Stop(*gameCamera->GetObject());
            pulled = {};
        }
        if (fingers.Follow(touch.finger, touch.position)) {
            pulled += fingers.Step();
            const Vector2 way = pulled * gameCamera->UnitsPerPixel() * dragScale;
            gameCamera->GetObject()->localPosition =
                homeLocalPosition + Vector3(Resist(way.x), Resist(way.y));
        }
        if (!touch.IsOver()) continue;
        const bool hasPulled = touch.finger == fingers.Leader() && fingers.HasDragged();
        if (fingers.Remove(touch.finger) && (hasPulled || fingers.IsEmpty())) SpringBack();
    }
}

bool WordBuildCameraDragController::IsOnScenery(Vector2 touch) const {
    const Vector2 place = gameCamera->ScreenToWorld(touch).Flat();
    return !Input::IsOverUi(touch) && !Physics::UnderScreen(touch, *gameCamera) &&
           !tileManager->IsNearAnyTile(place, unslottedTileDeadzone, slottedTileDeadzone);
}

void WordBuildCameraDragController::SpringBack() {
    fingers.Clear(); // a thumb still resting there doesn't hold the view
    ObjectTweens::LocalPosition(gameCamera->GetObject(), homeLocalPosition, snapBackDuration)
        .SetEase(Ease::OutBack);
}

float WordBuildCameraDragController::Resist(float way) const {
    const float beyond = std::abs(way) - softLimit;
    if (beyond <= 0) return way;
    return std::copysign(softLimit * (2 - 1 / (1 + beyond * rubberbandFalloff / softLimit)), way);
}
