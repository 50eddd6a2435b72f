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

// Almost anything is allowed between quotes, but quotes and backslashes need a backslash before them.
bool IsQuotable(std::u32string_view text) {
    bool isEscaped = false;
    for (char32_t c : text) {
        if (c == 0 || c == '\n' || c == '\r') return false;
        if (c == '"' && !isEscaped) return false;
        isEscaped = c == '\\' && !isEscaped;
    }
    return !isEscaped;
}

// Such as "ann.lee", or almost anything in quotes
bool IsLocalPart(std::u32string_view text) {
    const bool isQuoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
    if (isQuoted) return IsQuotable(text.substr(1, text.size() - 2));
    bool isDotAllowed = false; // not at the start, at the end or after another dot
    for (char32_t c : text) {
        const bool isDot = c == '.';
        if (isDot && !isDotAllowed) return false;
        if (!isDot && !IsLetterOrDigit(c) && !IsOneOf(c, "!#$%&'*+-/=?^_{|}~`")) return false;
        isDotAllowed = !isDot;
    }
    return isDotAllowed;
}

// Such as "mail.example.com", with or without a trailing dot. Isn't strict: no real domain contains "~".
bool IsDomain(std::u32string_view text) {
    if (text.ends_with(U'.')) text.remove_suffix(1);
    if (text.empty() || !IsLetterOrDigit(text.front()) || !IsLetter(text.back())) return false;
    bool hasDotBetweenNames = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (!IsLetterOrDigit(text[i]) && !IsOneOf(text[i], "-._~")) return false;
        if (text[i] != '.') continue;
        // The text neither starts nor ends with a dot, so there's a character on either side of this one.
        if (IsLetterOrDigit(text[i - 1]) && IsLetter(text[i + 1])) hasDotBetweenNames = true;
    }
    return hasDotBetweenNames;
}

} // namespace

bool HelpersAndExtensions::IsValidEmail(const std::string& text) {
    if (text == "HideMyEmail") return true; // stands for an address that its owner keeps private
    const std::u32string letters = Language::CodePoints(text);
    const std::u32string_view address = letters;
    const size_t at = address.rfind(U'@');
    if (at == address.npos) return false;
    return IsLocalPart(address.substr(0, at)) && IsDomain(address.substr(at + 1));
}

std::string HelpersAndExtensions::Capitalize(const std::string& text, size_t index) {
    const std::u32string letters = Language::CodePoints(text);
    if (index >= letters.size()) return text;
    return Language::FromCodePoints(letters.substr(0, index)) +
           Language::UpperName(Language::FromCodePoints(letters.substr(index, 1))) +
           Language::FromCodePoints(letters.substr(index + 1));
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

static std::u16string ToUtf16(const std::string& text) {
    std::u16string units;
    for (char32_t letter : Language::CodePoints(text)) {
        if (letter <= 0xFFFF) {
            units += char16_t(letter);
            continue;
        }
        // The rest, such as emoji, takes two units.
        units += char16_t(0xD800 + ((letter - 0x10000) >> 10));
        units += char16_t(0xDC00 + (letter & 0x3FF));
    }
    return units;
}

// Combines two Bernstein hashes (djb2): one of the UTF-16 units at even indices, one of those at odd indices.
static int32_t HashOf(const std::string& text) {
    uint32_t evenHash = 5381, oddHash = 5381;
    const std::u16string units = ToUtf16(text);
    for (size_t i = 0; i < units.size(); ++i) {
        uint32_t& hash = i % 2 == 0 ? evenHash : oddHash;
        hash = (hash * 33) ^ uint32_t(units[i]);
    }
    return int32_t(evenHash + oddHash * 1566083941u);
}

// Splits devices into groups by their ids. The hash must never change, or families would change groups.
int HelpersAndExtensions::ConvertToConsistentInteger(const std::string& uniqueId, int min, int max) {
    const auto magnitude = uint32_t(std::abs(int64_t(HashOf(uniqueId))));
    const auto groupCount = uint32_t(max - min + 1);
    return min + int(magnitude % groupCount);
}

Color HelpersAndExtensions::Desaturate(Color color, float percentage) {
    const float gray = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return Lerp(color, {gray, gray, gray, color.a}, percentage);
}

// Keeps the color's lowest and highest channel value, so it stays as light and vivid as it was. Its channels
// are spaced between them in the same proportions as those of targetHue, which gives it the same hue.
Color HelpersAndExtensions::CopyHue(Color color, Color targetHue) {
    const auto [low, high] = std::minmax({color.r, color.g, color.b});
    const auto [targetLow, targetHigh] = std::minmax({targetHue.r, targetHue.g, targetHue.b});
    if (targetLow == targetHigh) return {high, low, low, color.a}; // gray counts as red
    const auto channel = [=](float target) {
        return low + (high - low) * (target - targetLow) / (targetHigh - targetLow);
    };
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
    size_t index = 0;
    while (index < text.size()) {
        const size_t end = text[index] == '<' ? text.find('>', index) : text.npos;
        const bool isTag = end != text.npos && end > index + 1; // "<>" isn't
        if (isTag) {
            index = end + 1;
        } else {
            result += text[index];
            ++index;
        }
    }
    return result;
}

std::string StringExtensions::CollapseMultipleSpaces(const std::string& text) {
    std::string result = text;
    const auto rest = std::ranges::unique(result, [](char a, char b) { return a == ' ' && b == ' '; });
    result.erase(rest.begin(), rest.end());
    return result;
}

// Replaces single line breaks with spaces wherever shouldJoin accepts the text before and after.
template <class Condition> static std::string JoinLines(const std::string& text, Condition shouldJoin) {
    std::string joined = Replace(text, "\r\n", "\n");
    for (size_t i = 0; i < joined.size(); ++i) {
        if (joined[i] != '\n') continue;
        const std::string_view before = std::string_view(joined).substr(0, i);
        const std::string_view after = std::string_view(joined).substr(i + 1);
        const bool isSingle = !before.ends_with('\n') && !after.starts_with('\n');
        if (isSingle && shouldJoin(before, after)) joined[i] = ' ';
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
    const auto offset = Calendar::UtcOffset().count();
    const auto seconds = std::abs(offset);
    return fmt::format("{}{:02}:{:02}:{:02}", offset < 0 ? "-" : "", seconds / 3600, seconds / 60 % 60,
                       seconds % 60);
}
