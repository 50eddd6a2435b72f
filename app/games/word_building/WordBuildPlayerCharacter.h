// WordBuildPlayerCharacter: the child who jumps from word to word, or the grown-up who waits on the other
// side. Both belong to one family, which is chosen at random for each level.
#pragma once

#include "app/curriculum/GameContents.h"
#include "app/game_kit/TapPause.h"
#include "app/games/word_building/ITappable.h"
#include "app/media/SoundChoice.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Script.h"

class WordBuildPlayerCharacter : public Script, public ITappable {
public:
    static void ResetFamily() { selectedFamilyIndex = -1; }

    void Reset(); // for a new level
    void SetEnvironment(WordBuildEnvironment environment);

    void Wave();
    void ReactToWordComplete();
    // The character stomps like a monster.
    void MonsterEnter() { PlayAnimation("triggerMonsterEnter"); }
    void Celebrate(int index); // in one of four ways, until the next level
    Routine JumpToPlatform(Vector3 targetPosition, bool isFinalJump); // ends once it has landed
    void HandleTap(Vector2) override;

    void Fields(Archive& archive) override;

private:
    void BindDataModel(); // turns the character into a member of the level's family
    void PlayAnimation(const std::string& animName); // no wobble until ResetWobbleTimer
    void ResetWobbleTimer();
    Routine WobblePeriodically();

    static inline int selectedFamilyIndex = -1; // shared by both characters; -1: not chosen yet

    Ref<Figure> figure;
    float jumpDelay = 0.5f, jumpDuration = 0.5f, jumpEndDelay = 0.25f, jumpHeight = 1.5f;
    bool isAdult = false;
    Ref<SoundSource> sfxSource;
    SoundChoice maleTapSfx, femaleTapSfx;

    WordBuildEnvironment environment = WordBuildEnvironment::Lava;
    TaskHandle wobbling, blinking;
    bool canWobble = false; // after any jump but the last
    bool isIdle = true;
    bool isFemale = false;
    TapPause tapPause;
    int jumpIndex = 0;
};
