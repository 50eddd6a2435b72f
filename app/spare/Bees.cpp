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

void Bees::Flutter(const Flight& flight, bool risesFirst) {
    constexpr float LeftWingShare = 0.6f; // the left wing turns less than the right one
    Flap(flight.leftWing, flight.turn * -LeftWingShare, flight.turnTime);
    Flap(flight.rightWing, flight.turn, flight.turnTime);
    // The bee swings around a height of 0.
    const float firstHeight = risesFirst ? flight.rise : -flight.rise;
    BackAndForth(ObjectTweens::LocalPosition(flight.bee, &Vector3::y, firstHeight, flight.riseTime)
                     .SetEase(Ease::InOutQuad),
                 ObjectTweens::LocalPosition(flight.bee, &Vector3::y, -firstHeight, flight.riseTime)
                     .SetEase(Ease::InOutQuad));
}

void Bees::Started() {
    Flutter(child, /*risesFirst*/ true);
    Flutter(dad, /*risesFirst*/ false);
    Sequence flight;
    constexpr float Left = -1, Right = 1;
    const float firstDirection = alternate ? Left : Right;
    for (const float direction : {firstDirection, -firstDirection})
        flight
            // The pictures face left. For a flight to the right, a scale of -1 mirrors them.
            .Call([this, direction] { GetObject()->localScale.x = -direction; })
            .Then(ObjectTweens::LocalPosition(GetObject(), &Vector3::x, direction * beeFlyingDistance,
                                              beeFlyingTime)
                      .SetEase(Ease::Linear));
    flight.SetLoops(Tween::Endless).SetOwner(*this);
}
