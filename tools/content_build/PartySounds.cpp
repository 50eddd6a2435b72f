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
constexpr size_t minWords = 4; // a box holds at least three gifts, and the child may miss one

struct Sound {
    const char* name;
    const char* phonemes;
    const char* taughtAs;
    const char* similar; // sounds easily confused with this one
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

constexpr std::string_view places[] = {"Beginning", "Middle", "Ending"};

// Cards show the letter, so "kite" doesn't count as beginning with c, although it sounds the same.
bool IsSpelledSo(const Sound& sound, const std::string& word, std::string_view place) {
    const std::string letters = WithoutMarks(sound.taughtAs);
    if (place == "Beginning") return word.starts_with(letters);
    if (place == "Middle") return word.find(letters) != word.npos;
    const size_t lastVowel = word.find_last_of("aeiou", word.find_last_not_of('e')); // ignoring a silent e
    return word.find(letters, lastVowel) != word.npos;
}

// The sound a child hears there, or null if the spelling suggests a different one.
const Sound* Heard(const std::string& word, std::string_view place) {
    const auto phonemes = Phonemes(word);
    if (phonemes.size() < 2) return nullptr;
    std::string heard;
    if (place == "Beginning" && phonemes[1] != "r") // "tree" seems to start like "chair"
        heard = phonemes.front();
    if (place == "Ending" && !word.ends_with('x')) heard = phonemes.back();
    if (place == "Middle" && std::ranges::count_if(phonemes, IsVowel) == 1) {
        auto vowel = std::ranges::find_if(phonemes, IsVowel);
        if (vowel != phonemes.begin() && vowel + 1 != phonemes.end() && vowel[1] != "r") heard = *vowel;
    }
    auto sound = std::ranges::find_if(sounds, [&](const Sound& known) {
        return std::ranges::count(Words(known.phonemes), std::string_view(heard)) > 0;
    });
    const bool isKnown = !heard.empty() && sound != std::end(sounds);
    return isKnown && IsSpelledSo(*sound, word, place) ? sound : nullptr;
}

std::string PathOf(const std::string& phoneme) { return "Minigames/Phonemes/" + phoneme; }

// The clips are named like LetterSound_a_long or, for a drawn-out sound, LetterSound_aaa_long.
XmlElement Describe(const Sound& sound, Clips& clips) {
    std::string letters, held;
    for (char letter : std::string_view(sound.taughtAs))
        if (isalpha(letter)) {
            letters += letter;
            held += std::string(3, letter);
        }
    const std::string folder = "Letters/LetterSounds/LetterSound_",
                      end = std::string_view(sound.taughtAs).ends_with('*') ? "_long" : "";
    const std::string clip = folder + letters + end;
    XmlElement element{
        .name = "PhonemeSO",
        .attributes = {{"m_Phoneme", sound.name},
                       {"m_PhonemeAudio", clip},
                       {"m_PhonemeLoopAudio", clips.Has(folder + held + end) ? folder + held + end : clip}}};
    for (auto place : places) {
        auto& similar =
            element.children.emplace_back(XmlElement{.name = fmt::format("m_Similar{}Phonemes", place)});
        for (auto name : Words(sound.similar))
            similar.children.push_back(
                {.name = "PhonemeSO", .attributes = {{"m_Phoneme", std::string(name)}}});
    }
    return element;
}
} // namespace

std::vector<SoundList> ListSounds(const Taught& taught, const std::set<std::string>& pictured) {
    std::vector<SoundList> lists;
    for (auto place : places) {
        std::map<const Sound*, std::vector<std::string>> words;
        for (auto& word : pictured)
            if (auto sound = Heard(word, place)) words[sound].push_back(word);
        for (auto& [sound, heard] : words)
            if (const int lesson = taught.LessonOf(sound->taughtAs);
                heard.size() >= minWords && lesson <= int(taught.lessons.size())) {
                const char* line = std::string_view(sound->taughtAs).ends_with('*') ? "\u0304" : "";
                lists.push_back({fmt::format("{} Sounds", place), sound->name,
                                 WithoutMarks(sound->taughtAs) + line, lesson, heard});
            }
    }
    std::ranges::sort(lists, {}, [](auto& list) { return std::tie(list.lesson, list.folder, list.phoneme); });
    return lists;
}

bool BeginsWith(const std::string& word, std::string_view sound) {
    const Sound* heard = Heard(word, "Beginning");
    return heard && heard->taughtAs == sound;
}

void EachSoundFile(const std::vector<SoundList>& lists, Clips& clips,
                   const std::function<void(std::string_view name, std::string_view text)>& file) {
    for (auto& sound : sounds) file(fmt::format("Phonemes/{}", sound.name), PrintXml(Describe(sound, clips)));
    for (auto& list : lists) {
        XmlElement words{.name = "m_WordList"};
        for (auto& word : list.words) {
            const std::string clip = "Sounds/Words/VO_" + word;
            auto& entry = words.children.emplace_back(
                XmlElement{.name = "WordSO",
                           .attributes = {{"m_Word", word},
                                          {"m_Sprite", "Lessons/Pictures/" + word},
                                          {"m_Audio", clips.Has(clip + "_1") ? clip + "_1" : clip}}});
            for (auto place : places)
                if (auto sound = Heard(word, place))
                    entry.attributes.emplace_back(fmt::format("m_{}Phoneme", place), PathOf(sound->name));
        }
        file(fmt::format("Party Time Word Lists/{}/{}", list.folder, list.phoneme),
             PrintXml({.name = "PhonemeWordListSO",
                       .attributes = {{"m_PhonemeData", PathOf(list.phoneme)}},
                       .children = {words}}));
    }
}
