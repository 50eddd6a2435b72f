// WordListManager: chooses each round's words from those the child has reached.
#pragma once

#include "app/curriculum/GameContents.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

struct WordLaunchItem {
    std::string word;
    bool isCorrect = false;
    Asset<SoundClip> voxClip = {}; // only for the right word
};

class WordListManager : public Script {
public:
    // A round's words: the right one first, then wrong ones. Most of those look similar, but none sounds the
    // same. There may be fewer than count.
    std::vector<WordLaunchItem> GetWordsForLaunch(int count);
    void AddMissedWord(const std::string& word); // missed words come up more often

private:
    static constexpr float ChanceToPickRecentlyMissedWord = 0.6f, ChanceToPickDistractor = 0.6f;

    void Started() override { ProcessWordLists(); }
    void ProcessWordLists();
    void AddWords(const WordPriorityEntry& entry); // leaves out words without a recording

    WordLaunchItem GetNextCorrectWord();
    std::string GetDistractorForWord(const std::string& word) const;
    std::string GetRandomWeightedWord() const; // empty if there are none

    std::map<WordPriority, std::vector<std::string>> wordsByPriority;
    std::vector<std::string> allWords, recentlyMissedWords;
    std::string lastLaunchCorrectWord;
    Asset<SoundAlikesSO> soundAlikes;
};
