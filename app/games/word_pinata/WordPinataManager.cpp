#include "app/games/word_pinata/WordPinataManager.h"

#include "app/game_kit/ObjectPool.h"
#include "app/games/word_pinata/AnswerHitCandyPiece.h"
#include "app/games/word_pinata/PinataAudioManager.h"
#include "app/shell/HapticService.h"
#include "engine/base/Random.h"
#include "engine/device/Screen.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/physics/Body.h"
#include "engine/scene/Scenes.h"

COMPONENT(WordPinataManager)

void WordPinataManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainCamera, cameraBoundsAdjuster, wordLauncher, wordListManager, pinata, progressBar,
               sunAnimations, backButton, playAgainButton, correctAnswerEffect, incorrectAnswerEffect,
               hitCandyTemplate);
}

std::string WordPinataManager::CorrectWord() const {
    return currentWords.empty() ? "" : currentWords.front().word;
}

void WordPinataManager::Started() {
    WordRenderer::Tapped.Add(*this, [this](Vector2 point) { CheckForInput(point); });
    pinata->SetPinataDestroyedCallback([this] { PinataDestroyedCallback(); });
    backButton->Clicked.Add(*this, [this] { HandleBackButtonHit(); });
    playAgainButton->Clicked.Add(*this, [this] { PlayAgain(); });
    Screen::Changed.Add(*this, [this] { FitScreen(); });
    FitScreen();
    mainCamera->GetObject()->localPosition.y = PinataHeight;
    StartNewGame();
}

// --- Playing a game ---

static PinataColor RandomPinataColor() {
    const size_t colorCount = NamesOf(PinataColor()).All().size();
    return PinataColor(Random::Range(0, int(colorCount)));
}

void WordPinataManager::StartNewGame() {
    playAgainButton->GetObject()->SetActive(false);
    LetGuestsDance(false);

    currentWords.clear();
    currentPoints = totalIncorrectAnswers = numberOfLaunches = 0;
    wordsPerRound = StartingWordsPerRound;
    canAnimateProgressBar = false;

    const PinataColor color = RandomPinataColor();
    progressBar->SetHeadColor(color);
    pinata->ResetPinata(color);
    Start(TimedStartNewGame()); // moves the view to where the words fly, and starts the first round
}

Routine WordPinataManager::TimedStartNewGame() {
    co_await GameVisit::UntilShown();
    co_await Seconds(0.5);
    AnimateCamera(WordsHeight, 1.5);
    co_await Seconds(0.5);
    pinata->AnimatePinataOutOfView(); // the piñata comes back once the child has earned it
    co_await Seconds(1);
    AnimateProgressBarIn();
    StartNextRound();
}

void WordPinataManager::PlayAgain() {
    StartNewGame();
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::PlayAgainButton);
}

void WordPinataManager::HandleBackButtonHit() {
    if (!visit.Leave()) return;
    StopRoutines();
    wordLauncher->StopAll();
    Tweens::Stop(*mainCamera->GetObject());
    playAgainButton->GetObject()->SetActive(false);
}

// --- Playing a round ---

void WordPinataManager::StartNextRound() {
    currentRound.Stop();
    currentRound = Start(TimedStartNextRound());
}

// Launches the words repeatedly, one fewer each time, down to only the right one. This goes on until the
// child taps it, which stops currentRound.
Routine WordPinataManager::TimedStartNextRound() {
    co_await Seconds(2.8); // until the candy has stopped rattling, or it would drown out the word
    currentWords = wordListManager->GetWordsForLaunch(wordsPerRound);
    bool isFirstLaunch = true;
    for (;;) {
        PinataAudioManager::I()->PlayVox(currentWords.front().voxClip); // the right word comes first
        co_await Seconds(0.5);
        if (!isFirstLaunch) ReduceWordsPerRound(); // unless a wrong answer has already dropped a word
        isFirstLaunch = false;
        hasReducedWords = false;
        LaunchWords();
        co_await Seconds(TimeBetweenLaunches);
    }
}

