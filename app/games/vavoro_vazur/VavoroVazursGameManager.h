// VavoroVazursGameManager: runs the hungry cloud's valley. Letters appear, the child throws one into the
// cloud's mouth, and out comes a word that flies into the sticker book.
//
// From the bite to the sticker, the game runs by itself (Takeover). Until the child has fed the cloud once
// since the app started, there's only one letter, and a hand that shows where it goes (Tutorial).
#pragma once

#include "app/base/Singleton.h"
#include "app/game_kit/GameVisit.h"
#include "app/games/vavoro_vazur/LetterTable.h"
#include "engine/scene/ObjectTemplate.h"

#include <deque>

class Animator;
class CanvasButton;
class CloudCharacter;
class LetterCharacter;
class LetterDragOnboarding;
class LetterSpawnPoint;
class PopupExitGame;
class SceneryObject;
class SoundSource;
class StickerCollection;
class StickerLetter;
class WordCharacter;

ENUM(VavoroVazursGameState, None, Normal, Tutorial, Takeover)

class VavoroVazursGameManager : public Singleton<VavoroVazursGameManager> {
public:
    Event<> OnGameStateChange;
    Event<Ref<LetterCharacter>> OnCharacterLetterBeingDragged;
    Event<> OnCharacterLetterNotBeingDragged;

    VavoroVazursGameState GameState() const { return gameState; }
    VavoroVazursGameState PreviousGameState() const { return previousGameState; }
    void SetGameState(VavoroVazursGameState newGameState);

    // --- Called by the game itself ---

    float GetNextCharacterSpawnTime() const; // how many seconds until the next letter comes
    void SpawnLetterCharacter();             // does nothing if there are enough letters already
    void SpawnInitialLetterCharacter();      // the only one in the tutorial
    void SpawnCloud();
    void SpawnWordCharacter(char letter, Vector3 spawnPos);
    void ChangeSceneryPalette(float animTime); // turns day into night, or night into day
    void OnExitButtonClicked();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr size_t MaxCharacterLetters = 5, FewLetters = 3;
    static constexpr size_t MaxRecentLetters = 7; // a letter comes again only after this many others
    static constexpr float SunAngle = 115;        // from the sun to the moon

    void Created() override;
    void Started() override { Start(BeginPlay()); }
    void Frame() override;
    void Destroyed() override;
    Routine BeginPlay();

    Ref<LetterCharacter> MakeLetter(const LetterSpawnData& data, LetterSpawnPoint& point, bool isCapital);
    size_t GetRandomSpawnPointWeighted() const;
    size_t GetRandomLetterWeighted(); // returns an index into letterTable, and counts that letter as recent
    void DropHeldLetters() const;
    void IgnoreInput(bool on) const; // in the world and on the pages over it

    // Messages from the letters, the cloud and the words. An int is a letter's character code.
    void LetterBeingDraggedMsg(Ref<Object> letter);
    void LetterNotBeingDraggedMsg();
    void LetterBeingEatenMsg() { SetGameState(VavoroVazursGameState::Takeover); }
    void LetterCharacterDissipatedMsg(int letter);
    void CloudCharacterPrePresentingMsg();        // the cloud floats to the middle of the screen
    void CloudCharacterPresentingMsg(int letter); // the cloud is there, and shows what it ate
    void CloudCharacterPoppedMsg();
    void WordCharacterIntroductionCompleteMsg();
    void WordCharacterDissipatedMsg();
    void ExitGameMsg();
    void OnSceneryColorChangeRequestMsg(float animTime) { ChangeSceneryPalette(animTime); }

    Ref<Object> gameCanvas, uiCanvas; // the world, and the pages over it
    Ref<SoundSource> backgroundMusicSrc;
    Ref<StickerCollection> stickerCollection;
    Ref<PopupExitGame> exitPopup;
    Ref<CanvasButton> backButton;
    Ref<LetterDragOnboarding> letterDragOnboarding;
    Ref<Object> sunObj;
    Ref<Animator> attentionBackdrop; // behind a word being presented
    Ref<Object> cloudContainer, letterContainer, wordCharacterContainer;
    Ref<LetterSpawnPoint> initialLetterSpawnPoint;
    Asset<ObjectTemplate> cloudTemplate, letterTemplate, wordTemplate;
    Asset<LetterTable> letterTable;

    GameVisit visit{"vavoro_vazur"};
    VavoroVazursGameState gameState = VavoroVazursGameState::None, previousGameState = gameState;
    std::vector<Ref<LetterSpawnPoint>> letterSpawnPoints;
    std::vector<Ref<SceneryObject>> scenery;
    Ref<CloudCharacter> cloudCharacter;
    Ref<WordCharacter> wordCharacterToPresent;
    Ref<StickerLetter> nextStickerSlot;
    std::vector<char> activeLetters;         // in lower case, without the tutorial letter
    std::deque<size_t> letterSpawnFIFOQueue; // the most recent letters, as indices of the table
    float spawnLetterTimer = 0;              // seconds; 0: stopped
    int currentSceneryPalette = 0;
};
