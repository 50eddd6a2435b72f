#include "app/games/vavoro_vazur/VavoroVazursGameManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/game_kit/CameraMoves.h"
#include "app/game_kit/ObjectPool.h"
#include "app/game_kit/WeightedDraw.h"
#include "app/games/vavoro_vazur/CloudCharacter.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/games/vavoro_vazur/OnboardingHints.h"
#include "app/games/vavoro_vazur/PopupExitGame.h"
#include "app/games/vavoro_vazur/SceneryObject.h"
#include "app/games/vavoro_vazur/StickerCollection.h"
#include "app/games/vavoro_vazur/StickerLetter.h"
#include "app/games/vavoro_vazur/WordCharacter.h"
#include "app/shell/AudioManager.h"
#include "app/user/UserManager.h"
#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundSource.h"

#include <cctype>

DATA_ASSET(LetterTable)
COMPONENT(VavoroVazursGameManager)

using State = VavoroVazursGameState;

void VavoroVazursGameManager::Fields(Archive& archive) {
    EACH_FIELD(archive, gameCanvas, uiCanvas, backgroundMusicSrc, stickerCollection, exitPopup, backButton,
               letterDragOnboarding, sunObj, attentionBackdrop, cloudContainer, letterContainer,
               wordCharacterContainer, initialLetterSpawnPoint, cloudTemplate, letterTemplate, wordTemplate,
               letterTable);
}

const Messages& VavoroVazursGameManager::Handlers() const {
    using Self = VavoroVazursGameManager;
    static const Messages all{
        {"LetterBeingDraggedMsg", &Self::LetterBeingDraggedMsg},
        {"LetterNotBeingDraggedMsg", &Self::LetterNotBeingDraggedMsg},
        {"LetterBeingEatenMsg", &Self::LetterBeingEatenMsg},
        {"LetterCharacterDissipatedMsg", &Self::LetterCharacterDissipatedMsg},
        {"CloudCharacterPrePresentingMsg", &Self::CloudCharacterPrePresentingMsg},
        {"CloudCharacterPresentingMsg", &Self::CloudCharacterPresentingMsg},
        {"CloudCharacterPoppedMsg", &Self::CloudCharacterPoppedMsg},
        {"WordCharacterIntroductionCompleteMsg", &Self::WordCharacterIntroductionCompleteMsg},
        {"WordCharacterDissipatedMsg", &Self::WordCharacterDissipatedMsg},
        {"ExitGameMsg", &Self::ExitGameMsg},
        {"OnSceneryColorChangeRequestMsg", &Self::OnSceneryColorChangeRequestMsg}};
    return all;
}

// --- Starting and leaving ---

void VavoroVazursGameManager::Created() {
    Singleton::Created();
    letterSpawnPoints = Scenes::FindAll<LetterSpawnPoint>();
    std::erase(letterSpawnPoints, initialLetterSpawnPoint); // used only by the tutorial's letter
    scenery = Scenes::FindAll<SceneryObject>();
    for (auto& object : scenery) object->SetColor(currentSceneryPalette);
    backButton->Clicked.Add(*this, [this] { OnExitButtonClicked(); });
    MainLoop::FocusChanged.Add(*this, [this](bool isGained) {
        if (!isGained) DropHeldLetters();
    });
}

// If a link takes the child out of the valley while the cloud is eating, the music is still quiet.
void VavoroVazursGameManager::Destroyed() {
    const auto audio = AudioManager::Instance();
    if (audio && gameState == State::Takeover) audio->UnDuckMusic();
}

Routine VavoroVazursGameManager::BeginPlay() {
    co_await GameVisit::UntilShown();
    GameVisit::PlayMusic(backgroundMusicSrc);
    SpawnCloud();
    if (Child()->vavoroVazurPlays > 0) { // the child already knows how to feed the cloud
        spawnLetterTimer = 0.2f;
        SetGameState(State::Normal);
    } else {
        SpawnInitialLetterCharacter();
        SetGameState(State::Tutorial);
    }
}

