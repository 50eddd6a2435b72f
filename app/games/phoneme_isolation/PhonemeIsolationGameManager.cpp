#include "app/games/phoneme_isolation/PhonemeIsolationGameManager.h"

#include "app/shell/CameraManager.h"
#include "app/shell/HapticService.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"

COMPONENT(PhonemeIsolationGameManager)

void PhonemeIsolationGameManager::Fields(Archive& archive) {
    EACH_FIELD(archive, selectionCards, selection, game, pieces, giftBoxColors, giftBoxSpawner, giftBoxAnchor,
               giftTemplate, giftBoxTemplate, characters, host, conveyorBelt, hand, envelope, soundButton,
               scoreboard, presentation, balloons, transition, backButton, backgroundMusic, spawnFrequency);
    archive("spawnCorrectGiftsOnly", words.spawnCorrectGiftsOnly);
}

void PhonemeIsolationGameManager::Started() {
    GameVisit::PlayMusic(backgroundMusic);
    if (!Device::isDevelopmentBuild) words.spawnCorrectGiftsOnly = false;
    backButton->Clicked.Add(*this, [this] { OnBackButtonPressed(); });
    for (auto& [position, card] : selectionCards) {
        const bool isUnlocked = !PhonemeWords::UnlockedLists(position).empty();
        card->SetCardState(isUnlocked);
        card->AddOnPressedEvent(*this, [this, position] { OnSelectionButtonPressed(position); });
    }
}

// --- A party from beginning to end ---

void PhonemeIsolationGameManager::OnSelectionButtonPressed(PhonemePosition position) {
    if (transition->IsAnimating() || visit.IsLeaving()) return;
    // Played on the camera, since the card disappears before its voice clip ends.
    CameraManager::I()->Say(selectionCards.at(position)->GetObject()->Get<SoundSource>()->clip);
    phonemePosition = position;
    words.Begin(position, PhonemeWords::UnlockedLists(position));
    OpenParty();
}

// The host invites the child while the transition covers the screen.
void PhonemeIsolationGameManager::OpenParty() {
    const auto onFullscreen = [this] { Start(PlayGame()); };
    const auto onTransitionEnd = [this] { envelope->ForceClose(); };
    transition->Play(GreetingDuration, onFullscreen, onTransitionEnd);
}

Routine PhonemeIsolationGameManager::PlayGame() {
    InitializeGame();
    co_await Seconds(GiftboxDelay);
    while (!scoreboard->IsLastScore()) co_await FillGiftBox();
    co_await HoverOutGame();
    co_await presentation->Show(giftBoxes);
    co_await Celebrate();
    OpenParty();
}

void PhonemeIsolationGameManager::InitializeGame() {
    ClearGame(); // also shows the selection instead of the game, which the next two lines undo
    selection->SetActive(false);
    game->SetActive(true);
    characterIndex = Random::IndexExcept(int(characters.size()), characterIndex);
    const std::string& character = characters.at(size_t(characterIndex));
    presentation->Initialize(character);
    envelope->Initialize(phonemePosition, character);
    conveyorBelt->Reset();
    scoreboard->Initialize(ScoreGoal);
    spawnTimer = std::numeric_limits<double>::infinity(); // makes the first gift come right away
    handTimer = 0;
}

Routine PhonemeIsolationGameManager::FillGiftBox() {
    words.InitializePhoneme();
    soundButton->Disable(); // the button comes back once the box has landed
    const Ref<GiftBox> box = InitializeGiftbox();
    co_await box->FallTo(giftBoxAnchor->Position());
    co_await Seconds(GiftBox::LoudSeconds); // until the thud no longer drowns out the host's voice
    soundButton->Initialize(phonemePosition, words.CurrentPhoneme(), this);
    co_await soundButton->PlayIntroAudio();
    conveyorBelt->Rotate();
    co_await Until([box] { return box->IsComplete(); });
    conveyorBelt->Stop();
    soundButton->BeQuiet();
    co_await box->OnGiftboxCompleted();
    co_await scoreboard->Score(box);
}

Ref<GiftBox> PhonemeIsolationGameManager::InitializeGiftbox() {
    const auto object = giftBoxTemplate->Instantiate(pieces);
    object->SetPosition(giftBoxSpawner->Position());
    const auto box = object->Get<GiftBox>();
    giftBoxes.push_back(box);
    // A box has one star for each gift.
    const int giftCount = GiftBox::GetAmountOfStars(words.CorrectWordCount());
    box->Initialize(giftCount, giftBoxColors->GetRandomColor(), words.CurrentPhoneme(), this);
    return box;
}

Routine PhonemeIsolationGameManager::HoverOutGame() {
    for (auto& gift : std::exchange(gifts, {})) Start(gift->HoverOut(HoverOutDuration));
    Start(conveyorBelt->HoverOut(HoverOutDuration));
    Start(soundButton->HoverOut(HoverOutDuration));
    co_await scoreboard->HoverOut(HoverOutDuration);
}

