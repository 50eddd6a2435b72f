#include "app/map/RewardsGiftboxManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/map/MapCameraManager.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/shell/CameraManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundClip.h"

#include <fmt/core.h>

COMPONENT(RewardsGiftboxManager)

using Palette = std::vector<Color>;
static const std::vector<Palette>& Palettes() {
    static const std::vector<Palette> all{
        {Color::Bytes(239, 95, 140), Color::Bytes(239, 95, 207), Color::Bytes(193, 95, 239)},
        {Color::Bytes(95, 239, 161), Color::Bytes(67, 190, 149)},
        {Color::Bytes(253, 215, 130), Color::Bytes(239, 147, 95)},
        {Color::Bytes(95, 204, 239), Color::Bytes(95, 109, 239)}};
    return all;
}

void RewardsGiftboxManager::Fields(Archive& archive) {
    EACH_FIELD(archive, giftboxPrefab, backgroundAnimator, backgroundOverlay, confettiParticles, hintText,
               openClip, cameraManager);
}

void RewardsGiftboxManager::Created() {
    LessonsMapEvents::GiftboxOpened.Add(*this,
                                        [this](const Ref<RewardsGiftbox>& box) { OnGiftboxOpened(box); });
    LessonsMapEvents::CameraResized.Add(*this, [this](float, float maxY) { FitScreen(maxY); });
    FitScreen(cameraManager->MaxY());
}

// Keeps the gifts in the middle, even if the screen changes shape.
void RewardsGiftboxManager::LateFrame() {
    GetObject()->SetPosition({cameraManager->GetObject()->Position().Flat(), 0});
}

void RewardsGiftboxManager::FitScreen(float maxY) {
    hintText->localPosition = {0, HintTextVerticalOffset - maxY, hintText->localPosition.z};
    confettiParticles->GetObject()->localPosition = {0, maxY};
}

std::vector<Vector2> RewardsGiftboxManager::CalculateBoxPositions(size_t count) {
    if (count < 2) return std::vector<Vector2>(count);
    const bool areBoxesSmaller = count >= ScaleDownThreshold; // so they can be closer together
    const float spacing = areBoxesSmaller ? 6.25f : 7;
    const float maxHalfWidth = areBoxesSmaller ? 8.5f : 9.5f;
    const float halfWidth = std::min(spacing * float(count - 1) / 2, maxHalfWidth);
    std::vector<Vector2> positions;
    for (size_t i = 0; i < count; ++i) {
        const float distance = 2 * halfWidth * float(i) / float(count - 1); // from the first box
        positions.push_back({-halfWidth + distance, 0});
    }
    return positions;
}

void RewardsGiftboxManager::BuildGiftboxes(std::vector<RewardsGiftboxInfo> rewards) {
    // Letters and characters come last, since they fly to the map once everything else is in its tab.
    auto fliesToTab = [](const RewardsGiftboxInfo& reward) { return !reward.IsCharacter(); };
    const auto characters = std::ranges::partition(rewards, fliesToTab);
    firstCharacterIndex = size_t(characters.begin() - rewards.begin());

    // Each gift gets a palette of its own, as long as there are enough.
    std::vector<Palette> palettes = Palettes();
    while (palettes.size() < rewards.size())
        palettes.push_back(CollectionExtensions::GetRandomEntry(Palettes()));
    const std::vector<Vector2> positions = CalculateBoxPositions(rewards.size());
    for (size_t i = 0; i < rewards.size(); ++i) {
        const auto giftbox = AddGiftbox(i, rewards.size(), positions[i]);
        const Palette palette = CollectionExtensions::PopRandomListEntry(palettes);
        const Color color = CollectionExtensions::GetRandomEntry(palette);
        giftbox->Initialize(rewards[i], color, SortingOrderOffset + int(i));
    }
    hintText->SetActive(false);
}

