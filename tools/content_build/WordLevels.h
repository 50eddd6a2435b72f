// WordLevels: the levels of the game in which letters are dragged into words.
//
// The words of a level share their ending, "_at", or only the vowel, "_a_". Letters are chosen so that every
// real word which they can form counts.
#pragma once

#include "tools/content_build/Taught.h"

#include <set>
#include <string>
#include <utility>
#include <vector>

struct WordLevel {
    std::string slots;   // gaps are open
    std::string letters; // at most nine
    std::vector<std::string> words;
};

class WordLevels {
public:
    WordLevels(const Taught& plan, std::set<std::string> realWords)
        : taught(plan), real(std::move(realWords)) {}

    // From what is known after a lesson. Throws if that gives too few words.
    WordLevel Make(const std::string& slots, int lesson);

private:
    const Taught& taught;
    const std::set<std::string> real;
    std::set<std::string> seen; // words of levels that fix only the vowel

    // Those that sound alike from their vowel on, or, without an ending, those with a short vowel.
    std::vector<std::string> WordsFor(const std::string& slots, const std::string& ending, int lesson) const;
    std::string Consonants(int lesson) const;
    WordLevel WithOneGap(const std::string& slots, const std::vector<std::string>& words, int lesson) const;
    WordLevel WithTwoGaps(const std::string& slots, const std::vector<std::string>& words, int lesson) const;
};
