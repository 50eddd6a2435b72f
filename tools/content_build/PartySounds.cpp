#include "tools/content_build/PartySounds.h"

#include "app/curriculum/PageFields.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "tools/content_build/Pronunciation.h"

#include <algorithm>
#include <cctype>
#include <fmt/format.h>
#include <map>

namespace {
constexpr size_t minWords = 4; // the game leaves out sounds with fewer: see GiftBox::GetAmountOfStars

struct Sound {
    const char* name;
    const char* phonemes; // as Phonemes names them
    const char* taughtAs; // its letters in the plan
    const char* similar;  // sounds easily confused with this one
};
constexpr Sound sounds[] = {
    {"M", "m", "m", "N"},
    {"N", "n", "n", "M"},
    {"S", "s", "s", "Z Sh Th"},
    {"Z", "z", "z", "S"},
    {"T", "t", "t", "D Ch"},
    {"D", "d", "d", "T"},
    {"R", "r", "r", "L W"},
    {"L", "l", "l", "R W"},
    {"F", "f", "f", "V Th"},
    {"V", "v", "v", "F"},
    {"P", "p", "p", "B"},
    {"B", "b", "b", "P"},
    {"C", "k", "c", "G"},
    {"G", "g", "g", "C"},
    {"H", "hh", "h", ""},
    {"J", "jh", "j", "Ch"},
    {"W", "w", "w", "R L"},
    {"Sh", "sh", "(sh)", "S Ch"},
    {"Ch", "ch", "(ch)", "Sh J T"},
    {"Th", "th dh", "(th)", "F S"},
    {"AShort", "ae", "a", "EShort"},
    {"EShort", "eh", "e", "AShort IShort"},
    {"IShort", "ih", "i", "EShort"},
    {"OShort", "aa ao", "o", "UShort"},
    {"UShort", "ah ax", "u", "OShort"},
    {"ALong", "ey", "a*", "EShort"},
    {"ELong", "iy", "e*", "IShort"},
    {"ILong", "ay", "i*", ""},
    {"OLong", "ow", "o*", ""},
};

constexpr std::string_view positions[] = {"Beginning", "Middle", "Ending"};

// Cards show the letter, so "kite" doesn't count as beginning with c, although it sounds the same.
bool IsSpelledSo(const Sound& sound, const std::string& word, std::string_view position) {
    const std::string letters = WithoutMarkup(sound.taughtAs);
    if (position == "Beginning") return word.starts_with(letters);
    if (position == "Middle") return word.find(letters) != word.npos;
    const size_t lastVowel = word.find_last_of("aeiou", word.find_last_not_of('e')); // ignoring a silent e
    return word.find(letters, lastVowel) != word.npos;
}

// The phoneme that a child clearly hears at one of the `positions` in a word, or "".
std::string PhonemeAt(const std::string& word, std::string_view position) {
    const auto phonemes = Phonemes(word);
    if (phonemes.size() < 2) return {};
    if (position == "Beginning") // an r can change the sound before it: "tree" begins like "chair"
        return phonemes[1] == "r" ? "" : phonemes.front();
    if (position == "Ending") return word.ends_with('x') ? "" : phonemes.back(); // x is two sounds: k and s

    // In the middle, only a vowel is clear, and only if the word has no other.
    if (std::ranges::count_if(phonemes, IsVowel) != 1) return {};
    const auto vowel = std::ranges::find_if(phonemes, IsVowel);
    const bool isInMiddle = vowel != phonemes.begin() && vowel + 1 != phonemes.end();
    return isInMiddle && vowel[1] != "r" ? *vowel : "";
}

// The sound a child hears at one of the `positions` in a word. Null if the spelling suggests another sound.
const Sound* FindSound(const std::string& word, std::string_view position) {
    const std::string phoneme = PhonemeAt(word, position);
    if (phoneme.empty()) return nullptr;
    const auto sound = std::ranges::find_if(
        sounds, [&](const Sound& known) { return std::ranges::count(Words(known.phonemes), phoneme) > 0; });
    const bool isKnown = sound != std::end(sounds);
    return isKnown && IsSpelledSo(*sound, word, position) ? sound : nullptr;
}

std::string PathOf(const std::string& phoneme) { return "Minigames/Phonemes/" + phoneme; }

// The clips are named like LetterSound_a_long or, for a drawn-out sound, LetterSound_aaa_long.
XmlElement RecordOf(const Sound& sound, Clips& clips) {
    std::string letters, drawnOutLetters;
    for (char letter : std::string_view(sound.taughtAs))
        if (isalpha(letter)) {
            letters += letter;
            drawnOutLetters += std::string(3, letter);
        }
    const bool isLong = std::string_view(sound.taughtAs).ends_with('*');
    const std::string prefix = "Letters/LetterSounds/LetterSound_";
    const std::string suffix = isLong ? "_long" : "";
    const std::string clip = prefix + letters + suffix, drawnOutClip = prefix + drawnOutLetters + suffix;
    XmlElement element{.name = "PhonemeSO",
                       .attributes = {{"m_Phoneme", sound.name},
                                      {"m_PhonemeAudio", clip},
                                      {"m_PhonemeLoopAudio", clips.Has(drawnOutClip) ? drawnOutClip : clip}}};
    for (auto position : positions) {
        auto& similar =
            element.children.emplace_back(XmlElement{.name = fmt::format("m_Similar{}Phonemes", position)});
        for (auto name : Words(sound.similar))
            similar.children.push_back(
                {.name = "PhonemeSO", .attributes = {{"m_Phoneme", std::string(name)}}});
    }
    return element;
}
} // namespace

