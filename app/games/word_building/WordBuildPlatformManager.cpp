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
    previousLook = NoLook;
    WordBuildPlayerCharacter::ResetFamily(); // the next level chooses a new family
}

// --- Positions ---

void WordBuildPlatformManager::SpawnEndPlatforms() {
    const auto left = SpawnEndPlatform(environmentConfigs->endPlatformTemplateLeft, -endPlatformX);
    const auto right = SpawnEndPlatform(environmentConfigs->endPlatformTemplateRight, endPlatformX);
    endPlatforms = {left, right};
    previousLook = NoLook; // the words' platforms have looks of their own, so the first one can have any
    PlaceCharacters();
}

void WordBuildPlatformManager::PlaceCharacters() {
    // Positive offsets point outwards. The player begins on the left platform, where that's to the left.
    const Vector3 playerOffset(-endPlatformJumpOffsetPlayer.x, endPlatformJumpOffsetPlayer.y);
    const Vector3 grownupOffset = endPlatformJumpOffsetGrownup;
    playerCharacter->GetObject()->SetPosition(endPlatforms.at(0)->Position() + playerOffset);
    grownupCharacter->GetObject()->SetPosition(endPlatforms.at(1)->Position() + grownupOffset);
}

Ref<Object> WordBuildPlatformManager::SpawnEndPlatform(const Asset<ObjectTemplate>& endPlatform, float x) {
    auto object = endPlatform->Instantiate(platformContainer);
    object->localPosition.x = x;
    if (auto platform = object->GetBelow<WordBuildPlatform>())
        previousLook = platform->PickRandomPlatformExcept(previousLook);
    return object;
}

void WordBuildPlatformManager::CalculatePositions(int count) {
    for (int i = 0; i < count; ++i) {
        const float share = (float(i) + 0.5f) / float(count);
        const Vector3 position(Lerp(-platformBoundX, platformBoundX, share), platformY);
        positions.push_back(position);
        if (!environmentConfigs->placeholderTemplate) continue;
        const auto placeholder = environmentConfigs->placeholderTemplate->Instantiate(platformContainer);
        placeholder->localPosition = position;
        placeholders.push_back(placeholder);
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
    if (size_t(index) >= placeholders.size()) return;
    const Ref<Object> placeholder = placeholders[size_t(index)];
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
        RippleHome(placeholder, platformY, {.overshoot = 0.6f, .swingBack = -0.18f, .seconds = 0.7})
            .SetDelay(delay);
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
    constexpr bool isFinalJump = false;
    co_await playerCharacter->JumpToPlatform(GetWorldPosition(index), isFinalJump);
}

Routine WordBuildPlatformManager::JumpPlayerToEndPlatform() {
    constexpr bool isFinalJump = true;
    const Vector3 playerOffset = endPlatformJumpOffsetPlayer;
    co_await playerCharacter->JumpToPlatform(endPlatforms.at(1)->Position() + playerOffset, isFinalJump);
}

void WordBuildPlatformManager::CharactersCelebrate() {
    const int index = Random::Range(0, 4); // both celebrate in the same way
    playerCharacter->Celebrate(index);
    grownupCharacter->Celebrate(index);
}
