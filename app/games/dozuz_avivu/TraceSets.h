// TraceSets: what a child draws among the stars: single letters at first, then short words, newer ones more
// often.
#pragma once

#include "app/curriculum/GameConfiguration.h"
#include "app/curriculum/GameContents.h"
#include "app/curriculum/UnlockCurriculumSo.h"

class TraceSets {
public:
    // With testingWords, always the same word, to try how its letters are drawn.
    TraceSets(const UnlockCurriculumSo& curriculum, int lesson, Asset<DozuzAvivuConfigurationSO> config,
              bool testingWords = false);

    // A word, or a letter, which may be a capital. The same never comes twice running if there is another.
    std::string ChooseNext();

    using Texts = std::vector<std::string>; // one that stands there twice is drawn twice as often
    const Texts& Words() const { return traceableWords; }
    const Texts& Letters() const { return traceableLetters; }

private:
    using Rewards = std::vector<Asset<DozuzAvivuRewardSO>>; // of one lesson
    using RewardsByLesson = std::map<int, Rewards>;

    static void Add(const Rewards& rewards, int lessonsSince, Texts& to);
    int CountBefore(const RewardsByLesson& rewards) const;
    void CreateWordList(const RewardsByLesson& words);
    void CreateLetterList(const RewardsByLesson& letters);

    int currentLesson;
    Asset<DozuzAvivuConfigurationSO> rules;
    Texts traceableWords, traceableLetters;
    std::string previousTraceSet;
};
