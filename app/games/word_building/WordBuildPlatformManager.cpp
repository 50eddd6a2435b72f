#include "app/games/word_building/WordBuildPlatformManager.h"

#include "app/games/word_building/Ripple.h"
#include "app/games/word_building/WordBuildPlatform.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(WordBuildPlatformManager)

void WordBuildPlatformManager::Fields(Archive& archive) {
    EACH_FIELD(archive, environmentConfigs, platformContainer, platformBoundX, platformY, endPlatformX,
               placeholderOffscreenYOffset, playerCharacter, grownupCharacter, endPlatformJumpOffsetPlayer,
               endPlatformJumpOffsetGrownup);
}

void WordBuildPlatformManager::SetEnvironment(WordBuildEnvironment environment) {
    playerCharacter->SetEnvironment(environment);
    grownupCharacter->SetEnvironment(environment);
    environmentConfigs.Choose(environment, "platform manager");
}

void WordBuildPlatformManager::InitializePlayer() {
    playerCharacter->Reset();
    grownupCharacter->Reset();
}

void WordBuildPlatformManager::Cleanup() {
    platformContainer->DestroyChildren();
    positions.clear();
    placeholders.clear();
    endPlatforms.clear();
    previousLook = -1;
    WordBuildPlayerCharacter::ResetFamily();
}

// --- Positions ---

void WordBuildPlatformManager::SpawnEndPlatforms() {
    endPlatforms = {SpawnEndPlatform(environmentConfigs->endPlatformTemplateLeft, -endPlatformX),
                    SpawnEndPlatform(environmentConfigs->endPlatformTemplateRight, endPlatformX)};
    const Vector2 player = endPlatformJumpOffsetPlayer;
    playerCharacter->GetObject()->SetPosition(endPlatforms[0]->Position() + Vector3(-player.x, player.y));
    grownupCharacter->GetObject()->SetPosition(endPlatforms[1]->Position() +
                                               Vector3(endPlatformJumpOffsetGrownup));
}

Ref<Object> WordBuildPlatformManager::SpawnEndPlatform(const Asset<ObjectTemplate>& endPlatform, float x) {
    auto object = endPlatform->Instantiate(platformContainer);
    object->localPosition.x = x;
    if (auto platform = object->GetBelow<WordBuildPlatform>())
        previousLook = platform->PickRandomPlatformExcept(previousLook);
    return object;
}

void WordBuildPlatformManager::CalculatePositions(int count) {
    previousLook = -1;
    for (int i = 0; i < count; ++i) {
        const float share = (float(i) + 0.5f) / float(count);
        positions.push_back({Lerp(-platformBoundX, platformBoundX, share), platformY});
        if (!environmentConfigs->placeholderTemplate) continue;
        placeholders.push_back(environmentConfigs->placeholderTemplate->Instantiate(platformContainer));
        placeholders.back()->localPosition = positions.back();
    }
}

Vector3 WordBuildPlatformManager::GetWorldPosition(int index) const {
    return platformContainer->ToWorld()(positions.at(size_t(index)).Flat());
}

void WordBuildPlatformManager::SpawnPlatform(int index) {
    DestroyPlaceholder(index);
    auto parent = Object::New("PlatformParent_" + std::to_string(index), platformContainer);
    parent->localPosition = positions.at(size_t(index));
    auto object = environmentConfigs->platformTemplate->Instantiate(parent);
    if (auto platform = object->GetBelow<WordBuildPlatform>())
        previousLook = platform->PickRandomPlatformExcept(previousLook);
}

void WordBuildPlatformManager::DestroyPlaceholder(int index) {
    auto placeholder = size_t(index) < placeholders.size() ? placeholders[size_t(index)] : nullptr;
    if (!placeholder) return;
    const auto sprite = placeholder->GetBelow<Renderer>();
    if (!sprite) return placeholder->Destroy();
    ObjectTweens::Fade(sprite, 0, 0.2).OnComplete([placeholder] { placeholder->Destroy(); });
}

// --- Starting a level ---

void WordBuildPlatformManager::HideForFancyIntro() {
    for (auto& placeholder : placeholders)
        placeholder->localPosition.y = platformY - placeholderOffscreenYOffset;
}

void WordBuildPlatformManager::PlayPlaceholderRippleAndGrownupWave() {
    constexpr double stagger = 0.1;
    double delay = 0;
    for (auto& placeholder : placeholders) {
        RippleHome(placeholder, platformY, 0.6f, -0.18f, 0.7).SetDelay(delay);
        delay += stagger;
    }
    After(delay, [this] { grownupCharacter->Wave(); });
}

void WordBuildPlatformManager::PlayMonsterEnter() {
    playerCharacter->MonsterEnter();
    grownupCharacter->MonsterEnter();
}

// --- When a word is found ---

Routine WordBuildPlatformManager::SpawnPlatformAndJumpPlayer(int index) {
    if (index >= PositionCount()) co_return;
    SpawnPlatform(index);
    grownupCharacter->ReactToWordComplete();
    co_await playerCharacter->JumpToPlatform(GetWorldPosition(index), false);
}

Routine WordBuildPlatformManager::JumpPlayerToEndPlatform() {
    co_await playerCharacter->JumpToPlatform(
        endPlatforms.at(1)->Position() + Vector3(endPlatformJumpOffsetPlayer), true);
}

void WordBuildPlatformManager::CharactersCelebrate() {
    const int way = Random::Range(0, 4);
    playerCharacter->Celebrate(way);
    grownupCharacter->Celebrate(way);
}
