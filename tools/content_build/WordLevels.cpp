#include "tools/content_build/WordLevels.h"

#include <algorithm>
#include <bit>
#include <cctype>
#include <cstdint>
#include <fmt/format.h>
#include <stdexcept>

namespace {
constexpr std::string_view vowels = "aeiou";
constexpr size_t maxLetters = 9, minWords = 4;
constexpr size_t wrongLetters = 2; // extra letters in levels with one gap

bool IsVowel(char letter) { return vowels.find(letter) != vowels.npos; }

// Puts letters into the gaps, from left to right.
std::string Filled(std::string slots, std::string_view letters) {
    for (char letter : letters) slots[slots.find('_')] = letter;
    return slots;
}

// A word from its vowel on, with the marks that show how it sounds. Short vowels have none.
std::string Ending(const std::string& marked) { return marked.substr(marked.find_first_of(vowels)); }

// The letters of a word that go into the gaps. Empty if the word doesn't fit, or needs a letter twice.
std::string InGaps(const std::string& slots, const std::string& word) {
    if (word.size() != slots.size()) return {};
    std::string letters;
    for (size_t i = 0; i < word.size(); ++i) {
        const char letter = word[i];
        const bool canFillGap = islower(letter) && !IsVowel(letter) && letters.find(letter) == letters.npos;
        if (slots[i] == '_' && canFillGap)
            letters += letter;
        else if (slots[i] != letter)
            return {};
    }
    return letters;
}

// Chooses letters that can form as many words as possible, but no unintended ones.
class Choice {
public:
    explicit Choice(size_t letters) : strays(letters) {}

    void AddStray(size_t one, size_t other) {
        strays[one] |= 1u << other;
        strays[other] |= 1u << one;
    }
    void AddWord(size_t one, size_t other, int value) { words.push_back({1u << one | 1u << other, value}); }
    uint32_t Best() {
        Try(0, 0, 0);
        return best;
    }

private:
    struct Word {
        uint32_t letters;
        int value;
    };
    std::vector<uint32_t> strays; // for each letter, those it can't be combined with
    std::vector<Word> words;
    uint32_t best = 0;
    int bestValue = 0;

    // Tries the rest of the letters with and without this one.
    void Try(size_t letter, uint32_t chosen, uint32_t banned) {
        const uint32_t undecided = ~((1u << letter) - 1);
        const uint32_t available = chosen | (undecided & ~banned);
        int value = 0, maxValue = 0; // with the letters chosen so far, and with all that are available
        for (auto& word : words) {
            if ((word.letters & ~chosen) == 0) value += word.value;
            if ((word.letters & ~available) == 0) maxValue += word.value;
        }
        if (value > bestValue) {
            bestValue = value;
            best = chosen;
        }
        const bool isComplete = letter == strays.size() || std::popcount(chosen) == int(maxLetters);
        if (isComplete || maxValue <= bestValue) return;
        const bool isBanned = (banned >> letter & 1) != 0;
        if (!isBanned) Try(letter + 1, chosen | 1u << letter, banned | strays[letter]);
        Try(letter + 1, chosen, banned);
    }
};
} // namespace

WordLevel WordLevels::Make(const std::string& slots, int lesson) {
    if (slots.ends_with('_')) {
        WordLevel level = WithTwoGaps(slots, WordsFor(slots, "", lesson), lesson);
        seen.insert(level.words.begin(), level.words.end());
        if (level.words.size() >= minWords) return level;
    }
    for (auto& word : taught.words) { // "low" and "cow" have different endings
        if (word.lesson > lesson || word.isByHeart || InGaps(slots, word.text).empty()) continue;
        const auto words = WordsFor(slots, Ending(word.marked), lesson);
        if (words.size() < minWords) continue;
        WordLevel level =
            slots.starts_with("__") ? WithTwoGaps(slots, words, lesson) : WithOneGap(slots, words, lesson);
        if (level.words.size() >= minWords) return level;
    }
    throw std::invalid_argument(
        fmt::format("{} has fewer than {} words by lesson {}", slots, minWords, lesson));
}

std::vector<std::string> WordLevels::WordsFor(const std::string& slots, const std::string& ending,
                                              int lesson) const {
    std::vector<std::string> words;
    for (auto& word : taught.words)
        if (word.lesson <= lesson && !word.isByHeart && !InGaps(slots, word.text).empty() &&
            (ending.empty() ? word.marked == word.text : Ending(word.marked) == ending))
            words.push_back(word.text);
    return words;
}

std::string WordLevels::Consonants(int lesson) const {
    std::vector<std::pair<int, char>> known;
    for (auto& [sound, when] : taught.sounds)
        if (sound.size() == 1 && !IsVowel(sound[0]) && when <= lesson) known.emplace_back(when, sound[0]);
    std::ranges::sort(known);
    std::string letters;
    for (auto& [when, letter] : known) letters += letter;
    return letters;
}

WordLevel WordLevels::WithOneGap(const std::string& slots, const std::vector<std::string>& words,
                                 int lesson) const {
    WordLevel level{slots, "", words};
    if (level.words.size() > maxLetters - wrongLetters) level.words.resize(maxLetters - wrongLetters);
    for (auto& word : level.words) level.letters += word[0];
    const size_t letterCount = level.letters.size() + wrongLetters;
    for (char letter : Consonants(lesson)) {
        if (level.letters.size() == letterCount) break;
        const bool isIncluded = level.letters.find(letter) != level.letters.npos;
        const bool makesRealWord = real.contains(Filled(slots, {&letter, 1}));
        if (!isIncluded && !makesRealWord) level.letters += letter;
    }
    return level;
}

WordLevel WordLevels::WithTwoGaps(const std::string& slots, const std::vector<std::string>& words,
                                  int lesson) const {
    const std::string letters = Consonants(lesson);
    Choice choice(letters.size());
    for (size_t one = 0; one < letters.size(); ++one)
        for (size_t other = 0; other < letters.size(); ++other) {
            if (one == other) continue;
            const std::string word = Filled(slots, std::string{letters[one], letters[other]});
            if (std::ranges::find(words, word) != words.end())
                choice.AddWord(one, other, seen.contains(word) ? 1 : 3);
            else if (real.contains(word))
                choice.AddStray(one, other);
        }
    WordLevel level{slots, "", {}};
    const uint32_t best = choice.Best();
    for (size_t i = 0; i < letters.size(); ++i)
        if (best >> i & 1) level.letters += letters[i];
    for (auto& word : words)
        if (InGaps(slots, word).find_first_not_of(level.letters) == std::string::npos)
            level.words.push_back(word);
    return level;
}