Ref<RewardsGiftbox> RewardsGiftboxManager::AddGiftbox(size_t index, size_t count, Vector2 positionInRow) {
    // Every other gift is higher than its neighbors and leans the other way.
    const float zigzag = index % 2 == 0 ? -1 : 1;
    const float height = count == 1 ? 0 : zigzag * Random::Range(0.5f, 1.25f);
    auto box = giftboxPrefab->Instantiate(GetObject());
    box->name = fmt::format("Gift {}", index + 1);
    box->localPosition = {positionInRow + Vector2{0, height}, 0};
    box->SetLocalRotation(-zigzag * Random::Range(3.f, 6.f));
    if (count >= ScaleDownThreshold) box->localScale = box->localScale * ScaleDownFactor;
    giftboxes.push_back(box->Get<RewardsGiftbox>());
    return giftboxes.back();
}

Routine RewardsGiftboxManager::OpenBackground() {
    backgroundAnimator->Play("Open");
    co_await Seconds(backgroundAnimator->StateLength());
}

void RewardsGiftboxManager::StartConfetti() { confettiParticles->Play(); }
void RewardsGiftboxManager::StopConfetti() { confettiParticles->Stop(); }

// Drops the gifts one after another, and ends when the last one has landed.
Routine RewardsGiftboxManager::PresentGiftboxes() {
    if (giftboxes.empty()) co_return;
    hintText->SetActive(true);
    for (size_t i = 0; i + 1 < giftboxes.size(); ++i) {
        giftboxes[i]->FallToPosition();
        co_await Seconds(FallTimeOffset);
    }
    co_await giftboxes.back()->FallTo();
}

void RewardsGiftboxManager::OnGiftboxOpened(const Ref<RewardsGiftbox>& giftbox) {
    const bool isNaming = !namingTask.IsOver(); // a voice is saying the name of an earlier gift
    CameraManager::I()->PlayOnce(openClip, isNaming ? DuckedGiftboxOpeningVolume : GiftboxOpeningVolume);
    giftboxAudioQueue.push_back(giftbox);
    if (!isNaming) namingTask = Start(SayNamesOfOpenedGifts());
    tutorialHandTimer = 0;
    for (auto& box : giftboxes) box->HideTutorialHand();
}

Routine RewardsGiftboxManager::SayNamesOfOpenedGifts() {
    while (!giftboxAudioQueue.empty()) {
        auto next = giftboxAudioQueue.front();
        giftboxAudioQueue.pop_front();
        co_await next->PlayAudioClip();
    }
}

Ref<RewardsGiftbox> RewardsGiftboxManager::FirstClosedGiftbox() const {
    for (auto& box : giftboxes)
        if (!box->IsOpen()) return box;
    return {};
}

Routine RewardsGiftboxManager::WaitForAllGiftsToBeOpened() {
    while (auto closed = FirstClosedGiftbox()) {
        tutorialHandTimer += float(Clock::FrameLength()); // starts over whenever a gift is opened
        if (tutorialHandTimer > TutorialHandTimeout) closed->ShowTutorialHand();
        co_await NextFrame();
    }
    hintText->SetActive(false);
    // A voice may still be saying the names of the last gifts.
    co_await Until([this] { return namingTask.IsOver(); });
}

// Sends gifts to their places, one second apart. Ends when the last one has landed.
Routine RewardsGiftboxManager::MoveRewards(size_t first, size_t end) {
    for (size_t i = first; i < end; ++i) {
        TaskHandle flight = giftboxes[i]->FlyToDestinationFull();
        const bool isLast = i + 1 == end;
        if (isLast)
            co_await Until([flight] { return flight.IsOver(); });
        else
            co_await Seconds(1);
    }
}

Routine RewardsGiftboxManager::MoveAllRewardsToDestination() {
    co_await MoveRewards(0, firstCharacterIndex); // to the tabs
    FadeOutOverlayQuick();
    co_await MoveRewards(firstCharacterIndex, giftboxes.size()); // to the map
}

Routine RewardsGiftboxManager::FadeOutOverlayFull() {
    MapTabEvents::FadeTabBackgroundIn();
    if (!backgroundOverlay->GetObject()->IsActive()) co_return;
    backgroundAnimator->Stop(); // while the animator runs, it keeps the overlay dark
    co_await ObjectTweens::Fade(backgroundOverlay, 0, FadeOutAnimationTime).SetEase(Ease::Linear).Ended();
}

Routine RewardsGiftboxManager::WaitThenDisable() {
    co_await Seconds(DelayBeforeDisabling);
    GetObject()->SetActive(false);
}
