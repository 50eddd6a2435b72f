#include "app/lessons/BeeAnimator.h"

#include "engine/base/Clock.h"

#include <numbers>

COMPONENT(BeeAnimator)

// In points, seconds and degrees.
static constexpr float Speed = 125, LeftTurnX = -450, RightTurnX = 1250, FollowDistance = 40;
static constexpr float Amplitude = 10, Frequency = 0.75f, FlapFrequency = 3, FlapAngle = 10, WingStart = 20;
static constexpr double Rest = 2.5;
static constexpr float DaddyDelay = 0.32f;

void BeeAnimator::StartBees() {
    if (isAnimating || !takeOff.IsOver()) return;
    uiDocument->Root()->Q("GrownupGuideBackground")->SetDisplayed(true);
    elapsedTime = 0;
    Fly();
    takeOff = After(Rest, [this] { isAnimating = true; });
}

void BeeAnimator::StopBees() {
    takeOff.Stop();
    takeOff = {};
    isAnimating = false;
    if (auto root = uiDocument->Root()) root->Q("GrownupGuideBackground")->SetDisplayed(false);
}

void BeeAnimator::Frame() {
    if (!isAnimating) return;
    elapsedTime += float(Clock::FrameLength());
    Fly();
}

// Flies left, then back to the right, and so on.
void BeeAnimator::Fly() {
    constexpr float way = RightTurnX - LeftTurnX;
    const float flown = std::fmod(elapsedTime * Speed, 2 * way);
    const bool goesRight = flown >= way;
    const float x = goesRight ? LeftTurnX + flown - way : RightTurnX - flown;
    uiDocument->Root()->Q("GrownupGuideBackground")->SetClass("bees--turned", goesRight);
    Place("ChildBee", x, elapsedTime);
    Place("DaddyBee", x + (goesRight ? -FollowDistance : FollowDistance), elapsedTime - DaddyDelay);
}

void BeeAnimator::Place(const std::string& bee, float x, float seconds) const {
    const auto swing = [&](float frequency) {
        return std::sin(2 * std::numbers::pi_v<float> * frequency * seconds);
    };
    const auto root = uiDocument->Root();
    if (auto body = root->Q(bee + "Container")) body->SetOffset({x, Amplitude * swing(Frequency), 0});
    const float flap = FlapAngle * swing(FlapFrequency) - WingStart;
    if (auto wing = root->Q(bee + "LeftWing")) wing->SetRotation(flap);
    if (auto wing = root->Q(bee + "RightWing")) wing->SetRotation(-flap);
}
