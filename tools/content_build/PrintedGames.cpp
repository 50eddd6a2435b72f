#include "tools/content_build/PrintedGames.h"

#include "app/curriculum/PageFields.h"
#include "app/media/GraphemeData.h"
#include "engine/base/Text.h"
#include "tools/content_build/PartySounds.h"
#include "tools/content_build/Pronunciation.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>
#include <random>
#include <utility>

namespace {
std::string PictureOf(const std::string& word) { return "../../../Lessons/Pictures/" + word + ".svg"; }

// The rhyming part of a one-syllable word: "ae t" for "cat".
std::string RhymeOf(const std::string& word) {
    const auto phonemes = Phonemes(word);
    if (std::ranges::count_if(phonemes, IsVowel) != 1) return {};
    return fmt::format("{}", fmt::join(std::ranges::find_if(phonemes, IsVowel), phonemes.end(), " "));
}

// Gives the same order on every machine, but a different one for each lesson.
template <class T> void Shuffle(std::vector<T>& things, std::mt19937& chance) {
    for (size_t i = things.size(); i > 1; --i) std::swap(things[i - 1], things[chance() % i]);
}
} // namespace

void Sheet::SetWords(const std::vector<std::string>& words) {
    for (size_t i = 0; i < words.size(); ++i) Set(fmt::format("word-{}", i + 1), words[i]);
}

PrintedGames::PrintedGames(const Taught& plan, const std::set<std::string>& pictures) : taught(plan) {
    // These pictures show an action or a feeling, and nobody would guess the word.
    static const std::set<std::string> unclear = {"run", "sad"};
    for (auto& word : pictures)
        if (!unclear.contains(word)) pictured[word] = RhymeOf(word);
}

std::vector<std::string> PrintedGames::Newest(int lesson, size_t count, size_t maxLetters,
                                              bool areByHeart) const {
    std::vector<std::string> words;
    for (auto word = taught.words.rbegin(); word != taught.words.rend() && words.size() < count; ++word)
        if (word->lesson <= lesson && word->isByHeart == areByHeart && word->text.size() <= maxLetters)
            words.push_back(word->text);
    return words;
}

Sheet PrintedGames::RhymeCards(int lesson) const {
    constexpr size_t pairs = 8;
    std::vector<std::pair<std::string, std::string>> cards; // the card's face and its word
    std::set<std::string> used;                             // words and rhymes already used
    Sheet sheet;
    auto addRhymeOf = [&](const std::string& word, const std::string& rhyme, bool isAgain) {
        if (rhyme.empty() || cards.size() == 2 * pairs || (!isAgain && used.contains(rhyme))) return false;
        for (auto& [picture, its] : pictured)
            if (its == rhyme && picture != word && used.insert(picture).second) {
                used.insert(rhyme);
                cards.emplace_back(PictureOf(picture), picture);
                return true;
            }
        return false;
    };
    for (bool isAgain : {false, true})
        for (auto& word : Newest(lesson, taught.words.size(), 6, false))
            if (!used.contains(word) && addRhymeOf(word, RhymeOf(word), isAgain)) {
                cards.emplace_back("#word", word);
                sheet.news.push_back(word);
                used.insert(word);
            }
    for (auto& [picture, rhyme] : pictured) // picture pairs, to match by ear
        if (!used.contains(picture) && addRhymeOf(picture, rhyme, false)) {
            used.insert(picture);
            cards.emplace_back(PictureOf(picture), picture);
        }
    std::mt19937 chance{unsigned(lesson)};
    Shuffle(cards, chance);
    for (size_t i = 0; i < cards.size(); ++i) {
        sheet.Set(fmt::format("face-{}", i + 1), cards[i].first);
        sheet.Set(fmt::format("word-{}", i + 1), cards[i].second);
    }
    return sheet;
}

