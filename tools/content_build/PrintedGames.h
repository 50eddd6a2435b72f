// PrintedGames: the words, sounds and pictures on the sheets that families print.
#pragma once

#include "tools/content_build/Taught.h"

#include <map>
#include <set>
#include <string>
#include <vector>

// Variables for a sheet's drawing, and what's new on it.
struct Sheet {
    std::string variables;
    std::vector<std::string> news;

    void Set(const std::string& name, const std::string& value) {
        variables += "--" + name + ": " + value + "; ";
    }
    // --word-1, --word-2 ...
    void SetWords(const std::vector<std::string>& words);
};

class PrintedGames {
public:
    PrintedGames(const Taught& plan, const std::set<std::string>& pictures);

    // Each sheet uses what the child knows after a lesson, newest first.

    // --face-1 to --face-16: a picture, or "#word" for the --word with the same number
    Sheet RhymeCards(int lesson) const;
    // --slip-1 to --slip-12, some with a --hint (a picture of a word with the sound), and --sound-1 to
    // --sound-32 for four cards
    Sheet SoundBingo(int lesson) const;
    Sheet ColorByWord(int lesson) const;    // 5 words that look alike
    Sheet SightWordPairs(int lesson) const; // 8 words, each twice
    Sheet DragonTower(int lesson) const;    // 12 words, longest last

private:
    const Taught& taught;
    std::map<std::string, std::string> pictured; // words with pictures, and their rhymes

    enum class WordKind { SoundedOut, ByHeart };

    std::string HintFor(const std::string& sound) const;
    // For bingo: newest first, without any that sound the same.
    std::vector<std::string> NewestSounds(int lesson, size_t maxCount) const;
    // Newest first. Words with more than `maxLetters` don't fit on the sheet.
    std::vector<std::string> Newest(WordKind kind, int lesson, size_t maxCount, size_t maxLetters) const;
};
