#include "app/base/ChildTexts.h"

#include <utility>

std::optional<std::string> ChildTexts::TextFor(std::string_view placeholder, const std::string& name,
                                               const std::string& gender) {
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
    static constexpr std::pair<std::string_view, const char*> marks[] = {
        {"b", "<color=#221750><b>"}, {"/b", "</b></color>"},      {"bw", "<color=#FFF><b>"},
        {"/bw", "</b></color>"},     {"f", "<color=#918BA8><b>"}, {"/f", "</b></color>"},
    };
    const bool isBoy = gender == "male", isGirl = gender == "female";
    if (placeholder == "childname" || placeholder == "child") return name;
    if (placeholder == "childnames" || placeholder == "child's") return name + "'s";
    for (auto& [known, he, she, they] : words)
        if (placeholder == known) return isBoy ? he : isGirl ? she : they;
    for (auto& [known, tags] : marks)
        if (placeholder == known) return tags;
    // "likes/like" or "like/s", with something on both sides of a single slash
    const size_t slash = placeholder.find('/');
    if (slash == 0 || slash >= placeholder.size() - 1 || placeholder.find('/', slash + 1) != placeholder.npos)
        return std::nullopt;
    const std::string first(placeholder.substr(0, slash)), second(placeholder.substr(slash + 1));
    if (second == "s") return isBoy || isGirl ? first + "s" : first;
    return isBoy || isGirl ? first : second;
}