void WordPinataManager::LaunchWords() {
    ++numberOfLaunches;
    const bool shouldShowTutorial = numberOfLaunches > 1 && !hasAnsweredCorrectly;
    wordLauncher->StartNextLaunches(currentWords, shouldShowTutorial);
}

void WordPinataManager::ReduceWordsPerRound() {
    if (wordsPerRound < 2 || hasReducedWords) return;
    hasReducedWords = true;
    --wordsPerRound;
    if (currentWords.size() < 2) return;
    const int removed = Random::Range(1, int(currentWords.size())); // never the right word, which is first
    currentWords.erase(currentWords.begin() + removed);
}

// --- Taps ---

// If several cards are under the finger, the right one counts.
void WordPinataManager::CheckForInput(Vector2 point) {
    std::vector<Ref<WordRenderer>> touched = Scenes::FindAll<WordRenderer>();
    std::erase_if(touched, [&](auto& card) { return !card->CanBeTapped() || !card->IsAt(point); });
    if (touched.empty() || visit.IsLeaving()) return;
    for (auto& card : touched)
        if (card->GetWord() == CorrectWord()) return HitCorrectAnswer(card);
    HitIncorrectAnswer(touched.front());
}

void WordPinataManager::HitCorrectAnswer(Ref<WordRenderer> card) {
    hasAnsweredCorrectly = true;
    canAnimateProgressBar = true;
    currentWords.clear();
    ++currentPoints;
    IncreaseWordsPerRound();
    wordLauncher->StopAll();
    CelebrateHit(card);

    if (currentPoints < TotalPointsToWin) return StartNextRound();
    currentRound.Stop();
    Start(EndGameSequence());
}

void WordPinataManager::CelebrateHit(const Ref<WordRenderer>& card) {
    const Vector2 position = card->GetObject()->Position().Flat();
    const auto effect = ObjectPoolManager::I()->Instantiate(correctAnswerEffect, position, 0);
    effect->Get<ParticleSystem>()->Effect().colors = card->Colors().All();
    card->GetObject()->Destroy();
    ApplyExplosiveForce(position);
    Start(AnimateSpawnCandyAtHit(position));
    sunAnimations->PlayCorrectAnimation();
    for (auto& guest : Scenes::FindAll<PinataGuest>()) guest->Cheer();
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::AnswerCorrect);
    HapticService::Success();
}

void WordPinataManager::IncreaseWordsPerRound() {
    const bool isDue = currentPoints % PointsBeforeIncreasingAnswers == 0 && wordsPerRound < MaxWordsPerRound;
    if (wordsPerRound == 1 || isDue) ++wordsPerRound; // a single word leaves no choice
}

void WordPinataManager::HitIncorrectAnswer(Ref<WordRenderer> card) {
    wordListManager->AddMissedWord(CorrectWord());
    wordLauncher->StopAll();
    CountIncorrectAnswer();
    ReduceWordsPerRound();
    progressBar->RemoveRecentObjects();

    ObjectPoolManager::I()->Instantiate(incorrectAnswerEffect, card->GetObject()->Position(), 0);
    for (auto& each : Scenes::FindAll<WordRenderer>()) {
        const bool showErrorOverlay = each == card;
        each->HitWordIncorrect(showErrorOverlay);
    }
    sunAnimations->PlayIncorrectAnimation();
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::AnswerIncorrect);
    HapticService::Warning();
}

void WordPinataManager::CountIncorrectAnswer() {
    if (currentPoints == 0) return;
    ++totalIncorrectAnswers;
    if (totalIncorrectAnswers < NumberOfIncorrectAnswersToRemovePoint) return;
    totalIncorrectAnswers = 0;
    --currentPoints;
}

