// Bees: a big one and a small one that fly across the page and back.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class Bees : public Script {
public:
    void Fields(Archive& archive) override;

private:
    struct Flight { // of a single bee
        Ref<Object> bee, leftWing, rightWing;
        float turn = 0, turnTime = 0; // of its wings, in degrees
        float rise = 0, riseTime = 0; // up and down
        FIELDS(bee, leftWing, rightWing, turn, turnTime, rise, riseTime)
    };
    void Started() override;
    void Flap(const Ref<Object>& wing, float turn, float seconds);
    void Flutter(const Flight& flight, bool risesFirst);
    void BackAndForth(const Tween& there, const Tween& back);

    Flight child{.turn = 10, .turnTime = 0.06f, .rise = 20, .riseTime = 0.6f},
        dad{.turn = 15, .turnTime = 0.08f, .rise = 45, .riseTime = 0.6f};
    bool alternate = true; // whether the bees fly to the left first
    float beeFlyingTime = 7, beeFlyingDistance = 1940;
};
