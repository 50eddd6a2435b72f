#include "app/base/HelpersAndExtensions.h"

#include "engine/base/Maths.h"
#include "engine/base/Text.h"
#include "engine/device/Calendar.h"
#include "engine/device/Language.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>

namespace {

bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Characters in email addresses

bool IsLetter(char32_t c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= 0xA0 && c <= 0xD7FF) ||
           (c >= 0xF900 && c <= 0xFDCF) || (c >= 0xFDF0 && c <= 0xFFEF);
}
bool IsLetterOrDigit(char32_t c) { return IsLetter(c) || (c >= '0' && c <= '9'); }
bool IsOneOf(char32_t c, std::string_view symbols) {
    return c > 0 && c < 0x80 && symbols.find(char(c)) != std::string_view::npos;
}

// Such as "ann.lee", or almost anything in quotes
bool IsLocalPart(std::u32string_view text) {
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') {
        text = text.substr(1, text.size() - 2);
        for (size_t i = 0; i < text.size(); ++i) {
            if (text[i] == '"' || (text[i] == '\\' && ++i == text.size())) return false;
            if (text[i] == 0 || text[i] == '\n' || text[i] == '\r') return false;
        }
        return true;
    }
    bool afterDot = true;
    for (char32_t c : text) {
        if (c == '.' && afterDot) return false;
        if (c != '.' && !IsLetterOrDigit(c) && !IsOneOf(c, "!#$%&'*+-/=?^_{|}~`")) return false;
        afterDot = c == '.';
    }
    return !afterDot;
}

// Such as "mail.example.com", with or without a trailing dot
bool IsDomain(std::u32string_view text) {
    if (text.ends_with(U'.')) text.remove_suffix(1);
    if (text.empty() || !IsLetterOrDigit(text.front()) || !IsLetter(text.back())) return false;
    bool hasDot = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (!IsLetterOrDigit(text[i]) && !IsOneOf(text[i], "-._~")) return false;
        hasDot |= text[i] == '.' && IsLetterOrDigit(text[i - 1]) && IsLetter(text[i + 1]);
    }
    return hasDot;
}

} // namespace

bool HelpersAndExtensions::IsValidEmail(const std::string& text) {
    if (text == "HideMyEmail") return true;
    const std::u32string letters = Language::CodePoints(text);
    const size_t at = letters.rfind(U'@');
    return at != std::u32string::npos && IsLocalPart(std::u32string_view(letters).substr(0, at)) &&
           IsDomain(std::u32string_view(letters).substr(at + 1));
}

std::string HelpersAndExtensions::Capitalize(const std::string& text, size_t place) {
    const std::u32string letters = Language::CodePoints(text);
    if (place >= letters.size()) return text;
    return Language::FromCodePoints(letters.substr(0, place)) +
           Language::UpperName(Language::FromCodePoints(letters.substr(place, 1))) +
           Language::FromCodePoints(letters.substr(place + 1));
}

std::string HelpersAndExtensions::FirstCharToUpper(const std::string& input) {
    if (input.empty()) throw std::invalid_argument("input cannot be empty");
    return CapitalizeFirstLetter(input);
}

std::string HelpersAndExtensions::RemoveWhitespace(const std::string& text) {
    std::u32string letters = Language::CodePoints(text);
    std::erase_if(letters, Language::IsBlank);
    return Language::FromCodePoints(letters);
}

std::string HelpersAndExtensions::InsertSpacesInPascalCaseString(const std::string& text) {
    std::string result;
    for (char c : text) {
        if (IsUpper(c) && !result.empty() && !IsUpper(result.back())) result += ' ';
        result += c;
    }
    return result;
}

int HelpersAndExtensions::ConvertToConsistentInteger(const std::string& uniqueId, int min, int max) {
    uint32_t even = 5381, odd = 5381;
    bool isOdd = false;
    for (char32_t letter : Language::CodePoints(uniqueId)) {
        const bool isPair = letter > 0xFFFF; // takes up two UTF-16 units
        const char32_t units[] = {isPair ? 0xD800 + ((letter - 0x10000) >> 10) : letter,
                                  0xDC00 + (letter & 0x3FF)};
        for (int i = 0; i <= int(isPair); ++i, isOdd = !isOdd) {
            uint32_t& hash = isOdd ? odd : even;
            hash = (hash * 33) ^ uint32_t(units[i]);
        }
    }
    const auto hash = int32_t(even + odd * 1566083941u);
    const uint32_t magnitude = hash < 0 ? 0u - uint32_t(hash) : uint32_t(hash);
    return min + int(magnitude % uint32_t(max - min + 1));
}