// The shortest word that begins with the sound, or else one that contains it, such as "fox" for x.
std::string PrintedGames::HintFor(const std::string& sound) const {
    std::string hint;
    const auto take = [&](const std::string& word) {
        if (pictured.contains(word) && (hint.empty() || word.size() <= hint.size())) hint = word;
    };
    for (auto& [word, rhyme] : pictured)
        if (BeginsWith(word, sound)) take(word);
    if (!hint.empty()) return hint;
    const GraphemeData letters = GraphemeData::ParseGraphemesFromString(sound).front();
    for (auto& word : taught.words)
        if (std::ranges::count(GraphemeData::ParseGraphemesFromString(word.marked), letters) > 0)
            take(word.text);
    return hint;
}

Sheet PrintedGames::SoundBingo(int lesson) const {
    constexpr size_t slips = 12, cards = 4, places = 8; // places surround the middle of a card
    std::vector<std::pair<int, std::string>> known;
    for (auto& [sound, when] : taught.sounds)
        if (when <= lesson && sound.find_first_of("*^{") == sound.npos) known.emplace_back(when, sound);
    std::ranges::sort(known, std::greater());
    // Players cover one letter for each sound they hear, so if two letters sound the same, only the newer one
    // is used.
    for (auto [older, newer] :
         {std::pair{"c", "k"}, {"w", "(wh)"}, {"(al)", "(aw)"}, {"(ow)", "(ou)"}, {"f", "(ph)"}})
        if (taught.LessonOf(newer) <= lesson)
            std::erase_if(known, [&](auto& sound) { return sound.second == older; });
    known.resize(std::min(known.size(), slips));
    Sheet sheet;
    for (auto& sound : known) sheet.news.push_back(WithoutMarks(sound.second));
    std::mt19937 chance{unsigned(lesson)};
    std::vector<std::string> sounds = sheet.news;
    for (size_t i = 0; i < slips && !known.empty(); ++i) { // sounds repeat if the child knows too few
        const std::string& sound = known[i % known.size()].second;
        sheet.Set(fmt::format("slip-{}", i + 1), WithoutMarks(sound));
        if (const std::string hint = HintFor(sound); !hint.empty())
            sheet.Set(fmt::format("hint-{}", i + 1), PictureOf(hint));
    }
    for (size_t card = 0; card < cards; ++card) {
        Shuffle(sounds, chance);
        for (size_t i = 0; i < places && i < sounds.size(); ++i)
            sheet.Set(fmt::format("sound-{}", card * places + i + 1), sounds[i]);
    }
    return sheet;
}

Sheet PrintedGames::ColorByWord(int lesson) const {
    Sheet sheet;
    auto words = Newest(lesson, 40, 4, false);
    // Words that look like the newest one have to be read all the way through.
    auto likeness = [&](const std::string& word) {
        int same = word.size() == words[0].size() ? 1 : 0;
        for (size_t i = 0; i < std::min(word.size(), words[0].size()); ++i)
            same += word[i] == words[0][i] ? 2 : 0;
        return same;
    };
    std::vector<std::pair<int, size_t>> order;
    for (size_t i = 0; i < words.size(); ++i) order.emplace_back(-likeness(words[i]), i);
    std::ranges::sort(order);
    for (size_t i = 0; i < 5 && i < order.size(); ++i) sheet.news.push_back(words[order[i].second]);
    sheet.SetWords(sheet.news);
    return sheet;
}

Sheet PrintedGames::SightWordPairs(int lesson) const {
    Sheet sheet;
    sheet.news = Newest(lesson, 8, 7, true);
    std::vector<std::string> words = sheet.news;
    words.insert(words.end(), sheet.news.begin(), sheet.news.end());
    std::mt19937 chance{unsigned(lesson)};
    Shuffle(words, chance);
    sheet.SetWords(words);
    return sheet;
}

Sheet PrintedGames::DragonTower(int lesson) const {
    Sheet sheet;
    sheet.news = Newest(lesson, 12, 6, false);
    std::vector<std::string> words = sheet.news;
    std::ranges::sort(words, {}, [](auto& word) { return std::pair(word.size(), word); });
    sheet.SetWords(words);
    return sheet;
}
