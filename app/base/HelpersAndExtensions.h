// Small helpers that the whole app shares.
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Enum.h"
#include "engine/base/Random.h"

#include <utility>

struct HelpersAndExtensions {
    // "HideMyEmail" counts as an address.
    static bool IsValidEmail(const std::string& text);
    static std::string CapitalizeFirstLetter(const std::string& text) { return Capitalize(text, 0); }
    static std::string CapitalizeSecondLetter(const std::string& text) { return Capitalize(text, 1); }
    static std::string RemoveWhitespace(const std::string& text);
    // "SoundSliders" as "Sound Sliders"
    static std::string InsertSpacesInPascalCaseString(const std::string& text);
    // A number from min to max that depends on the text alone, on every device and in every run.
    static int ConvertToConsistentInteger(const std::string& uniqueId, int min = 1, int max = 10);

private:
    static std::string Capitalize(const std::string& text, size_t place);
};

struct StringExtensions {
    // "Lesson Map" and "lessonMap" as "lesson_map"; capitals in a row stay together.
    static std::string ToSnakeCase(const std::string& text);
    // Fills in "{lessonCount}".
    static std::string InsertLessonCount(const std::string& text, int lessonCount);
    static std::string RemoveRichTextTags(const std::string& text);
};

struct EnumExtensions {
    // "PlacementAssessment" as "placement_assessment"; every capital begins a word, unless all are capitals.
    template <NamedEnum T> static std::string ToSnakeCase(T value) { return ToSnakeCase(EnumName(value)); }

private:
    static std::string ToSnakeCase(const std::string& name);
};

struct CollectionExtensions {
    // Of a list that isn't empty.
    template <class T> static const T& GetRandomEntry(const std::vector<T>& list) {
        return list.at(size_t(Random::Range(0, int(list.size()))));
    }
    template <class T> static T PopRandomListEntry(std::vector<T>& list) {
        auto place = list.begin() + Random::Range(0, int(list.size()));
        T entry = std::move(*place);
        list.erase(place);
        return entry;
    }
    // No element stays in its place, if there are two or more.
    template <class T> static void ShuffleGuaranteeChanges(std::vector<T>& list) {
        for (int i = int(list.size()) - 1; i > 0; --i)
            std::swap(list[size_t(i)], list[size_t(Random::Range(0, i))]);
    }
};

struct TimezoneHelper {
    // The first letters of the local time's name, such as "CEST".
    static std::string TimeZoneAbbreviation(Clock::Moment moment = Clock::Now());
    static std::string UtcOffset(); // of the local time, such as "-05:30:00"
};
