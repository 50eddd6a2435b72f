#include "app/games/vavoro_vazur/LetterPlaces.h"

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"

COMPONENT(LetterSpawnPoint)
COMPONENT(WanderPoint)

void LetterSpawnPoint::Fields(Archive& archive) { EACH_FIELD(archive, spawnPositionType, weight, reuseTime); }

void LetterSpawnPoint::Frame() {
    reuseTimer = std::max(reuseTimer - float(Clock::FrameLength()), 0.f);
    StayBesideScreen();
}

void LetterSpawnPoint::StayBesideScreen() {
    if (spawnPositionType != SpawnPointType::OffScreen) return;
    const bool isLeft = GetObject()->localPosition.x < 0;
    const float edge = Camera::Main()->ViewToWorld({isLeft ? 0.f : 1.f, 0}).x;
    Vector3 position = GetObject()->Position();
    position.x = isLeft ? edge - DistanceFromEdge : edge + DistanceFromEdge;
    GetObject()->SetPosition(position);
}
