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
    words.spawnCorrectGiftsOnly &= Device::isDevelopmentBuild;
    backButton->Clicked.Add(*this, [this] { OnBackButtonPressed(); });
    for (auto& [position, card] : selectionCards) {
        card->SetCardState(!PhonemeWords::Reached(position).empty());
        card->AddOnPressedEvent(*this, [this, where = position] { OnSelectionButtonPressed(where); });
    }
}

// --- A party from beginning to end ---

void PhonemeIsolationGameManager::OnSelectionButtonPressed(PhonemePosition position) {
    if (transition->IsAnimating() || visit.IsLeaving()) return;
    // Played on the camera, since the card disappears before its voice clip ends.
    CameraManager::I()->Say(selectionCards.at(position)->GetObject()->Get<SoundSource>()->clip);
    phonemePosition = position;
    words.Begin(position, PhonemeWords::Reached(position));
    OpenParty();
}

// The host invites the child while the transition covers the screen.
void PhonemeIsolationGameManager::OpenParty() {
    transition->Play(GreetingDuration, [this] { Start(PlayGame()); }, [this] { envelope->ForceClose(); });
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
    ClearGame();
    selection->SetActive(false);
    game->SetActive(true);
    lastCharacter = Random::Other(int(characters.size()), lastCharacter);
    const std::string& character = characters.at(size_t(lastCharacter));
    presentation->Initialize(character);
    envelope->Initialize(phonemePosition, character);
    conveyorBelt->Reset();
    scoreboard->Initialize(ScoreGoal);
    spawnTimer = std::numeric_limits<double>::infinity(); // makes the first gift come right away
    handTimer = 0;
}

Routine PhonemeIsolationGameManager::FillGiftBox() {
    words.InitializePhoneme();
    soundButton->Disable(); // until it asks for the new sound
    const Ref<GiftBox> box = InitializeGiftbox();
    co_await box->FallTo(giftBoxAnchor->Position());
    co_await Seconds(GiftBox::LoudSeconds);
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
    auto box = giftBoxTemplate->Instantiate(pieces);
    box->SetPosition(giftBoxSpawner->Position());
    giftBoxes.push_back(box->Get<GiftBox>());
    CurrentGiftBox()->Initialize(GiftBox::GetAmountOfStars(words.CorrectWordCount()),
                                 giftBoxColors->GetRandomColor(), words.CurrentPhoneme(), this);
    return CurrentGiftBox();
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
    TellGifts();
    if (Device::isDevelopmentBuild) FollowKeys();
    if (!isConveyorBeltMoving) return;
    SpawnGift();
    OfferHand();
}

void PhonemeIsolationGameManager::TellGifts() {
    const bool isMoving = conveyorBelt->IsActive() && conveyorBelt->IsMoving();
    if (std::exchange(isConveyorBeltMoving, isMoving) == isMoving) return;
    for (auto& gift : gifts) {
        if (isMoving)
            gift->Move();
        else
            gift->Stop();
    }
}

void PhonemeIsolationGameManager::SpawnGift() {
    spawnTimer += Clock::FrameLength();
    if (spawnTimer <= spawnFrequency * SpawnFrequencyMultiplier) return;
    PhonemeWords::Words onBelt;
    for (auto& gift : gifts) onBelt.push_back(gift->Word());
    auto word = words.NextWord(onBelt);
    if (!word) return;
    auto gift = giftTemplate->Instantiate(pieces);
    gift->SetPosition({Camera::Main()->ViewToWorld({1, 0}).x + 2, 0, 0}); // just off the right edge
    gifts.push_back(gift->Get<Gift>());
    gifts.back()->Initialize(word, this);
    spawnTimer = 0;
}

// A child who hasn't filled a box yet may not know what to do.
void PhonemeIsolationGameManager::OfferHand() {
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
    if (narrations++ > 0) return;
    conveyorBelt->SetNarrated(true);
    host->Set("isTalking", true);
}

void PhonemeIsolationGameManager::OnNarrationAudioEnd() {
    if (--narrations > 0) return;
    conveyorBelt->SetNarrated(false);
    host->Set("isTalking", false);
}

// Test keys: U gives the box its next star, P brings the boxes in again.
void PhonemeIsolationGameManager::FollowKeys() {
    if (Input::IsKeyPressed("U") && !giftBoxes.empty()) CurrentGiftBox()->RewardStar();
    if (Input::IsKeyPressed("P")) presentation->InitializeBoxes();
}

// --- Leaving ---

void PhonemeIsolationGameManager::OnBackButtonPressed() {
    const bool isCovered = transition->IsAnimating();
    if (IsOnSelectionScreen() && !isCovered) {
        if (visit.Leave()) backButton->GetObject()->SetActive(false);
        return;
    }
    StopRoutines();
    conveyorBelt->Stop();
    soundButton->BeQuiet();
    for (auto& box : giftBoxes) box->Disable();

    if (isCovered) {
        transition->ForceClose();
        return ClearGame();
    }
    backButton->interactable = false;
    transition->Play(0, [this] { ClearGame(); }, [this] { backButton->interactable = true; });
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
