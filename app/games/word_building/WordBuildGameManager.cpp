#include "app/games/word_building/WordBuildGameManager.h"

#include "app/game_kit/GameVisit.h"
#include "app/qvui/events/GameCompleteEvents.h"
#include "app/qvui/events/GameLevelSelectEvents.h"
#include "app/qvui/events/WordBuildingEvents.h"
#include "app/shell/HapticService.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(WordBuildGameManager)

using enum WordBuildGameManager::WordBuildState;

static constexpr float MusicLowVolume = 0.05f, MusicFullVolume = 0.25f;

void WordBuildGameManager::Fields(Archive& archive) {
    EACH_FIELD(archive, slotManager, tileManager, platformManager, backgroundManager, backgroundTapManager,
               confetti, cameraDragController, touchManager, voManager, mainCamera, sfxSource, musicSource,
               wordCompleteClip, wrongWordClip, tileSnapClip, tilePickUpFromPoolClip, tilePickUpFromSlotClip,
               tileDropClip, levelCompleteClip, introVoClip, delayBeforeVo, delayAfterVo, playerDuration,
               platformsDuration, monkeysDuration, tilesDuration, celebrationEffectsDelay,
               celebrationDuration, postShakePause);
}

void WordBuildGameManager::Created() {
    cameraLocalHome = mainCamera->GetObject()->localPosition;
    GameCompleteEvents::ReplayButtonPressed.Add(*this, [this] { Replay(); });
    WordBuildingEvents::BackButtonPressed.Add(*this, [this] { OnBackButtonPressed(); });

    tileManager->OnTileDragStarted.Add(*this, [this](const Tile& tile) { OnTileDragStarted(tile); });
    tileManager->OnTileDragging.Add(*this, [this](const Tile& tile) { OnTileDragging(tile); });
    tileManager->OnTileDropped.Add(*this, [this](const Tile& tile) { OnTileDropped(tile); });
    tileManager->OnTilePlaced.Add(*this, [this](const Tile& tile) { OnTilePlaced(tile); });
}

void WordBuildGameManager::SetTouchEnabled(bool on) {
    backgroundTapManager->SetEnabled(on);
    touchManager->SetEnabled(on);
    if (!on) cameraDragController->SetEnabled(false);
}

void WordBuildGameManager::Cleanup() {
    tileManager->Cleanup();
    slotManager->Cleanup();
    platformManager->Cleanup();
    backgroundTapManager->Cleanup();
    backgroundManager->Cleanup();
}

// --- Starting a level ---

void WordBuildGameManager::StartGame(const Asset<WordBuildLevelSO>& newLevel, int number) {
    level = newLevel;
    levelNumber = number;
    currentState = Intro;
    SetEnvironment(level->environment);
    SetTouchEnabled(true);
    WordBuildingEvents::LevelStarted();
    StartBackgroundMusic();
    Start(BuildLevel());
}

void WordBuildGameManager::SetEnvironment(WordBuildEnvironment environment) {
    slotManager->SetEnvironment(environment);
    tileManager->SetEnvironment(environment);
    platformManager->SetEnvironment(environment);
    backgroundManager->SetEnvironment(environment);
    backgroundTapManager->SetEnvironment(environment);
}

Routine WordBuildGameManager::BuildLevel() {
    // Only the first level of each visit has a spoken intro.
    const bool isFancy = introVoClip && !hasPlayedFancyIntro;
    if (isFancy) hasPlayedFancyIntro = true;
    SpawnLevel();
    if (isFancy) {
        WordBuildingEvents::SetBackButtonVisible(false);
        slotManager->HideSlotsForFancyIntro();
        platformManager->HideForFancyIntro();
    }
    co_await PanCamera();
    if (isFancy) {
        co_await RunFancyIntro();
        WordBuildingEvents::SetBackButtonVisible(true);
    } else {
        platformManager->PlayMonsterEnter();
        const double rippleDuration = tileManager->PlayIntroRipple();
        co_await Seconds(rippleDuration);
    }
    cameraDragController->SetEnabled(true);
    Resume();
}

static int RequiredWordCount(const WordBuildLevelSO& level) {
    constexpr int maxWords = 6;
    const bool needsAll = level.requiredWordCount < 1;
    const int count = needsAll ? int(level.targetWords.size()) : level.requiredWordCount;
    return std::min(count, maxWords);
}

void WordBuildGameManager::SpawnLevel() {
    remainingWords = level->targetWords;
    completedWordCount = 0;
    requiredWordCount = RequiredWordCount(*level);

    platformManager->InitializePlayer();
    platformManager->SpawnEndPlatforms();
    platformManager->CalculatePositions(requiredWordCount);
    slotManager->SpawnSlots(level->slots);
    tileManager->SpawnTiles(level->playableLetters);
    SetInteractive(false);
    tileManager->HideAllTiles(); // until PlayIntroRipple brings them in
}

