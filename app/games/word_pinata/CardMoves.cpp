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

void AnswerWingRotation::Frame() {
    constexpr float RotationFactor = 10, MaxRotation = 30, Speed = 2;
    if (!leftWing || !rightWing) return;
    const float angle = std::clamp(body->velocity.y * RotationFactor, -MaxRotation, MaxRotation);
    const auto turn = [](Object& wing, float to) {
        const float now = wing.LocalRotation(), way = WrapAngle(to - now + 180) - 180;
        wing.SetLocalRotation(now + way * SmoothingFactor(Speed));
    };
    turn(*leftWing, -angle);
    turn(*rightWing, angle);
}

void NudgeOnCollision::FixedFrame() {
    constexpr float Width = 5.5f, Height = 3, Speed = 5;
    for (auto& other : Scenes::FindAll<WordRenderer>()) {
        const Vector2 way = (GetObject()->Position() - other->GetObject()->Position()).Flat();
        const bool isCovered = way.x != 0 && std::abs(way.x) < Width && std::abs(way.y) < Height;
        if (isCovered) GetObject()->localPosition.x += std::copysign(Speed * float(Clock::FixedStep), way.x);
    }
}
