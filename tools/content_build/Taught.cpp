#include "tools/content_build/Taught.h"

#include "app/curriculum/PageFields.h"
#include "engine/base/Text.h"
#include "tools/content_build/LessonCheck.h"

#include <filesystem>
#include <limits>
#include <set>

Taught::Taught(const XmlElement& plan) {
    std::set<std::string> known;
    auto learn = [&](std::string_view word, bool isByHeart) {
        std::string text = WithoutMarks(word);
        if (known.insert(text).second)
            words.push_back({std::move(text), std::string(word), int(lessons.size()), isByHeart});
    };
    for (auto& lesson : plan.children) {
        lessons.push_back(Value(lesson, "id"));
        for (auto sound : Words(Value(lesson, "sound")))
            sounds.try_emplace(std::string(sound), int(lessons.size()));
        for (auto word : Words(Value(lesson, "words"))) learn(word, word.starts_with('['));
        for (auto word : Words(Value(lesson, "sight"))) learn(word, true);
        if (const std::string& game = Value(lesson, "game"); !game.empty())
            games.try_emplace(std::filesystem::path(game).filename(), int(lessons.size()));
    }
}

int Taught::LessonOf(const std::string& sound) const {
    auto found = sounds.find(sound);
    return found == sounds.end() ? std::numeric_limits<int>::max() : found->second;
}

std::string LettersOf(std::string_view word) {
    std::string letters = LowerAscii(WithoutMarks(word));
    std::erase_if(letters, [](char letter) { return !islower(letter); });
    return letters;
}
