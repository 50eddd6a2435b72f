#include "app/base/ChildDataHelpers.h"

#include "app/base/ChildTexts.h"
#include "app/base/HelpersAndExtensions.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"

namespace {
constexpr const char* AvatarSpritesPath = "UI/Lessons/Sprites/qv-avatars-ordered";
constexpr const char* PinAvatarSpritesPath = "UI/Lessons/Sprites/qv-pin-avatars";

bool IsOneOf(char c, std::string_view characters) { return characters.find(c) != characters.npos; }
bool StartsWithCapital(const std::string& text) { return !text.empty() && text[0] >= 'A' && text[0] <= 'Z'; }

// Whether a word added to this text starts a sentence. Tags, spaces, quotes and brackets before it don't
// matter.
bool IsAtSentenceStart(std::string_view text) {
    while (!text.empty()) {
        const char last = text.back();
        const size_t tagStart = last == '>' ? text.rfind('<') : text.npos;
        if (tagStart != text.npos)
            text = text.substr(0, tagStart);
        else if (IsOneOf(last, " \n\"("))
            text.remove_suffix(1);
        else
            return IsOneOf(last, ".!?");
    }
    return true; // nothing comes before it
}

// The name in braces that the text begins with, if any.
std::optional<std::string> PlaceholderAtStart(std::string_view text) {
    if (!text.starts_with('{')) return std::nullopt;
    const size_t end = text.find_first_of("{}", 1);
    if (end == text.npos || text[end] == '{') return std::nullopt;
    return std::string(text.substr(1, end - 1));
}
} // namespace

std::string
ChildDataHelpers::InsertChildData(std::string_view text, const std::string& name, const std::string& gender,
                                  const std::map<std::string, std::string, std::less<>>& pageTexts,
                                  std::string_view precedingText) {
    const std::string shownName = Literal(name.empty() ? "your child" : name);
    const auto textFor = [&](const std::string& placeholder) -> std::optional<std::string> {
        const auto pageText = pageTexts.find(placeholder);
        if (pageText != pageTexts.end()) return Literal(pageText->second);
        return ChildTexts::TextFor(placeholder, shownName, gender);
    };

    // The result begins with the preceding text, which IsAtSentenceStart needs. The last line removes it.
    std::string result(precedingText);
    size_t index = 0;
    while (index < text.size()) {
        auto placeholder = PlaceholderAtStart(text.substr(index));
        // {Gendersubject} means the same as {gendersubject}, but is always capitalized.
        const bool isCapitalized = placeholder && StartsWithCapital(*placeholder);
        if (isCapitalized) placeholder->front() = LowerAscii(*placeholder).front();
        const auto words = placeholder ? textFor(*placeholder) : std::nullopt;
        if (!words) { // an ordinary character, or an unknown placeholder, which stays as it is
            result += text[index];
            ++index;
            continue;
        }
        const bool needsCapital = isCapitalized || IsAtSentenceStart(result);
        result += needsCapital ? HelpersAndExtensions::CapitalizeFirstLetter(*words) : *words;
        index += placeholder->size() + 2; // with its braces
    }
    return result.substr(precedingText.size());
}

std::string ChildDataHelpers::Bold(std::string text) {
    for (const std::string mark : {"b", "/b", "bw", "/bw", "f", "/f"})
        text = Replace(text, "{" + mark + "}", *ChildTexts::TextFor(mark, /*name*/ "", /*gender*/ ""));
    return text;
}

std::string ChildDataHelpers::InsertChildNameBook(const std::string& text, const std::string& name) {
    std::string plain = name;
    // These characters have a special meaning in word markup.
    std::erase_if(plain, [](char c) { return IsOneOf(c, "()[]{}*^/"); });
    return Replace(text, "<child>", "[" + plain + "]");
}

std::string ChildDataHelpers::GenderToPronoun(const std::string& gender, PronounType type) {
    // One for each PronounType, in the same order.
    static constexpr const char* placeholders[] = {"gendersubject", "genderobject", "genderpossessive",
                                                   "genderis", "genderhas"};
    if (size_t(type) < std::size(placeholders))
        return *ChildTexts::TextFor(placeholders[size_t(type)], /*name*/ "", gender);
    Log::Error("Invalid pronoun type {}", EnumName(type));
    return {};
}

std::string ChildDataHelpers::GenderToDisplayLabel(const std::string& apiGender) {
    if (apiGender == "male") return "Boy";
    return apiGender == "female" ? "Girl" : "Unspecified";
}
std::string ChildDataHelpers::DisplayLabelToGender(const std::string& display) {
    if (display == "Boy") return "male";
    return display == "Girl" ? "female" : "unspecified";
}

int ChildDataHelpers::TranslateLegacyAvatarIndexToCurrent(int oldIndex) {
    static constexpr int current[] = {0, 8, 10, 6, 5};
    return size_t(oldIndex) < std::size(current) ? current[oldIndex] : 0;
}

Asset<Picture> ChildDataHelpers::GetAvatar(int index) {
    auto avatars = Resources::LoadAll<Picture>(AvatarSpritesPath);
    if (avatars.empty()) return {};
    const bool hasPicture = index >= 0 && index < int(avatars.size());
    return avatars[hasPicture ? size_t(index) : 0].second;
}
Asset<Picture> ChildDataHelpers::GetPinAvatar(int index) {
    auto avatar = Resources::Load<Picture>(fmt::format("{}/avatar--{}", PinAvatarSpritesPath, index));
    if (!avatar && index != 0) return GetPinAvatar(0);
    return avatar;
}
Asset<Picture> ChildDataHelpers::GetGrownupPinAvatar(const std::string& relation) {
    const char* name = "neutral";
    if (relation == "Mom") name = "mom";
    if (relation == "Dad") name = "dad";
    return Resources::Load<Picture>(fmt::format("{}/avatar--{}", PinAvatarSpritesPath, name));
}
