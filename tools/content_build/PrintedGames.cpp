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
#include <ranges>
#include <utility>

namespace {
std::string PictureOf(const std::string& word) { return "../../../Lessons/Pictures/" + word + ".svg"; }

// The rhyming part of a one-syllable word: "ae t" for "cat".
std::string RhymeOf(const std::string& word) {
    const auto phonemes = Phonemes(word);
    if (std::ranges::count_if(phonemes, IsVowel) != 1) return {};
    return fmt::format("{}", fmt::join(std::ranges::find_if(phonemes, IsVowel), phonemes.end(), " "));
}

// The sheet for a lesson has to come out the same in each build.
std::mt19937 ChanceFor(int lesson) { return std::mt19937(unsigned(lesson)); }

// Like std::shuffle, but with the same result on every machine.
template <class T> void Shuffle(std::vector<T>& things, std::mt19937& chance) {
    for (size_t i = things.size(); i > 1; --i) std::swap(things[i - 1], things[chance() % i]);
}

// Cards in pairs that rhyme. At least one card of each pair shows a picture.
class RhymingPairs {
public:
    struct Card {
        std::string face; // its picture, or "#word" if it shows the word
        std::string word;
    };
    std::vector<Card> cards;

    explicit RhymingPairs(const std::map<std::string, std::string>& rhymesOfPictures)
        : pictured(rhymesOfPictures) {}

    bool Has(const std::string& wordOrRhyme) const { return used.contains(wordOrRhyme); }

    // Adds a card for the word, and one with a picture that rhymes. Returns whether it did: neither can be on
    // the sheet yet, and there has to be room.
    bool Add(const std::string& faceOfWord, const std::string& word, const std::string& rhyme) {
        constexpr size_t maxCards = 16;
        if (rhyme.empty() || Has(word) || cards.size() == maxCards) return false;
        const std::string* picture = FindPicture(word, rhyme);
        if (!picture) return false;
        cards.push_back({PictureOf(*picture), *picture});
        cards.push_back({faceOfWord, word});
        used.insert({word, *picture, rhyme});
        return true;
    }

private:
    const std::map<std::string, std::string>& pictured;
    std::set<std::string> used; // words and rhymes

