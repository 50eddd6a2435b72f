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

// Whether the next word after this text starts a sentence.
bool EndsSentence(std::string_view text) {
    while (!text.empty()) {
        if (text.back() == '>' && text.rfind('<') != text.npos)
            text = text.substr(0, text.rfind('<')); // skip a tag
        else if (std::string_view(" \n\"(").find(text.back()) != text.npos)
            text.remove_suffix(1);
        else
            return std::string_view(".!?").find(text.back()) != text.npos;
    }
    return true;
}
} // namespace

std::string ChildDataHelpers::InsertChildData(std::string_view text, const std::string& name,
                                              const std::string& gender,
                                              const std::map<std::string, std::string, std::less<>>& others,
                                              std::string_view before) {
    const std::string shown = Literal(name.empty() ? "your child" : name);
    std::string result(before);
    for (size_t at = 0; at < text.size();) {
        const size_t end = text[at] == '{' ? text.find_first_of("{}", at + 1) : text.npos;
        std::optional<std::string> said;
        if (end != text.npos && text[end] == '}') {
            std::string placeholder(text.substr(at + 1, end - at - 1));
            const bool isCapital = !placeholder.empty() && placeholder[0] >= 'A' && placeholder[0] <= 'Z';
            if (isCapital) placeholder[0] += 'a' - 'A';
            if (auto other = others.find(placeholder); other != others.end())
                said = Literal(other->second);
            else
                said = ChildTexts::TextFor(placeholder, shown, gender);
            if (said && (isCapital || EndsSentence(result)))
                said = HelpersAndExtensions::CapitalizeFirstLetter(*said);
        }
        result += said ? *said : std::string(1, text[at]);
        at = said ? end + 1 : at + 1;
    }
    return result.substr(before.size());
}

std::string ChildDataHelpers::Bold(std::string text) {
    for (const std::string mark : {"b", "/b", "bw", "/bw", "f", "/f"})
        text = Replace(text, "{" + mark + "}", *ChildTexts::TextFor(mark, "", ""));
    return text;
}

std::string ChildDataHelpers::InsertChildNameBook(const std::string& text, const std::string& name) {
    std::string plain = name; // without characters that have a special meaning in word markup
    std::erase_if(plain,
                  [](char c) { return std::string_view("()[]{}*^/").find(c) != std::string_view::npos; });
    return Replace(text, "<child>", "[" + plain + "]");
}

std::string ChildDataHelpers::GenderToPronoun(const std::string& gender, PronounType type) {
    static constexpr const char* placeholders[] = {"gendersubject", "genderobject", "genderpossessive",
                                                   "genderis", "genderhas"};
    if (size_t(type) < std::size(placeholders))
        return *ChildTexts::TextFor(placeholders[size_t(type)], "", gender);
    Log::Error("Invalid pronoun type {}", EnumName(type));
    return {};
}

std::string ChildDataHelpers::GenderToDisplayLabel(const std::string& apiGender) {
    return apiGender == "male" ? "Boy" : apiGender == "female" ? "Girl" : "Unspecified";
}
std::string ChildDataHelpers::DisplayLabelToGender(const std::string& display) {
    return display == "Boy" ? "male" : display == "Girl" ? "female" : "unspecified";
}

int ChildDataHelpers::TranslateLegacyAvatarIndexToCurrent(int oldIndex) {
    static constexpr int current[] = {0, 8, 10, 6, 5};
    return size_t(oldIndex) < std::size(current) ? current[oldIndex] : 0;
}

Asset<Picture> ChildDataHelpers::GetAvatar(int index) {
    auto avatars = Resources::LoadAll<Picture>(AvatarSpritesPath);
    if (avatars.empty()) return {};
    return avatars[size_t(index) < avatars.size() ? size_t(index) : 0].second;
}
Asset<Picture> ChildDataHelpers::GetPinAvatar(int index) {
    auto avatar = Resources::Load<Picture>(fmt::format("{}/avatar--{}", PinAvatarSpritesPath, index));
    return avatar || index == 0 ? avatar : GetPinAvatar(0);
}
Asset<Picture> ChildDataHelpers::GetGrownupPinAvatar(const std::string& relation) {
    const char* who = relation == "Mom" ? "mom" : relation == "Dad" ? "dad" : "neutral";
    return Resources::Load<Picture>(fmt::format("{}/avatar--{}", PinAvatarSpritesPath, who));
}
