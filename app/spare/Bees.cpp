#include "app/spare/Bees.h"

#include "engine/motion/ObjectTweens.h"

COMPONENT(Bees)

void Bees::Fields(Archive& archive) {
    EACH_FIELD(archive, child, dad, alternate, beeFlyingTime, beeFlyingDistance);
}

void Bees::BackAndForth(const Tween& there, const Tween& back) {
    Sequence().Then(there).Then(back).SetLoops(Tween::Endless).SetOwner(*this);
}

void Bees::Flap(const Ref<Object>& wing, float turn, float seconds) {
    BackAndForth(ObjectTweens::LocalRotation(wing, turn, seconds).SetEase(Ease::InQuad),
                 ObjectTweens::LocalRotation(wing, -turn, seconds).SetEase(Ease::OutQuad));
}

void Bees::Flutter(const Flight& flight, bool isFirstUp) {
    Flap(flight.leftWing, flight.turn * -0.6f, flight.turnTime);
    Flap(flight.rightWing, flight.turn, flight.turnTime);
    const float first = isFirstUp ? flight.rise : -flight.rise;
    BackAndForth(
        ObjectTweens::LocalPosition(flight.bee, &Vector3::y, first, flight.riseTime).SetEase(Ease::InOutQuad),
        ObjectTweens::LocalPosition(flight.bee, &Vector3::y, -first, flight.riseTime)
            .SetEase(Ease::InOutQuad));
}

void Bees::Started() {
    Flutter(child, /*isFirstUp*/ true);
    Flutter(dad, /*isFirstUp*/ false);
    Sequence flight;
    const float first = alternate ? 1 : -1;
    for (const float direction : {first, -first})
        flight
            .Call([this, direction] { GetObject()->localScale.x = direction; }) // they face forwards
            .Then(ObjectTweens::LocalPosition(GetObject(), &Vector3::x, -direction * beeFlyingDistance,
                                              beeFlyingTime)
                      .SetEase(Ease::Linear));
    flight.SetLoops(Tween::Endless).SetOwner(*this);
}