void VavoroVazursGameManager::SetGameState(State newGameState) {
    previousGameState = gameState;
    gameState = newGameState;
    backButton->GetObject()->SetActive(newGameState != State::Takeover);
    if (newGameState == State::Takeover) {
        AudioManager::Instance()->DuckMusic(-5);
        DropHeldLetters(); // the child may have picked up another letter while the first one flew
        IgnoreInput(true);
    } else if (previousGameState == State::Takeover) {
        AudioManager::Instance()->UnDuckMusic();
        IgnoreInput(false);
    }
    OnGameStateChange();
}

void VavoroVazursGameManager::DropHeldLetters() const {
    gameCanvas->Send("ApplicationPausedMsg", 0, Object::Reach::Below);
}

void VavoroVazursGameManager::IgnoreInput(bool on) const {
    for (auto& root : {gameCanvas, uiCanvas}) root->Send("IngoreUserInputMsg", on, Object::Reach::Below);
}

void VavoroVazursGameManager::OnExitButtonClicked() {
    if (gameState != State::Takeover && !visit.IsLeaving()) exitPopup->Show(GetObject());
}

void VavoroVazursGameManager::ExitGameMsg() {
    if (visit.Leave()) backgroundMusicSrc->Stop();
}

// --- Letters ---

void VavoroVazursGameManager::Frame() {
    if (gameState != State::Normal || spawnLetterTimer <= 0) return;
    spawnLetterTimer -= float(Clock::FrameLength());
    if (spawnLetterTimer > 0) return;
    SpawnLetterCharacter();
    spawnLetterTimer = GetNextCharacterSpawnTime();
}

float VavoroVazursGameManager::GetNextCharacterSpawnTime() const {
    return activeLetters.size() < FewLetters ? 0.3f : Random::Range(1.f, 3.f);
}

void VavoroVazursGameManager::SpawnLetterCharacter() {
    if (activeLetters.size() >= MaxCharacterLetters) return;
    LetterSpawnPoint& point = *letterSpawnPoints[GetRandomSpawnPointWeighted()];
    const LetterSpawnData& data = letterTable->letters[GetRandomLetterWeighted()];
    MakeLetter(data, point, Random::Range(0.f, 100.f) < data.capitalLetterChance);
    point.SetUsed();
    activeLetters.push_back(data.letter[0]);
}

void VavoroVazursGameManager::SpawnInitialLetterCharacter() {
    const auto letter = MakeLetter(letterTable->letters.front(), *initialLetterSpawnPoint, false);
    letter->StayInSight();
    letterSpawnFIFOQueue.push_back(0);
    letterDragOnboarding->ShowOnboarding(letter, cloudCharacter->GetObject());
}

Ref<LetterCharacter> VavoroVazursGameManager::MakeLetter(const LetterSpawnData& data, LetterSpawnPoint& point,
                                                         bool isCapital) {
    const char letter = isCapital ? char(std::toupper(data.letter[0])) : data.letter[0];
    const auto made = ObjectPoolManager::I()->Instantiate(letterTemplate, point.GetObject()->Position(), 0);
    made->SetParent(letterContainer);
    const auto character = made->Get<LetterCharacter>();
    character->SetupAfterSpawn(letter, GetObject(), point.spawnPositionType, point.MaxHoldTime());
    return character;
}

size_t VavoroVazursGameManager::GetRandomSpawnPointWeighted() const {
    constexpr int chanceToHideUnseen = 10; // percent
    std::vector<int> weights;
    for (auto& point : letterSpawnPoints) {
        const Vector2 positionInView = Camera::Main()->WorldToView(point->GetObject()->Position());
        const bool isVisible = Rect{0, 0, 1, 1}.Contains(positionInView);
        const bool isHidingPlace = point->spawnPositionType == SpawnPointType::HideSpotBackground;
        // Letters seldom hide off screen, where the child can't see them.
        const bool isSkipped = isHidingPlace && !isVisible && Random::Range(0, 100) >= chanceToHideUnseen;
        weights.push_back(point->IsSpawnPointTaken() || isSkipped ? 0 : point->weight);
    }
    return RandomIndexByWeight(weights);
}

