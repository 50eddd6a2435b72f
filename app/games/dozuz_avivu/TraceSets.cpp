#include "app/games/dozuz_avivu/TraceSets.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/base/Text.h"

#include <cctype>
#include <ranges>

TraceSets::TraceSets(const UnlockCurriculumSo& curriculum, int lesson,
                     Asset<DozuzAvivuConfigurationSO> config, bool testingWords)
    : currentLesson(lesson), rules(std::move(config)) {
    if (testingWords) {
        traceableWords = {"nmrft"};
        return;
    }
    RewardsByLesson letters, words;
    for (auto& [unlocksAt, reward] : curriculum.All<DozuzAvivuRewardSO>()) {
        const bool isLetters = reward->rewardType == DozuzAvivuRewardSO::DozuzAvivuRewardType::Letter;
        RewardsByLesson& rewards = isLetters ? letters : words;
        rewards[unlocksAt].push_back(reward);
    }
    if (currentLesson > rules->onlyLettersUpToLesson) CreateWordList(words);
    if (currentLesson <= rules->onlyWordsAfterLesson) CreateLetterList(letters);
}

int TraceSets::CountBefore(const RewardsByLesson& rewards) const {
    return int(std::distance(rewards.begin(), rewards.lower_bound(currentLesson)));
}

// Lists each text as many times as its weight, minus one for each lesson since then that brought new texts,
// but at least once.
void TraceSets::Add(const Rewards& rewards, int lessonsSince, Texts& to) {
    for (auto& reward : rewards)
        for (auto& bucket : reward->Buckets) {
            const int copies = std::max(1, int(bucket->Weight) - lessonsSince);
            for (int i = 0; i < copies; ++i)
                to.insert(to.end(), bucket->Content.begin(), bucket->Content.end());
        }
}

void TraceSets::CreateWordList(const RewardsByLesson& words) {
    int lessonsSince = CountBefore(words);
    for (auto& [lesson, rewards] : words) {
        if (lesson >= currentLesson) break;
        --lessonsSince;
        Add(rewards, lessonsSince, traceableWords);
    }
}

// Also lists letters from later lessons, once each. In the first lessons, it covers only half of the
// alphabet.
void TraceSets::CreateLetterList(const RewardsByLesson& letters) {
    constexpr int onlyOnce = 1000; // after this many lessons, each text is listed once
    size_t lessonCount = letters.size();
    if (currentLesson < rules->halfLettersUpToLesson) lessonCount = std::max<size_t>(1, lessonCount / 2);
    int lessonsSince = CountBefore(letters);
    for (auto& [lesson, rewards] : letters | std::views::take(lessonCount)) {
        const bool hasNewLetters = !rewards.front()->Buckets.empty();
        if (hasNewLetters) --lessonsSince;
        const bool isFromLaterLesson = lessonsSince < 0;
        Add(rewards, isFromLaterLesson ? onlyOnce : lessonsSince, traceableLetters);
    }
}

std::string TraceSets::ChooseNext() {
    Texts words = traceableWords, letters = traceableLetters;
    std::erase(words, previousTraceSet);
    std::erase(letters, previousTraceSet);
    bool isLetter = words.empty();
    if (!words.empty() && !letters.empty())
        isLetter = Random::Range(0.f, 100.f) < rules->chanceOfLetterInsteadOfWord;
    const Texts& candidates = isLetter ? letters : words;
    if (!candidates.empty()) previousTraceSet = CollectionExtensions::GetRandomEntry(candidates);
    std::string next = LowerAscii(previousTraceSet);
    if (next.size() == 1 && Random::Range(0.f, 100.f) < rules->capitalLetterChance)
        next[0] = char(std::toupper(next[0]));
    return next;
}
