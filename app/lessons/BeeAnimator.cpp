#include "app/lessons/BeeAnimator.h"

#include "engine/base/Clock.h"

#include <numbers>

COMPONENT(BeeAnimator)

// In points, seconds and degrees.
static constexpr float Speed = 125, LeftTurnX = -450, RightTurnX = 1250, FollowDistance = 40;
static constexpr float Amplitude = 10, Frequency = 0.75f;
static constexpr float FlapAngle = 10, FlapFrequency = 3, RestingWingAngle = -20;
static constexpr double TakeOffDelay = 2.5;
static constexpr float DaddyDelay = 0.32f; // keeps the two bees from bobbing in step

void BeeAnimator::StartBees() {
    if (isAnimating || !takeOff.IsOver()) return;
    uiDocument->Root()->Q("GrownupGuideBackground")->SetDisplayed(true);
    elapsedTime = 0;
    Fly(); // places the bees where they'll take off
    takeOff = After(TakeOffDelay, [this] { isAnimating = true; });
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
    constexpr float width = RightTurnX - LeftTurnX;
    const float distance = std::fmod(elapsedTime * Speed, 2 * width); // since they last turned at the right
    const bool fliesRight = distance >= width; // distance - width is how far they've flown back
    const float childX = fliesRight ? LeftTurnX + distance - width : RightTurnX - distance;
    const float daddyX = fliesRight ? childX - FollowDistance : childX + FollowDistance;
    uiDocument->Root()->Q("GrownupGuideBackground")->SetClass("bees--turned", fliesRight);
    // The time only determines how a bee bobs up and down and flaps its wings.
    PlaceBee("ChildBee", childX, elapsedTime);
    PlaceBee("DaddyBee", daddyX, elapsedTime - DaddyDelay);
}

void BeeAnimator::PlaceBee(const std::string& bee, float x, float seconds) const {
    const auto wave = [&](float frequency) { // between -1 and 1
        return std::sin(2 * std::numbers::pi_v<float> * frequency * seconds);
    };
    const auto root = uiDocument->Root();
    if (auto body = root->Q(bee + "Container")) body->SetOffset({x, Amplitude * wave(Frequency), 0});
    const float wingAngle = RestingWingAngle + FlapAngle * wave(FlapFrequency);
    if (auto wing = root->Q(bee + "LeftWing")) wing->SetRotation(wingAngle);
    if (auto wing = root->Q(bee + "RightWing")) wing->SetRotation(-wingAngle);
}
