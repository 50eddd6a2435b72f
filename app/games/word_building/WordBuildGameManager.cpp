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

    using Self = WordBuildGameManager;
    const auto whilePlaying = [this](void (Self::*handle)(const Tile&)) {
        return [this, handle](const Tile& tile) {
            if (AcceptsInput()) (this->*handle)(tile);
        };
    };
    tileManager->OnTileDragStarted.Add(*this, whilePlaying(&Self::OnTileDragStarted));
    tileManager->OnTileDragging.Add(*this, whilePlaying(&Self::OnTileDragging));
    tileManager->OnTileDropped.Add(*this, whilePlaying(&Self::OnTileDropped));
    tileManager->OnTilePlaced.Add(*this, whilePlaying(&Self::OnTilePlaced));
}

void WordBuildGameManager::SetFingersOn(bool on) {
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
    SetFingersOn(true);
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
    const bool isFancy = introVoClip && !std::exchange(hasPlayedFancyIntro, true);
    FillRows();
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
        co_await Seconds(tileManager->PlayIntroRipple());
    }
    cameraDragController->SetEnabled(true);
    Resume();
}

void WordBuildGameManager::FillRows() {
    constexpr int maxWords = 6;
    remainingWords = level->targetWords;
    completedWordCount = 0;
    const int required = level->requiredWordCount;
    requiredWordCount = std::min(required < 1 ? int(level->targetWords.size()) : required, maxWords);

    platformManager->InitializePlayer();
    platformManager->SpawnEndPlatforms();
    platformManager->CalculatePositions(requiredWordCount);
    slotManager->SpawnSlots(level->slots);
    tileManager->SpawnTiles(level->playableLetters);
    SetInteractive(false);
    tileManager->HideAllTiles();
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
    co_await Seconds(delayAfterVo);
    platformManager->PlayPlayerWave();
    co_await Seconds(playerDuration);
    platformManager->PlayPlaceholderRippleAndGrownupWave();
    co_await Seconds(platformsDuration);
    slotManager->PlaySlotIntroRipple();
    co_await Seconds(monkeysDuration);
    tileManager->PlayIntroRipple();
    co_await Seconds(tilesDuration);
}

// --- Tiles ---

void WordBuildGameManager::OnTileDragStarted(const Tile& tile) {
    sfxSource->PlayOnce(tile->CurrentSlot ? tilePickUpFromSlotClip : tilePickUpFromPoolClip);
    tileManager->NudgeOtherTilesDown(tile);
    slotManager->NudgeDown();
}

void WordBuildGameManager::OnTileDragging(const Tile& tile) {
    slotManager->UpdateMonkeyProximity(tile->GetObject()->Position());
}

void WordBuildGameManager::OnTileDropped(const Tile& tile) {
    if (auto slot = slotManager->FindSlotFor(tile->GetObject()->Position())) {
        SnapTileToSlot(tile, slot);
    } else {
        sfxSource->PlayOnce(tileDropClip);
        HapticService::LightTap();
        NudgeBack();
        if (!tile->TryLaunchFlingFromRelease()) tileManager->TeleportTileHome(tile);
    }
    slotManager->ResetSlotsAfterDrag();
}

void WordBuildGameManager::SnapTileToSlot(const Tile& tile, const Ref<WordBuildSlot>& slot) {
    if (auto former = slot->RemoveTile(false)) tileManager->TeleportTileHome(former);
    if (!slotManager->WouldFillAllSlots(slot)) sfxSource->PlayOnce(tileSnapClip);
    HapticService::HeavyTap();
    tile->SnapToSlot(slot);
}

void WordBuildGameManager::OnTilePlaced(const Tile& tile) {
    slotManager->RecordPlacement(tile->CurrentSlot);
    const bool isFull = slotManager->AllSlotsFilled();
    if (!isFull && slotManager->IsAnyRemainingWordPossible(remainingWords)) return NudgeBack();
    currentState = WordComplete;
    SetInteractive(false);
    if (isFull)
        CheckWord();
    else
        Start(HandleEarlyMistake(tile->CurrentSlot));
}

void WordBuildGameManager::NudgeBack() {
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
    if (++completedWordCount == requiredWordCount) co_return void(Start(HandleWin()));

    const std::set<char> needed = ComputeNeededLetters();
    for (auto& tile : slotManager->ReturnNonAnchoredTiles())
        if (needed.contains(tile->Letter()))
            tileManager->FallTileOffScreenAndRippleIn(tile, BelowTheView());
        else
            tileManager->FallTileOffScreenAndDestroy(tile, BelowTheView());
    NudgeBack();
    Resume();
}

std::set<char> WordBuildGameManager::ComputeNeededLetters() const {
    std::set<char> letters;
    for (auto& word : remainingWords)
        for (size_t i = 0; i < std::min(word.size(), level->slots.size()); ++i)
            if (!level->slots[i].IsAnchored()) letters.insert(word[i]);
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
    co_await ReturnTiles({slot->RemoveTile(true)});
}

Routine WordBuildGameManager::ReturnTiles(std::vector<Tile> tiles) {
    for (auto& tile : tiles) tileManager->FallTileOffScreenAndRippleIn(tile, BelowTheView());
    co_await Seconds(WordBuildLetterTile::FallDuration);
    NudgeBack();
    co_await Seconds(postShakePause);
    Resume();
}

float WordBuildGameManager::BelowTheView() const {
    constexpr float distance = 10;
    return mainCamera->ViewToWorld({0, 0}).y - distance;
}

// --- Ending a level ---

Routine WordBuildGameManager::HandleWin() {
    constexpr double postWinCleanupDelay = 0.65; // the next page covers everything by then
    currentState = LevelWin;
    SetFingersOn(false);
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
    SetFingersOn(false);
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