Task<> WordBuildGameManager::PanCamera() {
    constexpr float height = 2;
    auto camera = mainCamera->GetObject();
    Tweens::Stop(*camera);
    camera->localPosition = cameraLocalHome + Vector3(0, height);
    return ObjectTweens::LocalPosition(camera, cameraLocalHome, 0.9).Ended();
}

Routine WordBuildGameManager::RunFancyIntro() {
    co_await Seconds(delayBeforeVo);
    voManager->PlayClip(introVoClip);
    co_await Seconds(delayAfterVo); // the player waves while the voice is still speaking
    platformManager->PlayPlayerWave();
    co_await Seconds(playerDuration);
    platformManager->PlayPlaceholderRippleAndGrownupWave();
    co_await Seconds(platformsDuration);
    slotManager->PlaySlotIntroRipple(); // brings in the monkeys, who hold the slots
    co_await Seconds(monkeysDuration);
    tileManager->PlayIntroRipple();
    co_await Seconds(tilesDuration);
}

// --- Tiles ---

void WordBuildGameManager::OnTileDragStarted(const Tile& tile) {
    if (!AcceptsInput()) return;
    sfxSource->PlayOnce(tile->CurrentSlot ? tilePickUpFromSlotClip : tilePickUpFromPoolClip);
    tileManager->NudgeOtherTilesDown(tile);
    slotManager->NudgeDown();
}

void WordBuildGameManager::OnTileDragging(const Tile& tile) {
    if (AcceptsInput()) slotManager->UpdateMonkeyProximity(tile->GetObject()->Position());
}

void WordBuildGameManager::OnTileDropped(const Tile& tile) {
    if (!AcceptsInput()) return;
    if (auto slot = slotManager->FindSlotFor(tile->GetObject()->Position())) {
        SnapTileToSlot(tile, slot);
    } else {
        sfxSource->PlayOnce(tileDropClip);
        HapticService::LightTap();
        NudgeRowsBack();
        if (!tile->TryLaunchFlingFromRelease()) tileManager->TeleportTileHome(tile);
    }
    slotManager->ResetSlotsAfterDrag();
}

void WordBuildGameManager::SnapTileToSlot(const Tile& tile, const Ref<WordBuildSlot>& slot) {
    if (auto previousTile = slot->RemoveTile()) tileManager->TeleportTileHome(previousTile);
    const bool completesRow = slotManager->WouldFillAllSlots(slot);
    if (!completesRow) sfxSource->PlayOnce(tileSnapClip); // a full row soon plays its own sound
    HapticService::HeavyTap();
    tile->SnapToSlot(slot);
}

void WordBuildGameManager::OnTilePlaced(const Tile& tile) {
    if (!AcceptsInput()) return;
    slotManager->RecordPlacement(tile->CurrentSlot);
    const bool isFull = slotManager->AllSlotsFilled();
    const bool canContinue = !isFull && slotManager->IsAnyRemainingWordPossible(remainingWords);
    if (canContinue) return NudgeRowsBack();
    currentState = WordComplete; // despite the name, also after a mistake
    SetInteractive(false);
    if (isFull)
        CheckWord();
    else
        Start(HandleEarlyMistake(tile->CurrentSlot));
}

void WordBuildGameManager::NudgeRowsBack() {
    tileManager->NudgeAllTilesBack();
    slotManager->NudgeBack();
}

// --- Checking words ---

void WordBuildGameManager::Resume() {
    currentState = Playing;
    SetInteractive(true);
}

void WordBuildGameManager::CheckWord() {
    const std::string word = slotManager->GetCurrentWord();
    if (auto found = std::ranges::find(remainingWords, word); found != remainingWords.end()) {
        remainingWords.erase(found);
        WordBuildingEvents::WordCompleted(word);
        Start(HandleWordComplete(word));
    } else if (std::ranges::count(level->targetWords, word)) {
        WordBuildingEvents::DuplicateWordFound(word);
        Start(HandleDuplicateWord(word));
    } else {
        Start(HandleWrongWord());
    }
}

Routine WordBuildGameManager::HandleWordComplete(std::string word) {
    sfxSource->PlayOnce(wordCompleteClip);
    voManager->LoadAndPlayWordVo(word);
    slotManager->PlayCelebration();
    confetti->PlayWordCelebration();
    co_await platformManager->SpawnPlatformAndJumpPlayer(completedWordCount);
    ++completedWordCount;
    if (completedWordCount == requiredWordCount) {
        Start(HandleWin());
        co_return;
    }
    ClearSlots();
    NudgeRowsBack();
    Resume();
}