Color HelpersAndExtensions::Desaturate(Color color, float percentage) {
    const float gray = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return Lerp(color, {gray, gray, gray, color.a}, percentage);
}

// Colors have the same hue if their channels are spaced in the same proportions from lowest to highest.
Color HelpersAndExtensions::CopyHue(Color color, Color targetHue) {
    const auto [low, high] = std::minmax({color.r, color.g, color.b});
    const auto [from, to] = std::minmax({targetHue.r, targetHue.g, targetHue.b});
    if (from == to) return {high, low, low, color.a}; // gray counts as red
    const auto channel = [=](float target) { return low + (high - low) * (target - from) / (to - from); };
    return {channel(targetHue.r), channel(targetHue.g), channel(targetHue.b), color.a};
}

std::string DictionaryExtensions::ToStringExtended(const std::map<std::string, std::string>& values) {
    std::string lines;
    for (auto& [key, value] : values) lines += key + " : " + value + "\n";
    return lines;
}

Vector2 SplineExtensions::ThreePointSpline(Vector2 startPoint, Vector2 handlePoint, Vector2 endPoint,
                                           float progress) {
    return LerpUnclamped(LerpUnclamped(startPoint, handlePoint, progress),
                         LerpUnclamped(handlePoint, endPoint, progress), progress);
}

std::string StringExtensions::ToSnakeCase(const std::string& text) {
    std::string result;
    for (char c : text) {
        if (IsUpper(c) && !result.empty() && (IsLower(result.back()) || IsDigit(result.back())))
            result += '_';
        result += c == ' ' || c == '-' ? '_' : c;
    }
    return LowerAscii(result);
}

std::string StringExtensions::InsertLessonCount(const std::string& text, int lessonCount) {
    return Replace(text, "{lessonCount}", std::to_string(lessonCount));
}

std::string StringExtensions::RemoveRichTextTags(const std::string& text) {
    std::string result;
    for (size_t i = 0; i < text.size();) {
        const size_t end = text[i] == '<' ? text.find('>', i) : std::string::npos;
        if (end != std::string::npos && end > i + 1)
            i = end + 1;
        else
            result += text[i++];
    }
    return result;
}

std::string StringExtensions::CollapseMultipleSpaces(const std::string& text) {
    std::string result = text;
    const auto rest = std::ranges::unique(result, [](char a, char b) { return a == ' ' && b == ' '; });
    result.erase(rest.begin(), rest.end());
    return result;
}

// Replaces single line breaks with spaces wherever isWanted accepts the text before and after.
template <class Wanted> static std::string JoinLines(const std::string& text, Wanted isWanted) {
    std::string joined = Replace(text, "\r\n", "\n");
    for (size_t i = 0; i < joined.size(); ++i) {
        const std::string_view before = std::string_view(joined).substr(0, i);
        const std::string_view after = std::string_view(joined).substr(i + 1);
        if (joined[i] == '\n' && !before.ends_with('\n') && !after.starts_with('\n') &&
            isWanted(before, after))
            joined[i] = ' ';
    }
    return joined;
}

std::string StringExtensions::ReplaceLineBreaksWithSpaceUnlessAfterPunctuation(const std::string& text) {
    return JoinLines(text, [](std::string_view before, std::string_view) {
        return !before.empty() && std::string_view(".:;!?").find(before.back()) == std::string_view::npos;
    });
}

std::string StringExtensions::ReplaceLineBreaksWithSpaceIfNextLetterIsLower(const std::string& text) {
    return JoinLines(text, [](std::string_view, std::string_view after) {
        const size_t next = after.find_first_not_of(" \t");
        return next != std::string_view::npos && IsLower(after[next]);
    });
}

std::string EnumExtensions::ToSnakeCase(const std::string& name) {
    if (std::ranges::none_of(name, IsLower)) return LowerAscii(name);
    std::string result;
    for (char c : name) {
        if (IsUpper(c) && !result.empty()) result += '_';
        result += c;
    }
    return LowerAscii(result);
}

std::string TimezoneHelper::TimeZoneAbbreviation(Clock::Moment moment) {
    const std::string name = Calendar::ZoneName(moment);
    const auto words = Words(name);
    if (words.size() == 1) return name; // already an abbreviation
    std::string letters;
    for (std::string_view word : words) letters += word.front();
    return letters;
}

std::string TimezoneHelper::UtcOffset() {
    const auto offset = Calendar::Offset().count();
    const auto seconds = std::abs(offset);
    return fmt::format("{}{:02}:{:02}:{:02}", offset < 0 ? "-" : "", seconds / 3600, seconds / 60 % 60,
                       seconds % 60);
}
