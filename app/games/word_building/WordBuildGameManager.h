// WordBuildGameManager: plays a level: introduces it, checks the words built, and makes the child on screen
// jump ahead for each, until she reaches the other side.
//
// It raises GameCompleteEvents::ShowGameComplete once a level is won, and
// GameLevelSelectEvents::ReturnToLevelSelect if the child leaves it early.
#pragma once

#include "app/games/word_building/WordBuildBackgroundManager.h"
#include "app/games/word_building/WordBuildBackgroundTapManager.h"
#include "app/games/word_building/WordBuildCameraDragController.h"
#include "app/games/word_building/WordBuildConfetti.h"
#include "app/games/word_building/WordBuildPlatformManager.h"
#include "app/games/word_building/WordBuildSlotManager.h"
#include "app/games/word_building/WordBuildTouchManager.h"
#include "app/games/word_building/WordBuildVoManager.h"

class WordBuildGameManager : public Script {
public:
    // WordComplete also covers mistakes: it lasts until the letters can be moved again.
    MEMBER_ENUM(WordBuildState, Intro, Playing, WordComplete, LevelWin, Exiting)

    void StartGame(const Asset<WordBuildLevelSO>& newLevel, int number); // numbers start at 1
    void Replay() { StartGame(level, levelNumber); }
    void OnBackButtonPressed();

    void SetInteractive(bool on) { tileManager->SetInteractive(on); } // whether fingers can take tiles
    bool AcceptsInput() const { return currentState == WordBuildState::Playing; }
    const std::vector<std::string>& RemainingWords() const { return remainingWords; } // still to be found

    void Fields(Archive& archive) override;

private:
    using Tile = Ref<WordBuildLetterTile>;

    void Created() override;
    void SetEnvironment(WordBuildEnvironment environment);
    void SetTouchEnabled(bool on); // for the whole scene, but dragging the view is enabled later
    void Cleanup();

    // --- Starting a level ---
    Routine BuildLevel();
    void SpawnLevel();
    Task<> PanCamera();
    Routine RunFancyIntro(); // a voice speaks while the rows come in one by one

    // --- Tiles, whose events are ignored unless AcceptsInput ---
    void OnTileDragStarted(const Tile& tile);
    void OnTileDragging(const Tile& tile);
    void OnTileDropped(const Tile& tile);
    void SnapTileToSlot(const Tile& tile, const Ref<WordBuildSlot>& slot);
    void OnTilePlaced(const Tile& tile);
    void NudgeRowsBack(); // undoes OnTileDragStarted's nudges

    // --- Checking words ---
    void CheckWord();
    void Resume();
    Routine HandleWordComplete(std::string word);
    Routine HandleDuplicateWord(std::string word);
    Routine HandleWrongWord();
    Routine HandleEarlyMistake(Ref<WordBuildSlot> slot);
    Routine ReturnTiles(std::vector<Tile> tiles);
    void ClearSlots(); // letters that no other word needs don't come back
    std::set<char> ComputeNeededLetters() const;
    float OffscreenY() const; // below the screen

    // --- Ending a level ---
    Routine HandleWin();
    void CelebrateLevel();
    void ExitGame();

    // --- Sound ---
    void StartBackgroundMusic();
    void FadeBackgroundMusicTo(float volume, double seconds);

    Ref<WordBuildSlotManager> slotManager;
    Ref<WordBuildTileManager> tileManager;
    Ref<WordBuildPlatformManager> platformManager;
    Ref<WordBuildBackgroundManager> backgroundManager;
    Ref<WordBuildBackgroundTapManager> backgroundTapManager;
    Ref<WordBuildConfetti> confetti;
    Ref<WordBuildCameraDragController> cameraDragController;
    Ref<WordBuildTouchManager> touchManager;
    Ref<WordBuildVoManager> voManager;
    Ref<Camera> mainCamera;
    Ref<SoundSource> sfxSource, musicSource;
    Asset<SoundClip> wordCompleteClip, wrongWordClip, tileSnapClip, tilePickUpFromPoolClip,
        tilePickUpFromSlotClip, tileDropClip, levelCompleteClip, introVoClip;
    float delayBeforeVo = 0.5f, delayAfterVo = 0.2f, playerDuration = 0.5f, platformsDuration = 0.6f,
          monkeysDuration = 0.5f, tilesDuration = 0.6f; // in the fancy intro
    // In seconds. celebrationDuration is how long the characters celebrate before the next page appears.
    float celebrationEffectsDelay = 0.5f, celebrationDuration = 0.05f, postShakePause = 0.6f;

    Asset<WordBuildLevelSO> level;
    int levelNumber = 0;
    WordBuildState currentState = WordBuildState::Intro;
    std::vector<std::string> remainingWords;
    int completedWordCount = 0, requiredWordCount = 0;
    bool hasPlayedFancyIntro = false;
    Vector3 cameraLocalHome;
};
