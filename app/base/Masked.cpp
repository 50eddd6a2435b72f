#include "app/base/Masked.h"

#include <algorithm>

static void MaskEmails(std::string& text) {
    static constexpr auto Separators = " \t\r\n\"'\\/&?=,;:<>()[]{}";
    for (const std::string atSign : {"@", "%40"}) { // the second one is for links
        size_t index = text.find(atSign);
        while (index != text.npos) {
            const size_t begin = text.find_last_of(Separators, index) + 1; // npos + 1 is 0
            const size_t end = std::min(text.find_first_of(Separators, index), text.size());
            text.replace(begin, end - begin, "***");
            index = text.find(atSign, begin);
        }
    }
}

// Finds the end of a string whose quotes have `quoteBackslashes` backslashes before them, as in JSON within
// JSON: "{\"name\":\"Mia\"}". For example, if they have one:
//
//     \"          ends the string
//     \\\"        is a quote in the string
//     \\\\        is a backslash in the string
//     \\\\\"      is a backslash in the string, which then ends
static size_t EndOfString(const std::string& text, size_t begin, size_t quoteBackslashes) {
    const size_t escapedBackslash = 2 * quoteBackslashes + 2; // the length of a backslash in the string
    size_t backslashes = 0;                                   // directly before the current character
    for (size_t i = begin; i < text.size(); ++i) {
        if (text[i] == '\\') {
            ++backslashes;
            continue;
        }
        if (text[i] == '"') {
            const bool isClosingQuote = backslashes % escapedBackslash == quoteBackslashes;
            if (isClosingQuote) return i - quoteBackslashes;
            // A quote with fewer backslashes ends the text around the string, which was cut off.
            if (backslashes < quoteBackslashes) return i - backslashes;
        }
        backslashes = 0;
    }
    return text.size();
}

// Masks the value of the member whose name ends at `nameEnd`, as in "pin": "1234" or, in JSON within JSON,
// \"pin\": \"1234\". Does nothing if the text up to `nameEnd` is only the start of a longer name.
static void MaskValue(std::string& text, size_t nameEnd) {
    const size_t colon = text.find_first_not_of("\\\" \t\r\n", nameEnd); // skips the closing quote
    if (colon == text.npos || text[colon] != ':') return;
    const size_t begin = std::min(text.find_first_not_of(" \t\r\n", colon + 1), text.size());
    const size_t backslashCount = std::min(text.find_first_not_of('\\', begin), text.size()) - begin;
    const bool isString = text[begin + backslashCount] == '"';
    if (isString) {
        const size_t stringBegin = begin + backslashCount + 1;
        const size_t stringEnd = EndOfString(text, stringBegin, backslashCount);
        text.replace(stringBegin, stringEnd - stringBegin, "***");
    } else { // a number, true, false or null
        const size_t end = std::min(text.find_first_of("\\\",}", begin), text.size());
        text.replace(begin, end - begin, "***");
    }
}

std::string Masked(std::string text) {
    static constexpr const char* secrets[] = {
        "pin",         "loginHash",   "deviceId",     "device_id",          "grownupGuid",
        "guid",        "name",        "age",          "childsName",         "childsAge",
        "grownupName", "grownupAge",  "learner_name", "learner_signup_age", "grownup_name",
        "grownup_age", "teacherName", "first_name",   "last_name",          "nick_name",
        "message",     "join_code",   "childsClassCode"};
    MaskEmails(text);
    for (const char* secret : secrets) {
        // The closing quote isn't included, since it has backslashes before it in JSON within JSON.
        const std::string name = std::string("\"") + secret;
        size_t index = text.find(name);
        while (index != text.npos) {
            const size_t nameEnd = index + name.size();
            MaskValue(text, nameEnd);
            index = text.find(name, nameEnd);
        }
    }
    return text;
}
