// WordLevels: the levels of the game in which letters are dragged into words.
//
// The words in a level share an ending, "_at", or just the vowel, "_a_". Letters are chosen so that every
// real word they can form is accepted.
#pragma once

#include "tools/content_build/Taught.h"

#include <set>
#include <string>
#include <utility>
#include <vector>

struct WordLevel {
    std::string slots;   // gaps are "_"
    std::string letters; // at most nine
    std::vector<std::string> words;
};

class WordLevels {
public:
    WordLevels(const Taught& plan, std::set<std::string> realWords)
        : taught(plan), real(std::move(realWords)) {}

    // Makes a level from what's known after a lesson. Throws if there are too few words.
    WordLevel Make(const std::string& slots, int lesson);

private:
    const Taught& taught;
    const std::set<std::string> real;
    std::set<std::string> seen; // words already used in levels that fix only the vowel

    // Words that have this ending and pronounce it the same way or, without an ending, have a short vowel.
    std::vector<std::string> WordsFor(const std::string& slots, const std::string& ending, int lesson) const;
    std::string Consonants(int lesson) const;
    WordLevel WithOneGap(const std::string& slots, const std::vector<std::string>& words, int lesson) const;
    WordLevel WithTwoGaps(const std::string& slots, const std::vector<std::string>& words, int lesson) const;
};
