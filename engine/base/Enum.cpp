#include "engine/base/Enum.h"

#include "engine/base/Text.h"

#include <cstdlib>

EnumNames::EnumNames(std::string_view text) {
    int32_t value = 0;
    for (std::string_view member : Split(text, ',')) {
        size_t equals = member.find('=');
        std::string_view name = Trim(member.substr(0, equals));
        if (name.empty()) continue;
        if (equals != std::string_view::npos)
            value = int32_t(std::strtol(member.data() + equals + 1, nullptr, 0));
        members.push_back({name, value});
        byValue.emplace(value, name);
        byName.emplace(LowerAscii(name), value);
        ++value;
    }
}

std::string EnumNames::NameOf(int32_t value) const {
    auto found = byValue.find(value);
    return found == byValue.end() ? std::to_string(value) : std::string(found->second);
}

std::optional<int32_t> EnumNames::Find(std::string_view name) const {
    auto found = byName.find(LowerAscii(name));
    return found == byName.end() ? std::nullopt : std::optional(found->second);
}