void WordPinataManager::ApplyExplosiveForce(Vector2 center) {
    constexpr float Radius = 10, Force = 15, Spin = 10;
    for (auto& card : Scenes::FindAll<WordRenderer>()) {
        card->FadeOutText(); // even if the card is too far away to be pushed
        const Ref<Object> object = card->GetObject();
        const Vector2 offset = object->Position().Flat() - center;
        if (offset.Length() > Radius) continue;
        object->Get<Body>()->Push(offset.Normalized() * Force);
        object->Get<Body>()->Turn(Random::Range(-Spin, Spin));
        ObjectTweens::Scale(object, {0.2f, 0.2f, 1}, 2).SetEase(Ease::Linear);
    }
}

Routine WordPinataManager::AnimateSpawnCandyAtHit(Vector2 position) {
    for (int pair = 0; pair < NumberOfCandyPerHit / 2; ++pair) {
        SpawnHitCandy(position);
        SpawnHitCandy(position);
        co_await Seconds(0.01);
    }
}

void WordPinataManager::SpawnHitCandy(Vector2 center) {
    const Vector2 offset{Random::Range(-1.5f, 1.5f), Random::Range(-1.f, 1.f)};
    const auto candy = hitCandyTemplate->Instantiate(center + offset, Random::Range(0.f, 360.f));
    candy->Get<AnswerHitCandyPiece>()->InitializeCandy(progressBar->RandomColor(),
                                                       progressBar->VacuumDestination(),
                                                       [this] { HandleCandyReachedDestination(); });
}

// The first piece of candy to arrive makes the jar fill up. The others just disappear.
void WordPinataManager::HandleCandyReachedDestination() {
    if (!canAnimateProgressBar) return;
    canAnimateProgressBar = false;
    progressBar->SpawnCandy(NumberOfCandyAddedToProgressBar);
}

// --- The piñata ---

Routine WordPinataManager::EndGameSequence() {
    PinataAudioManager::I()->PlaySoundEffect(SoundEffects::EndOfRound);
    co_await Seconds(3); // time for the last candy to fall into the jar
    AnimateProgressBarOut();
    pinata->AnimatePinataIntoView();
    AnimateCamera(PinataHeight, 2.5).SetDelay(0.4);
}

// The camera follows the candy down to the lawn.
void WordPinataManager::PinataDestroyedCallback() {
    if (visit.IsLeaving()) return;
    LetGuestsDance(true);
    AnimateCamera(GroundHeight, 2.5).SetDelay(1).OnComplete([this] {
        pinata->AnimatePinataOutOfView();
        playAgainButton->GetObject()->SetActive(true);
    });
}

void WordPinataManager::LetGuestsDance(bool on) {
    for (auto& guest : Scenes::FindAll<PinataGuest>()) guest->Dance(on);
}

// --- Visuals ---

Tween WordPinataManager::AnimateCamera(float height, double seconds) {
    return ObjectTweens::Position(mainCamera->GetObject(), &Vector3::y, height, seconds)
        .SetEase(Ease::InOutQuad);
}

void WordPinataManager::FitScreen() {
    cameraBoundsAdjuster->AdjustCameraSize();
    pinata->FitScreen();
    const Ref<Object> bar = progressBar->GetObject();
    if (progressBarIsVisible)
        ObjectTweens::LocalPosition(bar, &Vector3::x, CalculateProgressBarTargetX(), 0.3);
    else
        bar->localPosition.x = HiddenProgressBarX();
}

void WordPinataManager::AnimateProgressBarIn() {
    progressBarIsVisible = true;
    ObjectTweens::LocalPosition(progressBar->GetObject(), &Vector3::x, CalculateProgressBarTargetX(), 0.6);
}

void WordPinataManager::AnimateProgressBarOut() {
    progressBarIsVisible = false;
    ObjectTweens::LocalPosition(progressBar->GetObject(), &Vector3::x, HiddenProgressBarX(), 0.5)
        .OnComplete([this] { progressBar->ResetProgressBar(); });
}

float WordPinataManager::CalculateProgressBarTargetX() const {
    const float notchWidth = progressBar->GetSafeAreaOffsetX();
    const float distanceFromEdge = notchWidth > 0 ? progressBar->Width() / 2 : 2;
    return HalfViewWidth() - notchWidth - distanceFromEdge;
}
