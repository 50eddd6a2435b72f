#include "app/games/word_pinata/CardMoves.h"

#include "app/games/word_pinata/WordRenderer.h"
#include "engine/base/Clock.h"
#include "engine/base/SmoothingFactor.h"
#include "engine/scene/Scenes.h"

COMPONENT(AnswerWingRotation)
COMPONENT(NudgeOnCollision)

void AnswerWingRotation::Started() {
    leftWing = GetObject()->Find("LeftWing");
    rightWing = GetObject()->Find("RightWing");
    body = GetObject()->Get<Body>();
}

// Turns the wing smoothly, taking the shorter way around.
static void TurnTowards(Object& wing, float angle) {
    constexpr float Speed = 2;
    const float currentAngle = wing.LocalRotation();
    const float difference = WrapAngle(angle - currentAngle + 180) - 180;
    wing.SetLocalRotation(currentAngle + difference * SmoothingFactor(Speed));
}

void AnswerWingRotation::Frame() {
    constexpr float RotationFactor = 10, MaxRotation = 30;
    if (!leftWing || !rightWing) return;
    const float angle = std::clamp(body->velocity.y * RotationFactor, -MaxRotation, MaxRotation);
    TurnTowards(*leftWing, -angle);
    TurnTowards(*rightWing, angle);
}

void NudgeOnCollision::FixedFrame() {
    constexpr float Width = 5.5f, Height = 3, Speed = 5;
    for (auto& other : Scenes::FindAll<WordRenderer>()) {
        const Vector2 offset = (GetObject()->Position() - other->GetObject()->Position()).Flat();
        if (offset.x == 0) continue; // usually this card itself
        const bool overlaps = std::abs(offset.x) < Width && std::abs(offset.y) < Height;
        if (overlaps)
            GetObject()->localPosition.x += std::copysign(Speed * float(Clock::FixedStep), offset.x);
    }
}
