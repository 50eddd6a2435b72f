#include "app/games/word_pinata/WordListManager.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/game_kit/WeightedDraw.h"
#include "app/media/WordVoice.h"
#include "app/shell/LoadingScreenManager.h"
#include "engine/base/Log.h"

COMPONENT(WordListManager)

constexpr int MaxAttempts = 50;

// Gathers the words that the child has unlocked. Those from the first lesson that has any are never locked.
void WordListManager::ProcessWordLists() {
    soundAlikes = Resources::Load<SoundAlikesSO>("Minigames/Sound Alikes");
    const auto lessons = LessonDataManager::I();
    const auto all = lessons->GetMinigameContent(MinigameType::WordPinata)->All<PinataWordListSO>();
    if (all.empty()) {
        Log::Error("There's just no rewards");
        return LoadingScreenManager::I()->OpenMap();
    }
    for (auto& [lesson, list] : all) {
        if (lesson != all.front().first && lessons->GetLock(lesson).IsLocked) continue;
        for (auto& entry : list->wordPriorityEntries) AddWords(entry);
    }
}

void WordListManager::AddWords(const WordPriorityEntry& entry) {
    for (auto item : Split(entry.commaSeparatedWords, ',')) {
        const std::string word(Trim(item));
        if (!FindWordVoice(word)) continue;
        wordsByPriority[entry.priority].push_back(word);
        allWords.push_back(word);
    }
}

std::vector<WordLaunchItem> WordListManager::GetWordsForLaunch(int count) {
    std::vector<WordLaunchItem> words{GetNextCorrectWord()};
    const std::string correct = words.front().word;
    for (int attempt = 0; attempt < MaxAttempts && int(words.size()) < count; ++attempt) {
        std::string wrong;
        if (Random::Value() < ChanceToPickDistractor) wrong = GetDistractorForWord(correct);
        if (wrong.empty()) wrong = GetRandomWeightedWord();
        const bool isChosen = std::ranges::count(words, wrong, &WordLaunchItem::word) > 0;
        // The child may still have the previous word in mind, and can't tell apart words that sound alike.
        const bool isConfusing = wrong == lastLaunchCorrectWord || soundAlikes->AreAlike(correct, wrong);
        if (!wrong.empty() && !isChosen && !isConfusing) words.push_back({wrong});
    }
    lastLaunchCorrectWord = correct;
    return words;
}

void WordListManager::AddMissedWord(const std::string& word) {
    if (!std::ranges::count(recentlyMissedWords, word)) recentlyMissedWords.push_back(word);
}

// Avoids repeating the previous word.
WordLaunchItem WordListManager::GetNextCorrectWord() {
    for (int attempt = 0; attempt < MaxAttempts; ++attempt) {
        const bool picksMissedWord =
            !recentlyMissedWords.empty() && Random::Value() < ChanceToPickRecentlyMissedWord;
        const std::string word = picksMissedWord ? CollectionExtensions::GetRandomEntry(recentlyMissedWords)
                                                 : GetRandomWeightedWord();
        if (!word.empty() && word != lastLaunchCorrectWord)
            return {.word = word, .isCorrect = true, .voxClip = FindWordVoice(word)};
    }
    // The child seems to have unlocked no other word.
    return {.word = "the", .isCorrect = true, .voxClip = FindWordVoice("the")};
}

static bool HasDigraph(const std::string& word) {
    static constexpr const char* digraphs[] = {"ck", "ee", "oo", "ng", "sh", "th", "ea", "ch", "ar",
                                               "er", "wh", "ou", "ow", "al", "aw", "ai", "oa"};
    for (const char* digraph : digraphs)
        if (word.find(digraph) != word.npos) return true;
    return false;
}

// Returns a random word that's easily mistaken for the given one, or "" if there's none: a word with the same
// first or last letter, or the same middle letter if the given word has three. Words with a digraph always
// qualify. A word that qualifies in several ways is more likely.
std::string WordListManager::GetDistractorForWord(const std::string& word) const {
    std::vector<std::string> candidates;
    const auto addWhere = [&](auto isSimilar) {
        for (auto& other : allWords)
            if (other != word && isSimilar(other)) candidates.push_back(other);
    };
    addWhere([&](auto& other) { return other.front() == word.front(); });
    addWhere([&](auto& other) { return other.back() == word.back(); });
    const auto middle = [](const std::string& any) { return any[any.size() / 2]; };
    if (word.size() == 3) addWhere([&](auto& other) { return middle(other) == middle(word); });
    addWhere(HasDigraph);
    return candidates.empty() ? "" : CollectionExtensions::GetRandomEntry(candidates);
}

// Chooses a priority first, then one of its words. The more words share a priority, the rarer each one is.
std::string WordListManager::GetRandomWeightedWord() const {
    std::vector<int> weights;
    for (auto& [priority, words] : wordsByPriority) {
        const int weight = 6 - int(priority); // 6 for the highest priority, 3 for the lowest
        weights.push_back(weight);
    }
    if (weights.empty()) {
        Log::Error("No words found!");
        return "";
    }
    const auto drawn = std::next(wordsByPriority.begin(), long(RandomIndexByWeight(weights)));
    return CollectionExtensions::GetRandomEntry(drawn->second);
}