Routine PhonemeIsolationGameManager::Celebrate() {
    balloons->GetObject()->SetActive(true);
    balloons->Play("Play");
    host->Fire("triggerDance");
    HapticService::Success();
    co_await Seconds(CelebrationDuration);
}

// --- Sorting gifts ---

void PhonemeIsolationGameManager::Frame() {
    UpdateGifts();
    if (Device::isDevelopmentBuild) HandleTestKeys();
    if (!isConveyorBeltMoving) return;
    SpawnGift();
    ShowHint();
}

void PhonemeIsolationGameManager::UpdateGifts() {
    const bool isMoving = conveyorBelt->IsActive() && conveyorBelt->IsMoving();
    if (isMoving == isConveyorBeltMoving) return;
    isConveyorBeltMoving = isMoving;
    for (auto& gift : gifts) {
        if (isMoving)
            gift->Move();
        else
            gift->Stop();
    }
}

void PhonemeIsolationGameManager::SpawnGift() {
    spawnTimer += Clock::FrameLength();
    const float secondsBetweenGifts = spawnFrequency * SpawnFrequencyMultiplier;
    const bool isDue = spawnTimer > secondsBetweenGifts;
    if (!isDue) return;
    const auto word = words.NextWord(WordsOnBelt());
    if (!word) return; // the next frame tries again
    const float screenEdge = Camera::Main()->ViewToWorld({1, 0}).x;
    const auto object = giftTemplate->Instantiate(pieces);
    object->SetPosition({screenEdge + 2, 0, 0});
    const auto gift = object->Get<Gift>();
    gifts.push_back(gift);
    gift->Initialize(word, this);
    spawnTimer = 0;
}

PhonemeWords::Words PhonemeIsolationGameManager::WordsOnBelt() const {
    PhonemeWords::Words onBelt;
    for (auto& gift : gifts) onBelt.push_back(gift->Word());
    return onBelt;
}

// A child who hasn't filled a box yet may not know what to do.
void PhonemeIsolationGameManager::ShowHint() {
    handTimer += Clock::FrameLength();
    if (handTimer <= HandDelay || scoreboard->Score() > 0) return;
    hand->Play("HandDragGift");
    handTimer = 0;
}

void PhonemeIsolationGameManager::OnWrongGiftDraggedToGiftbox() {
    conveyorBelt->AbruptStop(WrongGiftDelay);
    soundButton->SetButtonNotInteractableForTimeInterval(WrongGiftDelay);
    host->Fire("triggerWonder");
}

void PhonemeIsolationGameManager::OnGiftStored(Ref<Gift> gift) {
    words.RemoveCorrectWord(*gift->Word());
    std::erase(gifts, gift);
    host->Fire("triggerNod");
}

void PhonemeIsolationGameManager::RemoveGift(Ref<Gift> gift) {
    std::erase(gifts, gift);
    gift->GetObject()->Destroy();
}

void PhonemeIsolationGameManager::OnNarrationAudioStart() {
    ++narrations;
    if (narrations > 1) return;
    conveyorBelt->SetPausedForNarration(true);
    host->SetSwitch("isTalking", true);
}

void PhonemeIsolationGameManager::OnNarrationAudioEnd() {
    --narrations;
    if (narrations > 0) return;
    conveyorBelt->SetPausedForNarration(false);
    host->SetSwitch("isTalking", false);
}

// U gives the box its next star, P brings the boxes in again.
void PhonemeIsolationGameManager::HandleTestKeys() {
    if (Input::IsKeyPressed("U") && !giftBoxes.empty()) CurrentGiftBox()->RewardStar();
    if (Input::IsKeyPressed("P")) presentation->InitializeBoxes();
}

// --- Leaving ---

void PhonemeIsolationGameManager::OnBackButtonPressed() {
    const bool isPartyAboutToBegin = transition->IsAnimating();
    if (isPartyAboutToBegin) {
        StopGame();
        transition->ForceClose();
        ClearGame();
    } else if (IsOnSelectionScreen()) {
        const bool isFirstPress = visit.Leave();
        if (isFirstPress) backButton->GetObject()->SetActive(false);
    } else { // in the middle of a party
        StopGame();
        backButton->interactable = false;
        const auto onFullscreen = [this] { ClearGame(); };
        const auto onTransitionEnd = [this] { backButton->interactable = true; };
        transition->Play(/*fullscreenDuration*/ 0, onFullscreen, onTransitionEnd);
    }
}

void PhonemeIsolationGameManager::StopGame() {
    StopRoutines();
    conveyorBelt->Stop();
    soundButton->BeQuiet();
    for (auto& box : giftBoxes) box->Disable();
}

void PhonemeIsolationGameManager::ClearGame() {
    envelope->ForceClose();
    hand->Play("Idle");
    soundButton->Disable();
    balloons->GetObject()->SetActive(false);
    pieces->DestroyChildren();
    gifts.clear();
    giftBoxes.clear();
    game->SetActive(false);
    selection->SetActive(true);
}
