#include "app/base/ChildTexts.h"

#include <utility>

// For a verb in singular and plural: "likes/like" or, shorter, "like/s".
static std::optional<std::string> TextForVerb(std::string_view placeholder, bool isSingular) {
    const size_t slash = placeholder.find('/');
    if (slash == placeholder.npos) return std::nullopt;
    const std::string first(placeholder.substr(0, slash)), second(placeholder.substr(slash + 1));
    if (first.empty() || second.empty() || second.find('/') != second.npos) return std::nullopt;
    const bool isEnding = second == "s";
    const std::string singular = isEnding ? first + "s" : first;
    const std::string plural = isEnding ? first : second;
    return isSingular ? singular : plural;
}

// The tags for bold text in dark, white or faint.
static const char* TagsFor(std::string_view placeholder) {
    static constexpr std::pair<std::string_view, const char*> marks[] = {
        {"b", "<color=#221750><b>"}, {"/b", "</b></color>"},      {"bw", "<color=#FFF><b>"},
        {"/bw", "</b></color>"},     {"f", "<color=#918BA8><b>"}, {"/f", "</b></color>"},
    };
    for (auto& [mark, tags] : marks)
        if (placeholder == mark) return tags;
    return nullptr;
}

std::optional<std::string> ChildTexts::TextFor(std::string_view placeholder, const std::string& name,
                                               const std::string& gender) {
    // {/s} is the ending of a verb: he reads, they read.
    static constexpr struct {
        std::string_view placeholder;
        const char *he, *she, *they;
    } words[] = {
        {"gendersubject", "he", "she", "they"},          {"child-subjPronoun", "he", "she", "they"},
        {"child-SubjPronoun", "He", "She", "They"},      {"genderobject", "him", "her", "them"},
        {"child-objPronoun", "him", "her", "them"},      {"child-ObjPronoun", "Him", "Her", "Them"},
        {"genderpossessive", "his", "her", "their"},     {"child-possessPronoun", "his", "her", "their"},
        {"child-PossessPronoun", "His", "Her", "Their"}, {"genderis", "he is", "she is", "they are"},
        {"genderhas", "he has", "she has", "they have"}, {"/s", "s", "s", ""},
    };
    if (placeholder == "childname" || placeholder == "child") return name;
    if (placeholder == "childnames" || placeholder == "child's") return name + "'s";
    const bool isBoy = gender == "male", isGirl = gender == "female";
    for (auto& [known, he, she, they] : words) {
        if (placeholder != known) continue;
        if (isBoy) return he;
        return isGirl ? she : they;
    }
    if (const char* tags = TagsFor(placeholder)) return tags;
    const bool isSingular = isBoy || isGirl; // any other child is "they", with a plural verb
    return TextForVerb(placeholder, isSingular);
}
