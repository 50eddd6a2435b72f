#include "app/games/vavoro_vazur/FingerGrip.h"

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"

void FingerGrip::Take(Object& thing, const WorldPointer& pointer) {
    finger = pointer.id;
    place = pointer.screen;
    offset = thing.Position().Flat() - pointer.world;
    speed = {};
}

void FingerGrip::Carry(Object& thing) {
    const Vector3 here = thing.Position();
    const Vector2 next = Camera::Main()->ScreenToWorld(place).Flat() + offset;
    thing.SetPosition({next, here.z});
    constexpr float Freshness = 0.4f; // the share of the newest frame in the speed
    if (Clock::FrameLength() > 0)
        speed = Lerp(speed, (next - here.Flat()) / float(Clock::FrameLength()), Freshness);
}

Vector2 FingerGrip::Fling(float atMost) const {
    return speed.Normalized() * std::min(speed.Length(), atMost);
}