std::vector<SoundList> ListSounds(const Taught& taught, const std::set<std::string>& pictured) {
    std::vector<SoundList> lists;
    for (auto position : positions) {
        std::map<const Sound*, std::vector<std::string>> wordsBySound;
        for (auto& word : pictured)
            if (auto sound = FindSound(word, position)) wordsBySound[sound].push_back(word);
        for (auto& [sound, words] : wordsBySound) {
            const int lesson = taught.LessonOf(sound->taughtAs);
            const bool isTaught = lesson <= int(taught.lessons.size()); // past the last one if it's not
            if (!isTaught || words.size() < minWords) continue;
            const char* macron = std::string_view(sound->taughtAs).ends_with('*') ? "\u0304" : "";
            lists.push_back({fmt::format("{} Sounds", position), sound->name,
                             WithoutMarkup(sound->taughtAs) + macron, lesson, words});
        }
    }
    std::ranges::sort(lists, {}, [](auto& list) { return std::tie(list.lesson, list.folder, list.phoneme); });
    return lists;
}

bool BeginsWith(const std::string& word, std::string_view sound) {
    const Sound* first = FindSound(word, "Beginning");
    return first && first->taughtAs == sound;
}

void EachSoundFile(const std::vector<SoundList>& lists, Clips& clips,
                   const std::function<void(std::string_view name, std::string_view text)>& writeFile) {
    for (auto& sound : sounds)
        writeFile(fmt::format("Phonemes/{}", sound.name), PrintXml(RecordOf(sound, clips)));
    for (auto& list : lists) {
        XmlElement words{.name = "m_WordList"};
        for (auto& word : list.words) {
            const std::string clip = "Sounds/Words/VO_" + word;
            const std::string numberedClip = clip + "_1"; // most words only have this one
            auto& entry = words.children.emplace_back(
                XmlElement{.name = "WordSO",
                           .attributes = {{"m_Word", word},
                                          {"m_Sprite", "Lessons/Pictures/" + word},
                                          {"m_Audio", clips.Has(numberedClip) ? numberedClip : clip}}});
            for (auto position : positions)
                if (auto sound = FindSound(word, position))
                    entry.attributes.emplace_back(fmt::format("m_{}Phoneme", position), PathOf(sound->name));
        }
        writeFile(fmt::format("Party Time Word Lists/{}/{}", list.folder, list.phoneme),
                  PrintXml({.name = "PhonemeWordListSO",
                            .attributes = {{"m_PhonemeData", PathOf(list.phoneme)}},
                            .children = {words}}));
    }
}
