#include "app/games/word_pinata/WordLauncher.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/games/word_pinata/PinataAudioManager.h"
#include "engine/base/Log.h"
#include "engine/physics/Body.h"
#include "engine/scene/Scenes.h"

COMPONENT(WordLauncher)

void WordLauncher::Fields(Archive& archive) {
    EACH_FIELD(archive, mainCamera, difficultyOptions, difficulty, launchForce, launchForceSquare,
               backgroundColors);
}

void WordLauncher::SetDifficulty(PinataDifficulty newDifficulty) {
    if (!difficultyOptions.contains(newDifficulty))
        return Log::Error("There are no words of the difficulty {}", EnumName(newDifficulty));
    difficulty = newDifficulty;
}

void WordLauncher::StartNextLaunches(const std::vector<WordLaunchItem>& words, bool showTutorial) {
    StopAll();
    for (auto& earlier : Scenes::FindAll<WordRenderer>()) earlier->FadeOutText();
    unusedColors = backgroundColors;
    launching = Start(LaunchAllWords(words, showTutorial));
}

Routine WordLauncher::LaunchAllWords(std::vector<WordLaunchItem> words, bool showTutorial) {
    struct Rhythm {
        size_t wordsPerBatch;
        float pause; // between batches, in seconds
    };
    constexpr size_t allWords = 100; // a launch never has more words than this
    // One by one, in pairs, or all in a single batch.
    static const std::vector<Rhythm> rhythms{{1, 1}, {2, 1.2f}, {allWords, /*pause*/ 0}};
    const Rhythm rhythm = CollectionExtensions::GetRandomEntry(rhythms);
    CollectionExtensions::Shuffle(words);

    // Each word gets its own section of the bottom edge, so that none hides another.
    const float viewWidth = 2 * mainCamera->halfHeight * mainCamera->Aspect();
    const float sectionWidth = viewWidth / float(words.size());
    std::vector<float> leftEnds;
    for (size_t i = 0; i < words.size(); ++i)
        leftEnds.push_back(sectionWidth * (float(i) - float(words.size()) / 2));
    CollectionExtensions::Shuffle(leftEnds);

    for (size_t i = 0; i < words.size(); ++i) {
        if (i > 0 && i % rhythm.wordsPerBatch == 0) co_await Seconds(rhythm.pause);
        PinataAudioManager::I()->PlaySoundEffect(SoundEffects::CandyLaunch);
        co_await Seconds(0.25); // the sound starts a little before its word appears
        LaunchWord(words[i], Random::Range(leftEnds[i], leftEnds[i] + sectionWidth), showTutorial);
    }
}

// Throws a word towards the top edge, and halfway to the middle.
void WordLauncher::LaunchWord(const WordLaunchItem& word, float x, bool showTutorial) {
    constexpr float AimVariance = 1, RotationalForce = 15;
    const Vector3 start{x, -mainCamera->halfHeight, 0};
    const auto card = difficultyOptions.at(difficulty)->Instantiate(start)->Get<WordRenderer>();
    if (unusedColors.empty()) unusedColors = backgroundColors;
    card->SetWord(word.word, CollectionExtensions::PopRandomListEntry(unusedColors), word.isCorrect);
    if (word.isCorrect && showTutorial) card->ShowTutorial();

    const Vector2 target{x / 2, mainCamera->halfHeight};
    const Vector2 variance{Random::Range(-AimVariance, AimVariance),
                           Random::Range(-AimVariance, AimVariance)};
    const Vector2 direction = target - start.Flat() + variance;
    const auto body = card->GetObject()->Get<Body>();
    body->Push(direction.Normalized() * LaunchForce());
    body->AddTorque(Random::Range(-RotationalForce, RotationalForce));
}

// Just strong enough for a word to turn back shortly before the top edge.
float WordLauncher::LaunchForce() const {
    constexpr float Square = 1, Wide = 2.16f;
    return Lerp(launchForceSquare, launchForce, InverseLerp(Square, Wide, mainCamera->Aspect()));
}
