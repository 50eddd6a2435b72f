// What the games are played with, as lessons unlock it.
#pragma once

#include "app/curriculum/LessonRewards.h"

// Names of lists of words that begin, go on or end with a sound.
struct PartyTimeRewardSO : GameContentRewardSO {
    static constexpr const char* BeginningWordListsResourcesPath =
        "Minigames/Party Time Word Lists/Beginning Sounds";
    static constexpr const char* MiddleWordListsResourcesPath =
        "Minigames/Party Time Word Lists/Middle Sounds";
    static constexpr const char* EndingWordListsResourcesPath =
        "Minigames/Party Time Word Lists/Ending Sounds";

    std::vector<std::string> beginningPhonemeNames, middlePhonemeNames, endingPhonemeNames;

    PartyTimeRewardSO() { minigameType = MinigameType::PartyTime; }
    void Fields(Archive& archive) override;
};

struct PrintableGameRewardSO : GameContentRewardSO {
    void LogRewardSprites() const; // all pictures that have the name of its icon
};

ENUM(WordPriority, Highest, High, Medium, Low)

struct WordPriorityEntry {
    WordPriority priority = WordPriority::Highest;
    std::string commaSeparatedWords;
    FIELDS(priority, commaSeparatedWords)
};

struct PinataWordListSO : GameContentRewardSO {
    std::vector<WordPriorityEntry> wordPriorityEntries;

    PinataWordListSO() { minigameType = MinigameType::WordPinata; }
    void Fields(Archive& archive) override;
};

// How often something is drawn.
ENUM(DozuzAvivuWeightClass, Default = 1, Low, Medium, High, Extreme)

struct DozuzAvivuBucketSO : DataObjectSO {
    DozuzAvivuWeightClass Weight = DozuzAvivuWeightClass::Default;
    std::vector<std::string> Content; // letters, or words

    void Fields(Archive& archive) override;
};

struct DozuzAvivuRewardSO : GameContentRewardSO {
    MEMBER_ENUM(DozuzAvivuRewardType, Letter, Word)

    DozuzAvivuRewardType rewardType = DozuzAvivuRewardType::Letter;
    std::vector<Asset<DozuzAvivuBucketSO>> Buckets;

    DozuzAvivuRewardSO() { minigameType = MinigameType::DozuzAvivu; }
    void Fields(Archive& archive) override;
};
