// Language: text for people to read. The app is in English; names of people and classes follow the device's
// language.
#pragma once

#include <string>
#include <string_view>

struct Language {
    static std::string Name(); // of the device's language, in English: "German"

    // Below 0 if `a` comes before `b` in a list.
    static int Compare(std::string_view a, std::string_view b);
    static std::string Upper(std::string_view text); // for the app's own text
    static std::string UpperName(std::string_view name);

    // Joins each accent to the letter before it.
    static std::string JoinAccents(std::string_view text);
    static std::u32string CodePoints(std::string_view text);
    static std::string FromCodePoints(std::u32string_view text);
    static bool IsAccent(char32_t letter);
    static bool IsCapital(char32_t letter);
    static bool IsBlank(char32_t letter);
    static bool IsInWord(char32_t letter); // also true for digits, accents and apostrophes

    // "Søren" becomes "Soren". Other scripts stay as is.
    static std::string SimplifyLatinLetters(std::string_view text);

    // Removes the spaces around a text, including the wide ones in other scripts.
    static std::string Trim(std::string_view text);

    // Keeps at most this many characters, as a reader would count them.
    static std::string Truncate(std::string_view text, int maxLength);

    static std::string SystemLocale(); // the system's own, for Device
};
