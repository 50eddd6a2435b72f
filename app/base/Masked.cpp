#include "app/base/Masked.h"

#include <algorithm>

static void MaskEmails(std::string& text) {
    static constexpr auto Edges = " \t\r\n\"'\\/&?=,;:<>()[]{}";
    for (const std::string at : {"@", "%40"})
        for (size_t place = 0; (place = text.find(at, place)) != std::string::npos;) {
            const size_t begin = text.find_last_of(Edges, place) + 1; // npos + 1 is 0
            const size_t end = std::min(text.find_first_of(Edges, place), text.size());
            text.replace(begin, end - begin, "***");
            place = begin;
        }
}

// Finds the end of a string whose opening quote has `depth` backslashes before it, as in JSON within JSON.
// Quotes inside the string have more backslashes.
static size_t EndOfText(const std::string& text, size_t begin, size_t depth) {
    size_t backslashes = 0;
    for (size_t at = begin; at < text.size(); ++at) {
        const bool isQuote = text[at] == '"';
        if (isQuote && (backslashes < depth || backslashes % (2 * depth + 2) == depth))
            return at - std::min(backslashes, depth);
        backslashes = text[at] == '\\' ? backslashes + 1 : 0;
    }
    return text.size();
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
        for (size_t at = 0; (at = text.find(name, at)) != std::string::npos;) {
            at += name.size();
            size_t value = text.find_first_not_of("\\\" \t\r\n", at);
            if (value == std::string::npos || text[value] != ':') continue;
            value = std::min(text.find_first_not_of(" \t\r\n", value + 1), text.size());
            const size_t quote = std::min(text.find_first_not_of('\\', value), text.size());
            const bool isText = text[quote] == '"';
            const size_t end = isText ? EndOfText(text, quote + 1, quote - value)
                                      : std::min(text.find_first_of("\\\",}", value), text.size());
            if (isText) value = quote + 1;
            text.replace(value, end - value, "***");
        }
    }
    return text;
}
