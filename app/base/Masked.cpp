#include "app/base/Masked.h"

#include <algorithm>

static void MaskEmails(std::string& text) {
    static constexpr auto Edges = " \t\r\n\"'\\/&?=,;:<>()[]{}";
    for (const std::string atSign : {"@", "%40"}) {
        size_t index = text.find(atSign);
        while (index != text.npos) {
            const size_t begin = text.find_last_of(Edges, index) + 1; // npos + 1 is 0
            const size_t end = std::min(text.find_first_of(Edges, index), text.size());
            text.replace(begin, end - begin, "***");
            index = text.find(atSign, begin);
        }
    }
}

// Finds the end of a string whose opening quote has `depth` backslashes before it, as in JSON within JSON.
// Quotes inside the string have more backslashes. One with fewer ends the text around it.
static size_t EndOfString(const std::string& text, size_t begin, size_t depth) {
    size_t backslashes = 0;
    for (size_t i = begin; i < text.size(); ++i) {
        if (text[i] == '"') {
            // Each backslash at the end of the string itself is written as 2 * depth + 2 of them.
            const bool isClosing = backslashes % (2 * depth + 2) == depth;
            if (isClosing || backslashes < depth) return i - std::min(backslashes, depth);
        }
        backslashes = text[i] == '\\' ? backslashes + 1 : 0;
    }
    return text.size();
}

// Masks the value of the member whose name ends at `nameEnd`, unless it's only the start of a longer name.
static void MaskValue(std::string& text, size_t nameEnd) {
    const size_t colon = text.find_first_not_of("\\\" \t\r\n", nameEnd);
    if (colon == text.npos || text[colon] != ':') return;
    const size_t value = std::min(text.find_first_not_of(" \t\r\n", colon + 1), text.size());
    const size_t quote = std::min(text.find_first_not_of('\\', value), text.size());
    const bool isString = text[quote] == '"';
    const size_t begin = isString ? quote + 1 : value;
    const size_t end = isString ? EndOfString(text, begin, quote - value)
                                : std::min(text.find_first_of("\\\",}", begin), text.size());
    text.replace(begin, end - begin, "***");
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
