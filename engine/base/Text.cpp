#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <system_error>

static constexpr std::string_view Whitespace = " \t\r\n";

std::string_view Trim(std::string_view text) {
    const size_t begin = text.find_first_not_of(Whitespace);
    if (begin == text.npos) return {};
    const size_t end = text.find_last_not_of(Whitespace) + 1;
    return text.substr(begin, end - begin);
}

std::vector<std::string_view> Split(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    size_t begin = 0;
    while (true) {
        const size_t end = text.find(at, begin);
        parts.push_back(text.substr(begin, end - begin));
        if (end == text.npos) return parts;
        begin = end + 1;
    }
}

std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    size_t begin = text.find_first_not_of(Whitespace);
    while (begin != text.npos) {
        const size_t end = std::min(text.find_first_of(Whitespace, begin), text.size());
        words.push_back(text.substr(begin, end - begin));
        begin = text.find_first_not_of(Whitespace, end);
    }
    return words;
}

std::string LowerAscii(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
    if (what.empty()) return std::string(text);
    std::string result;
    size_t begin = 0;
    while (true) {
        const size_t end = text.find(what, begin);
        result += text.substr(begin, end - begin);
        if (end == text.npos) return result;
        result += with;
        begin = end + what.size();
    }
}

template <class T> static bool Parse(std::string_view text, T& number) {
    if (text.starts_with('+')) text.remove_prefix(1);
    const char* const textEnd = text.data() + text.size();
    T parsed;
    const auto [end, error] = std::from_chars(text.data(), textEnd, parsed);
    if (error != std::errc() || end != textEnd) return false;
    number = parsed;
    return true;
}
bool ParseNumber(std::string_view text, double& number) { return Parse(text, number); }
bool ParseNumber(std::string_view text, int64_t& number) { return Parse(text, number); }
bool ParseNumber(std::string_view text, int32_t& number) { return Parse(text, number); }
