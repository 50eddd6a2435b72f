#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <system_error>

static constexpr std::string_view Blanks = " \t\r\n";

std::string_view Trim(std::string_view text) {
    size_t begin = text.find_first_not_of(Blanks);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(Blanks) + 1 - begin);
}

std::vector<std::string_view> Split(std::string_view text, char at) {
    std::vector<std::string_view> parts;
    for (size_t begin = 0;;) {
        size_t end = text.find(at, begin);
        parts.push_back(text.substr(begin, end - begin));
        if (end == std::string_view::npos) return parts;
        begin = end + 1;
    }
}

std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    for (size_t end = 0;;) {
        size_t begin = text.find_first_not_of(Blanks, end);
        if (begin == std::string_view::npos) return words;
        end = std::min(text.find_first_of(Blanks, begin), text.size());
        words.push_back(text.substr(begin, end - begin));
    }
}

std::string LowerAscii(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    for (size_t begin = 0;;) {
        size_t end = what.empty() ? std::string_view::npos : text.find(what, begin);
        result += text.substr(begin, end - begin);
        if (end == std::string_view::npos) return result;
        result += with;
        begin = end + what.size();
    }
}

template <class T> static bool Parse(std::string_view text, T& number) {
    if (text.starts_with('+')) text.remove_prefix(1);
    T read;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    number = read;
    return true;
}
bool ParseNumber(std::string_view text, double& number) { return Parse(text, number); }
bool ParseNumber(std::string_view text, int64_t& number) { return Parse(text, number); }
bool ParseNumber(std::string_view text, int32_t& number) { return Parse(text, number); }
