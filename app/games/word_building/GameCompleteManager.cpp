#include "app/games/word_building/GameCompleteManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/GameCompleteEvents.h"
#include "engine/ui/ParticleElement.h"

COMPONENT(GameCompleteManager)

using Events = GameCompleteEvents;

void GameCompleteManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, characters, audioSource, celebrationVoiceOverClips,
               celebrationVoiceOverDelay);
}

void GameCompleteManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    view = Make<GameCompleteView>(mainDocument->Root()->Q("GameComplete"));
    Events::ShowGameComplete.Add(*this, [this](int levelNumber) { ShowGameComplete(levelNumber); });
    Events::ReplayButtonPressed.Add(*this, [this] { HideGameComplete(); });
    Events::ContinueButtonPressed.Add(*this, [this] { HideGameComplete(); });
    Events::InitiatingConfettiParticles.Add(
        *this, [this](float duration) { HandleInitiatingConfettiParticles(duration); });
    Events::InitiatingBadgeParticles.Add(*this, [this] { HandleInitiatingBadgeParticles(); });
}

void GameCompleteManager::ShowGameComplete(int levelNumber) {
    constexpr float volume = 0.7f;
    characters->SetActive(true);
    view->ShowAnimation(levelNumber).Forget();
    cheer.Stop();
    cheer = After(celebrationVoiceOverDelay, [this] { celebrationVoiceOverClips.Play(audioSource, volume); });
}

void GameCompleteManager::HideGameComplete() {
    cheer.Stop();
    view->Hide();
    characters->SetActive(false);
}

void GameCompleteManager::HandleInitiatingConfettiParticles(float duration) {
    for (auto name : {"ConfettiCapsules", "ConfettiCircles"}) {
        auto confetti = view->Top()->Q<ParticleElement>(name);
        confetti->Effect().duration = duration;
        confetti->Play();
    }
}

void GameCompleteManager::HandleInitiatingBadgeParticles() {
    for (auto name : {"BadgeStars", "BadgeBubbles"}) view->Top()->Q<ParticleElement>(name)->Play();
}
