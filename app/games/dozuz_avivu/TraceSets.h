// TraceSets: chooses each round's trace set, the text that a child draws among the stars: a single
// letter at first, later a short word. Newer ones come up more often.
#pragma once

#include "app/curriculum/GameConfiguration.h"
#include "app/curriculum/GameContents.h"
#include "app/curriculum/UnlockCurriculumSo.h"

class TraceSets {
public:
    // With testingWords, it always returns the same word, for checking how letters are drawn.
    TraceSets(const UnlockCurriculumSo& curriculum, int lesson, Asset<DozuzAvivuConfigurationSO> config,
              bool testingWords = false);

    // A word or a letter, which may be a capital. Never repeats the previous one if there's another.
    std::string ChooseNext();

    using Texts = std::vector<std::string>; // duplicates make a text more likely
    const Texts& Words() const { return traceableWords; }
    const Texts& Letters() const { return traceableLetters; }

private:
    using Rewards = std::vector<Asset<DozuzAvivuRewardSO>>; // a single lesson's rewards
    using RewardsByLesson = std::map<int, Rewards>;

    static void Add(const Rewards& rewards, int newerLessons, Texts& texts);
    int CountBefore(const RewardsByLesson& rewards) const;
    void CreateWordList(const RewardsByLesson& words);
    void CreateLetterList(const RewardsByLesson& letters);

    int currentLesson;
    Asset<DozuzAvivuConfigurationSO> rules;
    Texts traceableWords, traceableLetters;
    std::string previousTraceSet;
};