void WordBuildGameManager::ClearSlots() {
    const std::set<char> neededLetters = ComputeNeededLetters();
    const std::vector<Tile> removedTiles = slotManager->ReturnNonAnchoredTiles();
    for (auto& tile : removedTiles) {
        if (neededLetters.contains(tile->Letter()))
            tileManager->FallTileOffScreenAndRippleIn(tile, OffscreenY());
        else
            tileManager->FallTileOffScreenAndDestroy(tile, OffscreenY());
    }
}

std::set<char> WordBuildGameManager::ComputeNeededLetters() const {
    std::set<char> letters;
    for (auto& word : remainingWords) {
        const size_t length = std::min(word.size(), level->slots.size());
        for (size_t i = 0; i < length; ++i)
            if (!level->slots[i].IsAnchored()) letters.insert(word[i]);
    }
    return letters;
}

Routine WordBuildGameManager::HandleDuplicateWord(std::string word) {
    voManager->PlayDuplicateWordVo(word);
    co_await HandleWrongWord();
}

Routine WordBuildGameManager::HandleWrongWord() {
    sfxSource->PlayOnce(wrongWordClip);
    slotManager->PlayShakeOnOccupiedSlots();
    co_await Seconds(WordBuildSlot::ShakeDuration);
    const std::set<int> kept = slotManager->ComputeKeepIndices(remainingWords);
    co_await ReturnTiles(slotManager->ReturnNonAnchoredTilesSelectively(kept));
}

Routine WordBuildGameManager::HandleEarlyMistake(Ref<WordBuildSlot> slot) {
    sfxSource->PlayOnce(wrongWordClip);
    slot->Monkey()->PlayDropping();
    slot->PlayShake();
    co_await Seconds(WordBuildSlot::ShakeDuration);
    constexpr bool isIncorrect = true;
    co_await ReturnTiles({slot->RemoveTile(isIncorrect)});
}

Routine WordBuildGameManager::ReturnTiles(std::vector<Tile> tiles) {
    for (auto& tile : tiles) tileManager->FallTileOffScreenAndRippleIn(tile, OffscreenY());
    co_await Seconds(WordBuildLetterTile::FallDuration);
    NudgeRowsBack();
    co_await Seconds(postShakePause);
    Resume();
}

float WordBuildGameManager::OffscreenY() const {
    constexpr float distance = 10;
    const float screenBottom = mainCamera->ViewToWorld({0, 0}).y;
    return screenBottom - distance;
}

// --- Ending a level ---

Routine WordBuildGameManager::HandleWin() {
    constexpr double postWinCleanupDelay = 0.65; // the next page covers everything by then
    currentState = LevelWin;
    SetTouchEnabled(false);
    WordBuildingEvents::LevelCompleted();
    After(celebrationEffectsDelay, [this] { CelebrateLevel(); });
    co_await platformManager->JumpPlayerToEndPlatform();
    platformManager->CharactersCelebrate();
    co_await Seconds(celebrationDuration);
    ExitGame();
    co_await Seconds(postWinCleanupDelay);
    Cleanup();
}

void WordBuildGameManager::CelebrateLevel() {
    FadeBackgroundMusicTo(0, 0.5);
    sfxSource->PlayOnce(levelCompleteClip);
    slotManager->PlayCelebration();
    confetti->PlayLevelComplete();
}

void WordBuildGameManager::ExitGame() {
    currentState = Exiting;
    FadeBackgroundMusicTo(MusicLowVolume, 2);
    GameCompleteEvents::ShowGameComplete(levelNumber);
}

void WordBuildGameManager::OnBackButtonPressed() {
    if (currentState == LevelWin || currentState == Exiting) return;
    StopRoutines();
    currentState = Exiting;
    voManager->StopAllVo();
    FadeBackgroundMusicTo(MusicLowVolume, 0.5);
    SetTouchEnabled(false);
    Tweens::Stop(*mainCamera->GetObject());
    mainCamera->GetObject()->localPosition = cameraLocalHome;
    Cleanup();
    GameLevelSelectEvents::ReturnToLevelSelect();
}

// --- Sound ---

void WordBuildGameManager::StartBackgroundMusic() {
    if (musicSource->IsPlaying()) return FadeBackgroundMusicTo(MusicFullVolume, 2);
    musicSource->volume = MusicFullVolume;
    GameVisit::PlayMusic(musicSource);
}

void WordBuildGameManager::FadeBackgroundMusicTo(float volume, double seconds) {
    Tweens::Stop(*musicSource);
    Tweens::To([this] { return musicSource->volume; }, [this](float value) { musicSource->volume = value; },
               volume, seconds)
        .SetOwner(*musicSource);
}
