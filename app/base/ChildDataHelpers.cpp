#include "app/base/ChildDataHelpers.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Picture.h"

namespace {
constexpr const char* AvatarSpritesPath = "UI/Lessons/Sprites/qv-avatars-ordered";
constexpr const char* PinAvatarSpritesPath = "UI/Lessons/Sprites/qv-pin-avatars";

// By PronounType.
constexpr const char* pronouns[][3] = {
    {"he", "she", "they"},
    {"him", "her", "them"},
    {"his", "her", "their"},
    {"he is", "she is", "they are"},
    {"he has", "she has", "they have"},
};
bool IsOne(const std::string& gender) { return gender == "male" || gender == "female"; }

std::string InsertPronoun(const std::string& text, const std::string& gender, const std::string& key,
                          PronounType type) {
    std::string pronoun = ChildDataHelpers::GenderToPronoun(gender, type);
    return Replace(Replace(text, key, pronoun), HelpersAndExtensions::CapitalizeSecondLetter(key),
                   HelpersAndExtensions::CapitalizeFirstLetter(pronoun));
}

std::string TeacherName(const std::string& firstName, const std::string& lastName,
                        const std::string& nickname) {
    return Literal(nickname.empty() ? firstName + " " + lastName : nickname);
}
} // namespace

std::string ChildDataHelpers::InsertChildName(const std::string& text, const std::string& name) {
    return Replace(text, "{childname}", Literal(name));
}
std::string ChildDataHelpers::InsertChildPossessiveName(const std::string& text, const std::string& name) {
    return Replace(text, "{childnames}", Literal(name) + "'s");
}
std::string ChildDataHelpers::InsertTeacherName(const std::string& text, const std::string& firstName,
                                                const std::string& lastName, const std::string& nickname) {
    return Replace(text, "{teachername}", TeacherName(firstName, lastName, nickname));
}
std::string ChildDataHelpers::InsertTeacherPossessiveName(const std::string& text,
                                                          const std::string& firstName,
                                                          const std::string& lastName,
                                                          const std::string& nickname) {
    return Replace(text, "{teachernames}", TeacherName(firstName, lastName, nickname) + "'s");
}

std::string ChildDataHelpers::InsertGenderSubjectPronoun(const std::string& text, const std::string& gender) {
    return InsertPronoun(text, gender, "{gendersubject}", PronounType::Subject);
}
std::string ChildDataHelpers::InsertGenderObjectPronoun(const std::string& text, const std::string& gender) {
    return InsertPronoun(text, gender, "{genderobject}", PronounType::Object);
}
std::string ChildDataHelpers::InsertGenderPossessivePronoun(const std::string& text,
                                                            const std::string& gender) {
    return InsertPronoun(text, gender, "{genderpossessive}", PronounType::Possessive);
}
std::string ChildDataHelpers::InsertGenderIsPronoun(const std::string& text, const std::string& gender) {
    return InsertPronoun(text, gender, "{genderis}", PronounType::SubjectIs);
}
std::string ChildDataHelpers::InsertGenderHasPronoun(const std::string& text, const std::string& gender) {
    return InsertPronoun(text, gender, "{genderhas}", PronounType::SubjectHas);
}

std::string ChildDataHelpers::InsertGenderVerbPluralization(const std::string& text,
                                                            const std::string& gender) {
    return Replace(text, "{/s}", GenderToVerbPluralization(gender));
}

std::string ChildDataHelpers::InsertGenderVerbConjugation(const std::string& text,
                                                          const std::string& gender) {
    std::string result;
    for (size_t i = 0; i < text.size();) {
        // "{one/many}", with something before and behind a single slash
        size_t end = text[i] == '{' ? text.find_first_of("{}", i + 1) : std::string::npos;
        size_t slash = text.find('/', i);
        bool isChoice = end != std::string::npos && text[end] == '}' && slash > i + 1 && slash < end - 1 &&
                        text.find('/', slash + 1) > end;
        if (isChoice) {
            result +=
                IsOne(gender) ? text.substr(i + 1, slash - i - 1) : text.substr(slash + 1, end - slash - 1);
            i = end + 1;
        } else {
            result += text[i++];
        }
    }
    return result;
}

std::string ChildDataHelpers::InsertChildNameLegacy(const std::string& text, const std::string& name) {
    return Replace(text, "{child}", Literal(name));
}
std::string ChildDataHelpers::InsertChildPossessiveNameLegacy(const std::string& text,
                                                              const std::string& name) {
    return Replace(text, "{child's}", Literal(name) + "'s");
}
std::string ChildDataHelpers::InsertChildSubjectPronounLegacy(const std::string& text,
                                                              const std::string& gender) {
    return InsertPronoun(text, gender, "{child-subjPronoun}", PronounType::Subject);
}
std::string ChildDataHelpers::InsertChildObjectPronounLegacy(const std::string& text,
                                                             const std::string& gender) {
    return InsertPronoun(text, gender, "{child-objPronoun}", PronounType::Object);
}
std::string ChildDataHelpers::InsertGenderPossessivePronounLegacy(const std::string& text,
                                                                  const std::string& gender) {
    return InsertPronoun(text, gender, "{child-possessPronoun}", PronounType::Possessive);
}

std::string ChildDataHelpers::InsertChildNameBook(const std::string& text, const std::string& name) {
    std::string plain = name; // without what the markup of words takes for a mark
    std::erase_if(plain,
                  [](char c) { return std::string_view("()[]{}*^/").find(c) != std::string_view::npos; });
    return Replace(text, "<child>", "[" + plain + "]");
}

std::string ChildDataHelpers::Bold(const std::string& text) {
    constexpr const char* marks[][2] = {
        {"{b}", "<color=#221750><b>"}, {"{/b}", "</b></color>"},      {"{bw}", "<color=#FFF><b>"},
        {"{/bw}", "</b></color>"},     {"{f}", "<color=#918BA8><b>"}, {"{/f}", "</b></color>"},
    };
    std::string result = text;
    for (auto& [mark, tags] : marks) result = Replace(result, mark, tags);
    return result;
}

std::string ChildDataHelpers::GenderToPronoun(const std::string& gender, PronounType type) {
    if (size_t(type) >= std::size(pronouns)) {
        Log::Error("Invalid pronoun type {}", EnumName(type));
        return {};
    }
    return pronouns[size_t(type)][gender == "male" ? 0 : gender == "female" ? 1 : 2];
}
std::string ChildDataHelpers::GenderToVerbPluralization(const std::string& gender) {
    return IsOne(gender) ? "s" : "";
}

std::string ChildDataHelpers::GenderToDisplayLabel(const std::string& apiGender) {
    return apiGender == "male" ? "Boy" : apiGender == "female" ? "Girl" : "Unspecified";
}
std::string ChildDataHelpers::DisplayLabelToGender(const std::string& display) {
    return display == "Boy" ? "male" : display == "Girl" ? "female" : "unspecified";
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
