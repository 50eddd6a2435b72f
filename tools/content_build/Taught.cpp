#include "tools/content_build/Taught.h"

#include "app/curriculum/PageFields.h"
#include "app/curriculum/PlannedLesson.h"
#include "engine/base/LogListener.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/LessonCheck.h"

#include <cctype>
#include <fmt/ranges.h>
#include <limits>
#include <set>
#include <utility>

XmlElement ReadPlan(const std::filesystem::path& file, std::string_view content) {
    std::set<std::string> faults; // logged by ParseXml and FromXml
    const LogListener listener([&](LogKind, const std::string& text) { faults.insert(text); });
    const auto plan = ParseXml(content, file);
    for (auto& lesson : plan.value_or(XmlElement()).children) {
        // PlannedLesson doesn't know the lesson's children, so they're left out.
        const XmlElement entry{.name = lesson.name, .attributes = lesson.attributes, .line = lesson.line};
        PlannedLesson read;
        FromXml(entry, file, read);
        const auto regions = ContentFolderOf(file) / "Map/Regions";
        if (!read.region.empty() && exists(regions) && !exists(regions / (read.region + ".svg")))
            ReportContentError(file, lesson.line,
                               fmt::format("there is no region '{}' in Map/Regions", read.region));
    }
    if (!faults.empty()) throw Broken(fmt::format("{}", fmt::join(faults, "\n"))); // also if there's no plan
    return *plan;
}

std::filesystem::path ContentFolderOf(const std::filesystem::path& plan) {
    return plan.parent_path().parent_path();
}

Taught::Taught(const XmlElement& plan) {
    std::set<std::string> known;
    auto learn = [&](std::string_view word, bool isByHeart) {
        std::string text = WithoutMarkup(word);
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
    std::string letters = LowerAscii(WithoutMarkup(word));
    std::erase_if(letters, [](char letter) { return !islower(letter); });
    return letters;
}
