// Words, letters and levels for the games, which are unlocked by lessons.
#pragma once

#include "app/curriculum/LessonRewards.h"

// Names of lists of words that have a certain sound at the beginning, in the middle or at the end.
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

// Announces a new sheet for a printable game. The sheet itself is on the website.
struct PrintableGameRewardSO : GameContentRewardSO {
    void LogRewardSprites() const; // logs all pictures with its icon's name
};

// The game first chooses a priority, higher ones more often, and then one of its words.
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

// Words that sound alike, so a child may mistake one for another.
struct SoundAlikesSO : DataAsset {
    std::vector<std::string> groups; // such as "to,too,two"

    bool AreAlike(std::string_view word, std::string_view other) const;
    void Fields(Archive& archive) override { EACH_FIELD(archive, groups); }
};

// The scenery for building words.
ENUM(WordBuildEnvironment, Lava, River, Space)

struct SlotDefinition {
    char anchoredLetter = 0; // 0 if the slot is open

    bool IsAnchored() const { return anchoredLetter != 0; }
};

struct WordBuildLevelSO : DataAsset {
    WordBuildEnvironment environment = WordBuildEnvironment::Lava;
    std::vector<SlotDefinition> slots; // written as a word with gaps: "_at"
    std::string playableLetters;       // one tile per letter
    std::vector<std::string> targetWords;
    int requiredWordCount = 0; // less than 1 means all of them

    void Fields(Archive& archive) override;
};

struct WordBuildRewardSO : GameContentRewardSO {
    std::vector<Asset<WordBuildLevelSO>> levels;

    WordBuildRewardSO() { minigameType = MinigameType::WordBuilding; }
    void Fields(Archive& archive) override;
};

// How often a letter or word comes up in Space Trace, in ascending order.
ENUM(DozuzAvivuWeightClass, Default = 1, Low, Medium, High, Extreme)

struct DozuzAvivuBucketSO : DataObjectSO {
    DozuzAvivuWeightClass Weight = DozuzAvivuWeightClass::Default;
    std::vector<std::string> Content; // either letters or words

    void Fields(Archive& archive) override;
};

struct DozuzAvivuRewardSO : GameContentRewardSO {
    MEMBER_ENUM(DozuzAvivuRewardType, Letter, Word)

    DozuzAvivuRewardType rewardType = DozuzAvivuRewardType::Letter;
    std::vector<Asset<DozuzAvivuBucketSO>> Buckets;

    DozuzAvivuRewardSO() { minigameType = MinigameType::DozuzAvivu; }
    void Fields(Archive& archive) override;
};
