#include "app/games/word_building/WordBuildCameraDragController.h"

#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Physics.h"

COMPONENT(WordBuildCameraDragController)

void WordBuildCameraDragController::Fields(Archive& archive) {
    EACH_FIELD(archive, gameCamera, tileManager, dragScale, softLimit, rubberbandFalloff, snapBackDuration,
               unslottedTileDeadzone, slottedTileDeadzone);
}

void WordBuildCameraDragController::Disabled() {
    drag.reset();
    if (!gameCamera) return; // the scene ends
    Tweens::Stop(*gameCamera->GetObject());
    gameCamera->GetObject()->localPosition = homeLocalPosition;
}

void WordBuildCameraDragController::Frame() {
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began)
            Begin(touch);
        else if (drag && drag->finger == touch.finger) {
            if (touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary)
                Move(touch);
            else
                End();
        }
}

void WordBuildCameraDragController::Begin(const Touch& touch) {
    const Vector2 place = gameCamera->ScreenToWorld(touch.position).Flat();
    if (drag || Input::IsOverUi(touch.position) || Physics::UnderScreen(touch.position, *gameCamera) ||
        tileManager->IsNearAnyTile(place, unslottedTileDeadzone, slottedTileDeadzone))
        return;
    Tweens::Stop(*gameCamera->GetObject());
    drag = touch;
}

void WordBuildCameraDragController::Move(const Touch& touch) {
    const Vector2 way = (touch.position - drag->position) * gameCamera->UnitsPerPixel() * dragScale;
    gameCamera->GetObject()->localPosition = homeLocalPosition + Vector3(Resist(way.x), Resist(way.y));
}

void WordBuildCameraDragController::End() {
    drag.reset();
    ObjectTweens::LocalPosition(gameCamera->GetObject(), homeLocalPosition, snapBackDuration)
        .SetEase(Ease::OutBack);
}

float WordBuildCameraDragController::Resist(float way) const {
    const float beyond = std::abs(way) - softLimit;
    if (beyond <= 0) return way;
    return std::copysign(softLimit * (2 - 1 / (1 + beyond * rubberbandFalloff / softLimit)), way);
}
