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
    // Call these for each level, in this order.
    void SetEnvironment(WordBuildEnvironment environment);
    void InitializePlayer(); // makes the child and the grown-up members of a random family
    void SpawnEndPlatforms();
    void CalculatePositions(int count); // of the words' platforms; also spawns a placeholder at each

    int PositionCount() const { return int(positions.size()); }
    Vector3 GetWorldPosition(int index) const;
    void Cleanup();

    // --- Starting a level ---
    void HideForFancyIntro(); // hides the placeholders until PlayPlaceholderRippleAndGrownupWave
    void PlayPlayerWave() { playerCharacter->Wave(); }
    void PlayPlaceholderRippleAndGrownupWave();
    void PlayMonsterEnter(); // for both characters

    // --- When a word is found. Both end once the child has landed. ---
    Routine SpawnPlatformAndJumpPlayer(int index);
    Routine JumpPlayerToEndPlatform();
    void CharactersCelebrate();

    void Fields(Archive& archive) override;

private:
    static constexpr int NoLook = -1; // after this, a platform may have any look

    void PlaceCharacters();
    void SpawnPlatform(int index);
    Ref<Object> SpawnEndPlatform(const Asset<ObjectTemplate>& endPlatform, float x);
    void DestroyPlaceholder(int index);

    EnvironmentConfigs<WordBuildPlatformManagerConfig> environmentConfigs;
    Ref<Object> platformContainer;
    float platformBoundX = 15, platformY = 0, endPlatformX = 25; // relative to the container
    float placeholderOffscreenYOffset = 8;
    Ref<WordBuildPlayerCharacter> playerCharacter, grownupCharacter;
    // Where the characters stand, relative to their end platforms. Positive x values point outwards.
    Vector2 endPlatformJumpOffsetPlayer, endPlatformJumpOffsetGrownup;

    std::vector<Vector3> positions;        // of the words' platforms
    std::vector<Ref<Object>> placeholders; // one for each position
    std::vector<Ref<Object>> endPlatforms; // left and right
    int previousLook = NoLook;             // the look of the last platform spawned
};
