// WordBuildPlatformManager: the path from one shore to the other: a platform for each word, and the child who
// jumps across them.
#pragma once

#include "app/games/word_building/EnvironmentConfigs.h"
#include "app/games/word_building/WordBuildPlayerCharacter.h"
#include "engine/scene/ObjectTemplate.h"

struct WordBuildPlatformManagerConfig {
    Asset<ObjectTemplate> platformTemplate, placeholderTemplate, endPlatformTemplateLeft,
        endPlatformTemplateRight;
    FIELDS(platformTemplate, placeholderTemplate, endPlatformTemplateLeft, endPlatformTemplateRight)
};

class WordBuildPlatformManager : public Script {
public:
    void SetEnvironment(WordBuildEnvironment environment);
    void InitializePlayer(); // with a new family
    void SpawnEndPlatforms();
    void CalculatePositions(int count); // of the words' platforms; also spawns a placeholder at each
    int PositionCount() const { return int(positions.size()); }
    Vector3 GetWorldPosition(int index) const;
    void Cleanup();

    // --- Starting a level ---
    void HideForFancyIntro();
    void PlayPlayerWave() { playerCharacter->Wave(); }
    void PlayPlaceholderRippleAndGrownupWave();
    void PlayMonsterEnter();

    // --- When a word is found. Both end once the child has landed. ---
    Routine SpawnPlatformAndJumpPlayer(int index);
    Routine JumpPlayerToEndPlatform();
    void CharactersCelebrate();

    void Fields(Archive& archive) override;

private:
    void SpawnPlatform(int index);
    Ref<Object> SpawnEndPlatform(const Asset<ObjectTemplate>& endPlatform, float x);
    void DestroyPlaceholder(int index);

    EnvironmentConfigs<WordBuildPlatformManagerConfig> environmentConfigs;
    Ref<Object> platformContainer;
    float platformBoundX = 15, platformY = 0, endPlatformX = 25; // relative to the container
    float placeholderOffscreenYOffset = 8;
    Ref<WordBuildPlayerCharacter> playerCharacter, grownupCharacter;
    Vector2 endPlatformJumpOffsetPlayer, endPlatformJumpOffsetGrownup; // outwards from the end platforms

    std::vector<Vector3> positions;
    std::vector<Ref<Object>> placeholders; // one for each position
    std::vector<Ref<Object>> endPlatforms; // left and right
    int previousLook = -1;                 // the look of the last platform spawned
};
