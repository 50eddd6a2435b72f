#include "app/games/word_pinata/ProgressBarCandySpawner.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/game_kit/ObjectPool.h"
#include "app/games/word_pinata/PinataAudioManager.h"
#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Collider.h"

COMPONENT(ProgressBarCandySpawner)

void ProgressBarCandySpawner::Fields(Archive& archive) {
    EACH_FIELD(archive, templateList, candyColors, head, jar, spawnPoint, spawnContainer, vacuumDestination,
               candyLoseParticles);
}

void ProgressBarCandySpawner::SetHeadColor(PinataColor color) { head->SetLook(EnumName(color)); }

Color ProgressBarCandySpawner::RandomColor() const {
    return CollectionExtensions::GetRandomEntry(candyColors);
}

float ProgressBarCandySpawner::Width() const { return Renderer::BoundsBelow(*GetObject()).width; }

float ProgressBarCandySpawner::GetSafeAreaOffsetX() const {
    const float pixels = Screen::Size().x - Screen::SafeArea().Right();
    return pixels * Camera::Main()->UnitsPerPixel();
}

// --- The small piñata ---

void ProgressBarCandySpawner::PinataHeadTapped() {
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::MeterPoke);
    head->Fire("Tap");
}

void ProgressBarCandySpawner::PinataHeadError() {
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::MeterIncorrect);
    head->Fire("Error");
}

void ProgressBarCandySpawner::PinataHeadPulse() {
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::MeterPulse);
    head->Fire("Pulse");
}

// --- Candy ---

void ProgressBarCandySpawner::SpawnCandy(int count) { Start(AnimateSpawnCandy(count)); }

Routine ProgressBarCandySpawner::AnimateSpawnCandy(int count) {
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::MeterFillStart);
    PinataHeadPulse();
    for (int i = 0; i < count; ++i) {
        SpawnRandomTemplate();
        co_await Seconds(1.0 / count);
    }
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::MeterFillEnd);
}

void ProgressBarCandySpawner::SpawnRandomTemplate() {
    constexpr float SpawnVariance = 0.1f;
    const Vector3 offset{Random::Range(-SpawnVariance, SpawnVariance), 0};
    const auto candy = CollectionExtensions::GetRandomEntry(templateList)
                           ->Instantiate(spawnPoint->Position() + offset, Random::Range(0.f, 360.f));
    candy->SetParent(spawnContainer);
    candy->Get<Renderer>()->color = RandomColor();
    spawnedObjects.push_back(candy);
    Start(SettleCheck(candy));
}

// Fixes candy in place once it has come to rest, and removes candy that has left the jar.
Routine ProgressBarCandySpawner::SettleCheck(Ref<Object> candy) {
    constexpr float Threshold = 0.1f, SettleTime = 1, MaxDistance = 10;
    co_await Seconds(0.6);
    float restingTime = 0;
    while (std::ranges::count(spawnedObjects, candy)) {
        const auto body = candy->Get<Body>();
        const bool isResting = body->velocity.Length() <= Threshold && std::abs(body->spin) <= Threshold;
        restingTime = isResting ? restingTime + float(Clock::FrameLength()) : 0;
        if (restingTime >= SettleTime) {
            body->kind = BodyKind::Static;
            co_return;
        }
        if ((candy->Position() - spawnPoint->Position()).Length() > MaxDistance) {
            std::erase(spawnedObjects, candy);
            candy->Destroy();
            co_return;
        }
        co_await NextFrame();
    }
}

void ProgressBarCandySpawner::ResetProgressBar() {
    StopRoutines();
    spawnedObjects.clear();
    spawnContainer->DestroyChildren();
}

// The highest pieces are usually the most recent ones.
void ProgressBarCandySpawner::RemoveRecentObjects() {
    constexpr size_t ItemsToRemove = 5;
    ShakeProgressBar();
    PinataHeadError();
    if (spawnedObjects.empty()) return;
    // The highest candy comes last in the list, and leaves first.
    std::ranges::sort(spawnedObjects, {}, [](auto& candy) { return candy->Position().y; });
    ObjectPoolManager::I()->Instantiate(candyLoseParticles, spawnedObjects.back()->Position(), 0);
    for (size_t i = 0; i < ItemsToRemove && !spawnedObjects.empty(); ++i) {
        ThrowOut(spawnedObjects.back());
        spawnedObjects.pop_back();
    }
}

void ProgressBarCandySpawner::ThrowOut(const Ref<Object>& candy) {
    candy->SetParent({});
    candy->Get<Collider>()->SetEnabled(false);
    candy->Get<Renderer>()->order = jar->Get<SortingGroup>()->order + 5; // in front of the jar
    const auto body = candy->Get<Body>();
    body->kind = BodyKind::Dynamic;
    body->Push(Vector2{Random::Range(-1.f, 1.f), 1}.Normalized() * Random::Range(2.f, 5.f));
    candy->DestroyAfter(5);
}

void ProgressBarCandySpawner::ShakeProgressBar() {
    const auto move = [this](float x) {
        return ObjectTweens::LocalPosition(jar, &Vector3::x, x, 0.1).SetEase(Ease::InOutQuad);
    };
    Tweens::Stop(*jar);
    Sequence().Then(move(-0.4f)).Then(move(0.4f)).Then(move(-0.4f)).Then(move(0)).SetOwner(*jar);
}
