// Language: texts as people write them. The app speaks English; names of people and classes follow the
// language of the device.
#pragma once

#include <string>
#include <string_view>

struct Language {
    static std::string Name(); // in English: "German"

    // Below 0 if `a` stands before `b` in a list.
    static int Compare(std::string_view a, std::string_view b);
    static std::string Upper(std::string_view text); // of the app's own words
    static std::string UpperName(std::string_view name);

    // An accent that stands apart joins the letter before it.
    static std::string JoinAccents(std::string_view text);
    static std::u32string CodePoints(std::string_view text);
    static std::string FromCodePoints(std::u32string_view text);
    static bool IsAccent(char32_t letter);
    static bool IsCapital(char32_t letter);
    static bool IsBlank(char32_t letter);
    static bool IsInWord(char32_t letter); // also a digit, an accent or an apostrophe

    // "Søren" as "Soren". Letters of other scripts stay.
    static std::string InLatinLetters(std::string_view text);

    // Without blanks around it, the wide ones of other scripts too.
    static std::string Trim(std::string_view text);

    // At most so many characters as a reader counts them, each of them whole.
    static std::string Cut(std::string_view text, int most);

    static std::string SystemLocale(); // as the system is set up, for the device
};
