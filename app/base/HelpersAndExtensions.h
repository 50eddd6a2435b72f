// Small helpers shared by the whole app.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Enum.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <utility>

struct HelpersAndExtensions {
    // Also accepts "HideMyEmail", which stands for an address that its owner keeps private.
    static bool IsValidEmail(const std::string& text);
    static std::string CapitalizeFirstLetter(const std::string& text) { return Capitalize(text, 0); }
    static std::string CapitalizeSecondLetter(const std::string& text) { return Capitalize(text, 1); }
    // Like CapitalizeFirstLetter, but throws std::invalid_argument for an empty text.
    static std::string FirstCharToUpper(const std::string& input);
    static std::string RemoveWhitespace(const std::string& text);
    // Turns "SoundSliders" into "Sound Sliders".
    static std::string InsertSpacesInPascalCaseString(const std::string& text);
    // A number from min to max that's always the same for the same text, on every device.
    static int ConvertToConsistentInteger(const std::string& uniqueId, int min = 1, int max = 10);

    // Moves a color towards a gray of the same brightness: 0 leaves it unchanged, 1 makes it gray.
    static Color Desaturate(Color color, float percentage);
    // Gives a color another color's hue, without making it paler or darker.
    static Color CopyHue(Color color, Color targetHue);

private:
    static std::string Capitalize(const std::string& text, size_t index);
};

struct StringExtensions {
    // Turns "Lesson Map" and "lessonMap" into "lesson_map". Consecutive capitals stay together.
    static std::string ToSnakeCase(const std::string& text);
    // Fills in "{lessonCount}".
    static std::string InsertLessonCount(const std::string& text, int lessonCount);
    static std::string RemoveRichTextTags(const std::string& text);
    static std::string CollapseMultipleSpaces(const std::string& text);
    // The next two join lines that were wrapped for length, but never paragraphs, which are separated by an
    // empty line.
    static std::string ReplaceLineBreaksWithSpaceUnlessAfterPunctuation(const std::string& text);
    static std::string ReplaceLineBreaksWithSpaceIfNextLetterIsLower(const std::string& text);
};

struct EnumExtensions {
    // "PlacementAssessment" as "placement_assessment". Each capital starts a word, unless all are capitals.
    template <NamedEnum T> static std::string ToSnakeCase(T value) { return ToSnakeCase(EnumName(value)); }

    // The bits that are set in a mask. Bit n stands for the enum member with the value n.
    template <NamedEnum T> static std::vector<int> GetSelectedIndexes(T mask) {
        std::vector<int> indexes;
        for (int i = 0; i < int(NamesOf(mask).All().size()); ++i) {
            const bool isSet = (uint32_t(mask) & (1u << i)) != 0;
            if (isSet) indexes.push_back(i);
        }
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
    // For logs: one line per value, in braces.
    template <class Array> static std::string ArrayToString(const Array& values) {
        return fmt::format("{{ \n {}\n }} \n", fmt::join(values, "\n"));
    }
    template <class T> static std::string ListToString(const std::vector<T>& list) {
        return ArrayToString(list);
    }
    // GetRandomEntry and PopRandomListEntry throw std::out_of_range for an empty list.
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
    // With two or more elements, none stays in the same place.
    template <class T> static void ShuffleGuaranteeChanges(std::vector<T>& list) {
        for (int i = int(list.size()) - 1; i > 0; --i)
            std::swap(list[size_t(i)], list[size_t(Random::Range(0, i))]);
    }
};

struct DictionaryExtensions {
    // For logs: one "key : value" line per entry.
    static std::string ToStringExtended(const std::map<std::string, std::string>& values);
};

struct SplineExtensions {
    // A point on the curve between two points that bends towards a third. Progress goes from 0 to 1.
    static Vector2 ThreePointSpline(Vector2 startPoint, Vector2 handlePoint, Vector2 endPoint,
                                    float progress);
};

struct TimezoneHelper {
    // The abbreviation of the local time zone, such as "CEST".
    static std::string TimeZoneAbbreviation(Clock::Moment moment = Clock::Now());
    static std::string UtcOffset(); // for the local time zone, such as "-05:30:00"
};