size_t VavoroVazursGameManager::GetRandomLetterWeighted() {
    std::vector<int> weights;
    for (size_t i = 0; i < letterTable->letters.size(); ++i) {
        const LetterSpawnData& data = letterTable->letters[i];
        const bool isRecent = std::ranges::count(letterSpawnFIFOQueue, i) > 0;
        const bool isActive = std::ranges::count(activeLetters, data.letter[0]) > 0;
        weights.push_back(isRecent || isActive ? 0 : data.weight);
    }
    const size_t drawn = RandomIndexByWeight(weights);
    letterSpawnFIFOQueue.push_back(drawn);
    if (letterSpawnFIFOQueue.size() > MaxRecentLetters) letterSpawnFIFOQueue.pop_front();
    return drawn;
}

void VavoroVazursGameManager::LetterBeingDraggedMsg(Ref<Object> letter) {
    letterDragOnboarding->CancelOnboarding();
    gameCanvas->Send("IngoreUserInputMsg", true, Object::Reach::Below);
    OnCharacterLetterBeingDragged(letter->Get<LetterCharacter>());
}

void VavoroVazursGameManager::LetterNotBeingDraggedMsg() {
    gameCanvas->Send("IngoreUserInputMsg", false, Object::Reach::Below);
    OnCharacterLetterNotBeingDragged();
}

void VavoroVazursGameManager::LetterCharacterDissipatedMsg(int letter) {
    const auto active = std::ranges::find(activeLetters, char(std::tolower(letter)));
    if (active != activeLetters.end()) activeLetters.erase(active);
    if (previousGameState == State::Tutorial) ++Child()->vavoroVazurPlays;
    spawnLetterTimer = GetNextCharacterSpawnTime();
}

// --- The cloud and its words ---

void VavoroVazursGameManager::SpawnCloud() {
    const auto cloud = ObjectPoolManager::I()->Instantiate(cloudTemplate, {}, 0);
    cloud->SetParent(cloudContainer);
    cloudCharacter = cloud->Get<CloudCharacter>();
    cloudCharacter->SetupAfterSpawn(GetObject());
    if (auto follow = Camera::Main()->GetObject()->Get<CameraFollow>()) follow->SetTarget(cloud);
}

void VavoroVazursGameManager::CloudCharacterPrePresentingMsg() { attentionBackdrop->Play("on"); }

void VavoroVazursGameManager::CloudCharacterPresentingMsg(int letter) {
    SpawnWordCharacter(char(letter), cloudCharacter->GetObject()->Position());
}

void VavoroVazursGameManager::SpawnWordCharacter(char letter, Vector3 spawnPos) {
    const std::string lowerCase(1, char(std::tolower(letter)));
    // All letters in the valley come from the table, so it has an entry for this one.
    const auto data = std::ranges::find(letterTable->letters, lowerCase, &LetterSpawnData::letter);
    const auto character = ObjectPoolManager::I()->Instantiate(wordTemplate, spawnPos, 0);
    character->SetParent(wordCharacterContainer);
    nextStickerSlot = stickerCollection->GetNotSoRandomStickerSlot(); // the first free one
    const Ref<Object> slotObject = nextStickerSlot ? nextStickerSlot->GetObject() : nullptr;
    wordCharacterToPresent = character->Get<WordCharacter>();
    wordCharacterToPresent->SetupAfterSpawn(CollectionExtensions::GetRandomEntry(data->words), letter,
                                            GetObject(), slotObject);
    stickerCollection->EnsureShowingCorrectPage(); // the child may have turned to an earlier page
}

void VavoroVazursGameManager::CloudCharacterPoppedMsg() { wordCharacterToPresent->RevealMsg(); }

void VavoroVazursGameManager::WordCharacterIntroductionCompleteMsg() { attentionBackdrop->Play("off"); }

void VavoroVazursGameManager::WordCharacterDissipatedMsg() {
    if (nextStickerSlot) stickerCollection->ActivateSticker(nextStickerSlot, wordCharacterToPresent->Word());
    cloudCharacter->Reappear();
    SetGameState(State::Normal);
}

// --- Day and night ---

void VavoroVazursGameManager::ChangeSceneryPalette(float animTime) {
    currentSceneryPalette = 1 - currentSceneryPalette;
    ObjectTweens::LocalRotation(sunObj, currentSceneryPalette * SunAngle, animTime).SetEase(Ease::InOutSine);
    for (auto& object : scenery) object->AnimateToColor(currentSceneryPalette, animTime);
}
