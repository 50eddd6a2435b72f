#include "tools/content_build/WordLevels.h"

#include <algorithm>
#include <bitset>
#include <cctype>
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

// The consonants of a word that go into the gaps. Empty if the word doesn't fit, or if a gap needs a vowel or
// a letter that's already in another gap.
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

using LetterSet = std::bitset<32>; // each bit stands for one of the letters to choose from

LetterSet Pair(size_t letter, size_t other) { return LetterSet().set(letter).set(other); }

// Chooses the letters that form the most valuable words, but no unintended ones.
class LetterChoice {
public:
    explicit LetterChoice(size_t count) : letterCount(count), banned(count) {}

    void AddWord(size_t letter, size_t other, int value) { words.push_back({Pair(letter, other), value}); }
    // Never chooses these two together, since they'd form an unintended word.
    void Ban(size_t letter, size_t other) {
        banned[letter].set(other);
        banned[other].set(letter);
    }
    LetterSet FindBest() {
        Try(0, {}, {});
        return best;
    }

private:
    struct Word {
        LetterSet letters;
        int value;
    };
    const size_t letterCount;
    std::vector<LetterSet> banned; // for each letter, those it can't be combined with
    std::vector<Word> words;
    LetterSet best;
    int bestValue = 0;

    // Compares all choices that add some of the letters from `next` on to those already chosen.
    void Try(size_t next, const LetterSet& chosen, const LetterSet& bannedByChosen) {
        const int value = ValueOf(chosen);
        if (value > bestValue) {
            bestValue = value;
            best = chosen;
        }
        if (next == letterCount || chosen.count() == maxLetters) return;
        const LetterSet undecided = LetterSet().set() << next;
        const int maxValue = ValueOf(chosen | (undecided & ~bannedByChosen));
        if (maxValue <= bestValue) return; // even all of them together wouldn't be better
        if (!bannedByChosen[next]) Try(next + 1, LetterSet(chosen).set(next), bannedByChosen | banned[next]);
        Try(next + 1, chosen, bannedByChosen);
    }
    // The total value of the words that these letters form.
    int ValueOf(const LetterSet& letters) const {
        int value = 0;
        for (auto& word : words)
            if ((word.letters & ~letters).none()) value += word.value;
        return value;
    }
};
} // namespace

// Whether a child can sound out the word after this lesson, and spell it by filling the gaps.
static bool CanSpell(const Taught::Word& word, const std::string& slots, int lesson) {
    return word.lesson <= lesson && !word.isByHeart && !InGaps(slots, word.text).empty();
}

WordLevel WordLevels::Make(const std::string& slots, int lesson) {
    if (slots.ends_with('_')) { // only the vowel is fixed: "_a_"
        WordLevel level = WithTwoGaps(slots, WordsFor(slots, "", lesson), lesson);
        seen.insert(level.words.begin(), level.words.end());
        if (level.words.size() >= minWords) return level;
    }
    // The words of any other level rhyme. Endings include their marks, since "low" and "cow" only look alike.
    for (auto& word : taught.words) {
        if (!CanSpell(word, slots, lesson)) continue;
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
    for (auto& word : taught.words) {
        if (!CanSpell(word, slots, lesson)) continue;
        const bool hasNoMarks = word.marked == word.text; // so its vowel is short
        // An empty ending asks for any word with a short vowel.
        const bool soundsRight = ending.empty() ? hasNoMarks : Ending(word.marked) == ending;
        if (soundsRight) words.push_back(word.text);
    }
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
    for (auto& word : level.words) level.letters += word[0]; // the gap comes first: "_at"
    const size_t letterCount = level.letters.size() + wrongLetters;
    for (char letter : Consonants(lesson)) {
        if (level.letters.size() == letterCount) break;
        const bool isIncluded = level.letters.find(letter) != level.letters.npos;
        const bool makesRealWord = real.contains(Filled(slots, {&letter, 1}));
        if (!isIncluded && !makesRealWord) level.letters += letter;
    }
    return level;
}

// Chooses letters that form as many of these words as possible, above all new ones. They never form any other
// real word, since a child who finds one must not be told that it's wrong.
WordLevel WordLevels::WithTwoGaps(const std::string& slots, const std::vector<std::string>& words,
                                  int lesson) const {
    constexpr int valueOfNewWord = 3, valueOfSeenWord = 1; // so that levels rarely repeat words
    const std::string letters = Consonants(lesson);
    LetterChoice choice(letters.size());
    for (size_t first = 0; first < letters.size(); ++first)
        for (size_t second = 0; second < letters.size(); ++second) {
            if (first == second) continue;
            const std::string word = Filled(slots, std::string{letters[first], letters[second]});
            if (std::ranges::find(words, word) != words.end())
                choice.AddWord(first, second, seen.contains(word) ? valueOfSeenWord : valueOfNewWord);
            else if (real.contains(word))
                choice.Ban(first, second);
        }
    WordLevel level{slots, "", {}};
    const LetterSet best = choice.FindBest();
    for (size_t i = 0; i < letters.size(); ++i)
        if (best[i]) level.letters += letters[i];
    for (auto& word : words)
        if (InGaps(slots, word).find_first_not_of(level.letters) == std::string::npos)
            level.words.push_back(word);
    return level;
}
