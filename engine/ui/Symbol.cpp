#include "engine/ui/Symbol.h"

#include <functional>
#include <unordered_set>

Symbol Intern(std::string_view text) {
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view t) const { return std::hash<std::string_view>()(t); }
    };
    static std::unordered_set<std::string, Hash, std::equal_to<>> texts;
    auto found = texts.find(text);
    if (found == texts.end()) found = texts.emplace(text).first;
    return &*found;
}
