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
    const bool hasWords = currentLesson > rules->onlyLettersUpToLesson;
    const bool hasLetters = currentLesson <= rules->onlyWordsAfterLesson;
    if (hasWords) CreateWordList(words);
    if (hasLetters) CreateLetterList(letters);
}

int TraceSets::CountBefore(const RewardsByLesson& rewards) const {
    return int(std::distance(rewards.begin(), rewards.lower_bound(currentLesson)));
}

// ChooseNext picks a text at random, so the more copies there are, the more often a text comes up. With each
// newer lesson that has texts, the older ones lose a copy, down to the last.
void TraceSets::Add(const Rewards& rewards, int newerLessons, Texts& texts) {
    for (auto& reward : rewards)
        for (auto& bucket : reward->Buckets) {
            const int copies = std::max(1, int(bucket->Weight) - newerLessons);
            for (int i = 0; i < copies; ++i)
                texts.insert(texts.end(), bucket->Content.begin(), bucket->Content.end());
        }
}

void TraceSets::CreateWordList(const RewardsByLesson& words) {
    int newerLessons = CountBefore(words); // lessons with words that come after the one being added
    for (auto& [lesson, rewards] : words) {
        if (lesson >= currentLesson) break;
        --newerLessons;
        Add(rewards, newerLessons, traceableWords);
    }
}

// The list includes letters from later lessons, but only once each. Until the child has reached a certain
// lesson, only the first half of the lessons with letters counts.
void TraceSets::CreateLetterList(const RewardsByLesson& letters) {
    constexpr int longAgo = 1000; // if this many lessons are newer, Add lists each text only once
    size_t lessonCount = letters.size();
    if (currentLesson < rules->halfLettersUpToLesson) lessonCount = std::max<size_t>(1, lessonCount / 2);
    int newerLessons = CountBefore(letters); // becomes negative for lessons that the child hasn't completed
    for (auto& [lesson, rewards] : letters | std::views::take(lessonCount)) {
        const bool hasNewLetters = !rewards.front()->Buckets.empty();
        if (hasNewLetters) --newerLessons;
        const bool isFromLaterLesson = newerLessons < 0;
        Add(rewards, isFromLaterLesson ? longAgo : newerLessons, traceableLetters);
    }
}

std::string TraceSets::ChooseNext() {
    Texts words = traceableWords, letters = traceableLetters;
    std::erase(words, previousTraceSet);
    std::erase(letters, previousTraceSet);
    const bool hasBoth = !words.empty() && !letters.empty();
    const bool isLetter =
        hasBoth ? Random::Range(0.f, 100.f) < rules->chanceOfLetterInsteadOfWord : words.empty();
    const Texts& candidates = isLetter ? letters : words;
    // If there's no other text, the previous one is repeated.
    if (!candidates.empty()) previousTraceSet = CollectionExtensions::GetRandomEntry(candidates);
    std::string next = LowerAscii(previousTraceSet);
    if (next.size() == 1 && Random::Range(0.f, 100.f) < rules->capitalLetterChance)
        next[0] = char(std::toupper(next[0]));
    return next;
}
