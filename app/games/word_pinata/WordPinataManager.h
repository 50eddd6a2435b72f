// WordPinataManager: the piñata game. A voice says a word, and words fly up. Once the child has tapped the
// right one eight times, the piñata can be broken.
#pragma once

#include "app/game_kit/GameVisit.h"
#include "app/games/word_pinata/Pinata.h"
#include "app/games/word_pinata/PinataScenery.h"
#include "app/games/word_pinata/ProgressBarCandySpawner.h"
#include "app/games/word_pinata/WordLauncher.h"
#include "app/games/word_pinata/WordListManager.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/motion/Tween.h"

class WordPinataManager : public Script {
public:
    static constexpr int TotalPointsToWin = 8;

    void StartNewGame();
    void PlayAgain(); // StartNewGame, with the button's sound
    void HandleBackButtonHit();

    int Points() const { return currentPoints; }
    std::string CorrectWord() const; // the spoken word; empty while taps don't count

    void Fields(Archive& archive) override;

private:
    static constexpr int StartingWordsPerRound = 1, MaxWordsPerRound = 5;
    static constexpr int PointsBeforeIncreasingAnswers = 3;
    static constexpr int NumberOfIncorrectAnswersToRemovePoint = 3;
    static constexpr double TimeBetweenLaunches = 6; // in seconds
    static constexpr int NumberOfCandyPerHit = 15;   // candy bursts out in pairs, so there are really 14
    static constexpr int NumberOfCandyAddedToProgressBar = 15;
    // Heights of the camera: at the piñata, while words fly, and at the lawn.
    static constexpr float PinataHeight = 16.62f, WordsHeight = 0, GroundHeight = -5.4f;

    void Started() override;
    Routine TimedStartNewGame();

    // A round lasts until the right word is tapped.
    void StartNextRound();
    Routine TimedStartNextRound();
    void LaunchWords();
    void ReduceWordsPerRound(); // drops a wrong word, but only one for each launch

    void CheckForInput(Vector2 point);
    void HitCorrectAnswer(Ref<WordRenderer> card);
    void CelebrateHit(const Ref<WordRenderer>& card);
    void HitIncorrectAnswer(Ref<WordRenderer> card);
    void IncreaseWordsPerRound();
    void CountIncorrectAnswer(); // may cost a point
    void ApplyExplosiveForce(Vector2 center);
    Routine AnimateSpawnCandyAtHit(Vector2 position);
    void SpawnHitCandy(Vector2 center);
    void HandleCandyReachedDestination();

    Routine EndGameSequence();
    void PinataDestroyedCallback();
    void LetGuestsDance(bool on);

    Tween AnimateCamera(float height, double seconds);
    void AnimateProgressBarIn();
    void AnimateProgressBarOut();
    void FitScreen();
    float HalfViewWidth() const { return mainCamera->halfHeight * mainCamera->Aspect(); }
    float HiddenProgressBarX() const { return HalfViewWidth() + 6; }
    float CalculateProgressBarTargetX() const;

    Ref<Camera> mainCamera;
    Ref<CameraBoundsAdjuster> cameraBoundsAdjuster;
    Ref<WordLauncher> wordLauncher;
    Ref<WordListManager> wordListManager;
    Ref<Pinata> pinata;
    Ref<ProgressBarCandySpawner> progressBar;
    Ref<SunAnimations> sunAnimations;
    Ref<CanvasButton> backButton, playAgainButton;
    Asset<ObjectTemplate> correctAnswerEffect, incorrectAnswerEffect, hitCandyTemplate;

    GameVisit visit{"word_pinatas"};
    TaskHandle currentRound;
    std::vector<WordLaunchItem> currentWords; // the right one first
    int currentPoints = 0, totalIncorrectAnswers = 0;
    int wordsPerRound = StartingWordsPerRound; // how many words fly up at a time
    int numberOfLaunches = 0;                  // in this game
    bool hasAnsweredCorrectly = false;         // since the scene was loaded
    bool hasReducedWords = false;              // a wrong word has been dropped since the last launch
    bool canAnimateProgressBar = false;        // from a hit until the first piece of its candy arrives
    bool progressBarIsVisible = false;
};
