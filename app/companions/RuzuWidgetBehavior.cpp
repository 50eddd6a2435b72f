#include "app/companions/RuzuWidgetBehavior.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/companions/CardDistributionUtil.h"
#include "app/companions/SuggestedActivitiesUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <fmt/core.h>

COMPONENT(RuzuWidgetBehavior)

using enum RuzuLoopAnimation;

static const std::vector IdleAnimationPool{Peekaboo, Wave, Yes, Laugh, Observe, Laugh},
    PanelInteractionAnimationPool{Wave, Yes, Laugh, Observe, Laugh};

void RuzuWidgetBehavior::Fields(Archive& archive) {
    EACH_FIELD(archive, idleDelayRangeSeconds, panelInteractionDebounceSeconds);
}

void RuzuWidgetBehavior::Created() {
    figure = GetObject()->Get<Figure>();
    responses = {.pool = PanelInteractionAnimationPool};
    SetPeekabooEnabled(true);
}

void RuzuWidgetBehavior::FireTrigger(const char* name) {
    if (!figure->Fire(name)) Log::Warning("[RuzuWidgetBehavior] Unable to find Ruzu trigger {}", name);
}

// --- Cards ---

void RuzuWidgetBehavior::SetEnableCard(int slot, bool on) {
    figure->SetSwitch(fmt::format("enableCard0{}", slot), on);
}

void RuzuWidgetBehavior::SetCardColor(int slot, Color color) {
    figure->SetColor(fmt::format("card0{}Color", slot), color);
}

void RuzuWidgetBehavior::SetCardColorsFromActivities(
    const std::vector<IndexedSuggestedActivity>& activities) {
    const int count = int(activities.size());
    for (int slot : CardDistributionUtil::GetHiddenSlots(count)) SetEnableCard(slot, false);
    for (int i = 0; i < count; ++i) {
        const auto& activity = activities[size_t(i)];
        const int slot = CardDistributionUtil::GetSlotForActivity(i, count);
        SetEnableCard(slot, true);
        SetCardColor(slot, SuggestedActivitiesUtil::GetSuggestedActivityCardColor(activity.activityInfo,
                                                                                  activity.derivedTaskType));
    }
}

// --- Idle animations ---

void RuzuWidgetBehavior::SetIdleLoopEnabled(bool on) {
    if (isIdleLoopEnabled == on) return;
    isIdleLoopEnabled = on;
    RestartIdleLoop();
}

void RuzuWidgetBehavior::RestartIdleLoop() {
    idleLoop.Stop();
    if (isIdleLoopEnabled) idleLoop = Start(RunIdleLoop());
}

Routine RuzuWidgetBehavior::RunIdleLoop() {
    for (;;) {
        co_await Seconds(Random::Range(idleDelayRangeSeconds.x, idleDelayRangeSeconds.y));
        co_await Until([this] { return Clock::UnscaledTime() >= suppressedUntil; });
        PlayNext(idleAnimations);
    }
}

void RuzuWidgetBehavior::SetPeekabooEnabled(bool on) {
    // The animations for taps are the same, but without Peekaboo.
    idleAnimations = {.pool = on ? IdleAnimationPool : PanelInteractionAnimationPool};
}

void RuzuWidgetBehavior::SuppressAmbientAnimationsFor(double seconds) {
    suppressedUntil = std::max(suppressedUntil, Clock::UnscaledTime() + seconds);
    RestartIdleLoop();
}

bool RuzuWidgetBehavior::TryTriggerPanelInteractionAnimation() {
    if (Clock::UnscaledTime() < suppressedUntil) return false;
    PlayNext(responses);
    SuppressAmbientAnimationsFor(panelInteractionDebounceSeconds);
    return true;
}

void RuzuWidgetBehavior::Refill(ShuffledAnimations& animations) const {
    auto& remaining = animations.remaining;
    remaining = animations.pool;
    // Shuffles until no animation would be played twice in a row.
    bool hasRepetition = true;
    while (hasRepetition) {
        CollectionExtensions::Shuffle(remaining);
        const auto& first = remaining.back(); // PlayNext takes animations from the end
        const bool hasEqualNeighbors = std::ranges::adjacent_find(remaining) != remaining.end();
        hasRepetition = first == previousAnimation || hasEqualNeighbors;
    }
}

void RuzuWidgetBehavior::PlayNext(ShuffledAnimations& animations) {
    if (animations.remaining.empty()) Refill(animations);
    const RuzuLoopAnimation next = animations.remaining.back();
    animations.remaining.pop_back();
    previousAnimation = next;
    switch (next) {
    case Peekaboo:
        return TriggerPeekaboo();
    case Wave:
        return TriggerWave();
    case Yes:
        return TriggerNodYes();
    case Laugh:
        if (Random::Value() < 0.5f) return TriggerLaugh00();
        return TriggerLaugh01();
    case Observe:
        return TriggerObserve();
    }
}