    const std::string* FindPicture(const std::string& word, const std::string& rhyme) const {
        for (auto& [picture, rhymeOfPicture] : pictured)
            if (rhymeOfPicture == rhyme && picture != word && !Has(picture)) return &picture;
        return nullptr;
    }
};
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

std::vector<std::string> PrintedGames::Newest(WordKind kind, int lesson, size_t maxCount,
                                              size_t maxLetters) const {
    const bool areByHeart = kind == WordKind::ByHeart;
    std::vector<std::string> words;
    for (auto& word : taught.words | std::views::reverse) {
        if (words.size() >= maxCount) break;
        if (word.lesson <= lesson && word.isByHeart == areByHeart && word.text.size() <= maxLetters)
            words.push_back(word.text);
    }
    return words;
}

Sheet PrintedGames::RhymeCards(int lesson) const {
    RhymingPairs pairs(pictured);
    Sheet sheet;
    constexpr size_t maxLetters = 6;
    const auto words = Newest(WordKind::SoundedOut, lesson, taught.words.size(), maxLetters);
    // Rhymes only repeat if the first round hasn't filled the sheet.
    for (bool canRepeatRhymes : {false, true})
        for (auto& word : words) {
            const std::string rhyme = RhymeOf(word);
            if (!canRepeatRhymes && pairs.Has(rhyme)) continue;
            if (pairs.Add("#word", word, rhyme)) sheet.news.push_back(word);
        }
    for (auto& [picture, rhyme] : pictured) // picture pairs, to match by ear
        if (!pairs.Has(rhyme)) pairs.Add(PictureOf(picture), picture, rhyme);
    std::mt19937 chance = ChanceFor(lesson);
    Shuffle(pairs.cards, chance);
    for (size_t i = 0; i < pairs.cards.size(); ++i) {
        sheet.Set(fmt::format("face-{}", i + 1), pairs.cards[i].face);
        sheet.Set(fmt::format("word-{}", i + 1), pairs.cards[i].word);
    }
    return sheet;
}

// The shortest word that begins with the sound, or else one that contains it, such as "fox" for x. If several
// are equally short, the last one.
std::string PrintedGames::HintFor(const std::string& sound) const {
    std::string shortest;
    const auto consider = [&](const std::string& word) {
        if (shortest.empty() || word.size() <= shortest.size()) shortest = word;
    };
    for (auto& [word, rhyme] : pictured)
        if (BeginsWith(word, sound)) consider(word);
    if (!shortest.empty()) return shortest;
    const GraphemeData letters = GraphemeData::ParseGraphemesFromString(sound).front();
    for (auto& word : taught.words) {
        if (!pictured.contains(word.text)) continue;
        const auto graphemes = GraphemeData::ParseGraphemesFromString(word.marked);
        if (std::ranges::count(graphemes, letters) > 0) consider(word.text);
    }
    return shortest;
}

std::vector<std::string> PrintedGames::NewestSounds(int lesson, size_t maxCount) const {
    std::vector<std::pair<int, std::string>> known;
    for (auto& [sound, when] : taught.sounds) {
        // The slips have no marks: "a*" would look like "a", and "e^" and "{ll}" have no sound of their own.
        const bool needsMarks = sound.find_first_of("*^{") != sound.npos;
        if (when <= lesson && !needsMarks) known.emplace_back(when, sound);
    }
    std::ranges::sort(known, std::greater());
    std::vector<std::string> sounds;
    for (auto& [when, sound] : known) sounds.push_back(sound);
    // Players cover one letter for each sound they hear, so if two letters sound the same, only the newer one
    // is used.
    for (auto [older, newer] :
         {std::pair{"c", "k"}, {"w", "(wh)"}, {"(al)", "(aw)"}, {"(ow)", "(ou)"}, {"f", "(ph)"}})
        if (taught.LessonOf(newer) <= lesson) std::erase(sounds, older);
    sounds.resize(std::min(sounds.size(), maxCount));
    return sounds;
}

Sheet PrintedGames::SoundBingo(int lesson) const {
    // Players draw slips, and cover the sounds on their cards.
    constexpr size_t slips = 12, cards = 4;
    constexpr size_t soundsOnCard = 8; // in three rows of three, with a picture in the middle
    const std::vector<std::string> known = NewestSounds(lesson, slips);
    Sheet sheet;
    for (auto& sound : known) sheet.news.push_back(WithoutMarkup(sound));
    for (size_t i = 0; i < slips && !known.empty(); ++i) { // sounds repeat if the child knows too few
        const std::string& sound = known[i % known.size()];
        sheet.Set(fmt::format("slip-{}", i + 1), WithoutMarkup(sound));
        if (const std::string hint = HintFor(sound); !hint.empty())
            sheet.Set(fmt::format("hint-{}", i + 1), PictureOf(hint));
    }
    std::mt19937 chance = ChanceFor(lesson);
    std::vector<std::string> sounds = sheet.news;
    for (size_t card = 0; card < cards; ++card) {
        Shuffle(sounds, chance);
        for (size_t i = 0; i < soundsOnCard && i < sounds.size(); ++i)
            sheet.Set(fmt::format("sound-{}", card * soundsOnCard + i + 1), sounds[i]);
    }
    return sheet;
}

Sheet PrintedGames::ColorByWord(int lesson) const {
    Sheet sheet;
    constexpr size_t maxCount = 40, maxLetters = 4, wordsOnSheet = 5;
    const auto words = Newest(WordKind::SoundedOut, lesson, maxCount, maxLetters);
    // Words that look like the newest one have to be read all the way through.
    auto likeness = [&](const std::string& word) {
        const std::string& newest = words[0];
        int score = word.size() == newest.size() ? 1 : 0;
        for (size_t i = 0; i < std::min(word.size(), newest.size()); ++i)
            if (word[i] == newest[i]) score += 2;
        return score;
    };
    // Each word's index follows its likeness, so that equally similar words stay in order, newest first.
    std::vector<std::pair<int, size_t>> mostAlikeFirst;
    for (size_t i = 0; i < words.size(); ++i) mostAlikeFirst.emplace_back(-likeness(words[i]), i);
    std::ranges::sort(mostAlikeFirst);
    mostAlikeFirst.resize(std::min(mostAlikeFirst.size(), wordsOnSheet));
    for (auto& [negativeLikeness, index] : mostAlikeFirst) sheet.news.push_back(words[index]);
    sheet.SetWords(sheet.news);
    return sheet;
}

Sheet PrintedGames::SightWordPairs(int lesson) const {
    Sheet sheet;
    constexpr size_t pairs = 8, maxLetters = 7;
    sheet.news = Newest(WordKind::ByHeart, lesson, pairs, maxLetters);
    std::vector<std::string> words = sheet.news;
    words.insert(words.end(), sheet.news.begin(), sheet.news.end());
    std::mt19937 chance = ChanceFor(lesson);
    Shuffle(words, chance);
    sheet.SetWords(words);
    return sheet;
}

Sheet PrintedGames::DragonTower(int lesson) const {
    Sheet sheet;
    constexpr size_t floors = 12, maxLetters = 6;
    sheet.news = Newest(WordKind::SoundedOut, lesson, floors, maxLetters);
    // Players climb from the first word, at the door, to the last one.
    std::vector<std::string> words = sheet.news;
    std::ranges::sort(words, {}, [](auto& word) { return std::pair(word.size(), word); });
    sheet.SetWords(words);
    return sheet;
}
