// Small helpers that the whole app shares.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Enum.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <utility>

struct HelpersAndExtensions {
    // "HideMyEmail" is accepted as an address.
    static bool IsValidEmail(const std::string& text);
    static std::string CapitalizeFirstLetter(const std::string& text) { return Capitalize(text, 0); }
    static std::string CapitalizeSecondLetter(const std::string& text) { return Capitalize(text, 1); }
    // As CapitalizeFirstLetter, but throws std::invalid_argument for an empty text.
    static std::string FirstCharToUpper(const std::string& input);
    static std::string RemoveWhitespace(const std::string& text);
    // "SoundSliders" as "Sound Sliders"
    static std::string InsertSpacesInPascalCaseString(const std::string& text);
    // A number from min to max that depends on the text alone, on every device and in every run.
    static int ConvertToConsistentInteger(const std::string& uniqueId, int min = 1, int max = 10);

    // Moves a colour towards a grey of the same brightness: 0 leaves it, 1 makes it grey.
    static Color Desaturate(Color color, float percentage);
    // The color as pale and as dark as it is, but with the other one's hue.
    static Color CopyHue(Color color, Color targetHue);

private:
    static std::string Capitalize(const std::string& text, size_t place);
};

struct StringExtensions {
    // "Lesson Map" and "lessonMap" as "lesson_map"; capitals in a row stay together.
    static std::string ToSnakeCase(const std::string& text);
    // Fills in "{lessonCount}".
    static std::string InsertLessonCount(const std::string& text, int lessonCount);
    static std::string RemoveRichTextTags(const std::string& text);
    static std::string CollapseMultipleSpaces(const std::string& text);
    // Joins lines that were broken for their length alone. Paragraphs, divided by an empty line, stay apart.
    static std::string ReplaceLineBreaksWithSpaceUnlessAfterPunctuation(const std::string& text);
    static std::string ReplaceLineBreaksWithSpaceIfNextLetterIsLower(const std::string& text);
};

struct EnumExtensions {
    // "PlacementAssessment" as "placement_assessment"; every capital begins a word, unless all are capitals.
    template <NamedEnum T> static std::string ToSnakeCase(T value) { return ToSnakeCase(EnumName(value)); }

    // Which bits are set in a mask. Bit n stands for the member of the enumeration with the value n.
    template <NamedEnum T> static std::vector<int> GetSelectedIndexes(T mask) {
        std::vector<int> indexes;
        for (int i = 0; i < int(NamesOf(mask).All().size()); ++i)
            if (uint32_t(mask) >> i & 1) indexes.push_back(i);
        return indexes;
    }
    template <NamedEnum T> static std::vector<std::string> GetSelectedStrings(T mask) {
        auto members = NamesOf(mask).All();
        std::ranges::sort(members, {}, &EnumNames::Member::value);
        std::vector<std::string> names;
        for (int index : GetSelectedIndexes(mask)) names.emplace_back(members[size_t(index)].name);
        return names;
    }

private:
    static std::string ToSnakeCase(const std::string& name);
};

struct CollectionExtensions {
    // For logs: a line for each value, in braces.
    template <class Array> static std::string ArrayToString(const Array& values) {
        return fmt::format("{{ \n {}\n }} \n", fmt::join(values, "\n"));
    }
    template <class T> static std::string ListToString(const std::vector<T>& list) {
        return ArrayToString(list);
    }
    // These two throw std::out_of_range for an empty list.
    template <class T> static const T& GetRandomEntry(const std::vector<T>& list) {
        return list.at(size_t(Random::Range(0, int(list.size()))));
    }
    template <class T> static T PopRandomListEntry(std::vector<T>& list) {
        const int index = Random::Range(0, int(list.size()));
        T entry = std::move(list.at(size_t(index)));
        list.erase(list.begin() + index);
        return entry;
    }
    template <class T> static void Shuffle(std::vector<T>& list) {
        for (int i = int(list.size()) - 1; i > 0; --i)
            std::swap(list[size_t(i)], list[size_t(Random::Range(0, i + 1))]);
    }
    // No element stays in its place, if there are two or more.
    template <class T> static void ShuffleGuaranteeChanges(std::vector<T>& list) {
        for (int i = int(list.size()) - 1; i > 0; --i)
            std::swap(list[size_t(i)], list[size_t(Random::Range(0, i))]);
    }
};

struct DictionaryExtensions {
    // For logs: "key : value" in lines.
    static std::string ToStringExtended(const std::map<std::string, std::string>& values);
};

struct SplineExtensions {
    // On the curve between two points that a third one draws towards itself; progress is 0 to 1.
    static Vector2 ThreePointSpline(Vector2 startPoint, Vector2 handlePoint, Vector2 endPoint,
                                    float progress);
};

struct TimezoneHelper {
    // The first letters of the local time's name, such as "CEST".
    static std::string TimeZoneAbbreviation(Clock::Moment moment = Clock::Now());
    static std::string UtcOffset(); // of the local time, such as "-05:30:00"
};
