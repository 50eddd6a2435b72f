// WordListManager: chooses the words of each round among those that the child has come to.
#pragma once

#include "app/curriculum/GameContents.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundClip.h"

struct WordLaunchItem {
    std::string word;
    bool isCorrect = false;
    Asset<SoundClip> voxClip = {}; // of the right one
};

class WordListManager : public Script {
public:
    // The right word first, then wrong ones, which mostly look like it. There may be fewer.
    std::vector<WordLaunchItem> GetWordsForLaunch(int count);
    void AddMissedWord(const std::string& word); // the word will be asked for again

private:
    static constexpr float ChanceToPickRecentlyMissedWord = 0.6f, ChanceToPickDistractor = 0.6f;

    void Started() override { ProcessWordLists(); }
    void ProcessWordLists();

    WordLaunchItem GetNextCorrectWord();
    std::string GetDistractorForWord(const std::string& word) const;
    std::string GetRandomWeightedWord() const; // none if there are none

    std::map<WordPriority, std::vector<std::string>> wordsByPriority;
    std::vector<std::string> allWords, recentlyMissedWords;
    std::string lastLaunchCorrectWord;
    Asset<SoundAlikesSO> soundAlikes;
};
