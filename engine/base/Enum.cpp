#include "engine/base/Enum.h"

#include "engine/base/Text.h"

#include <cstdlib>

EnumNames::EnumNames(std::string_view text) {
    int32_t value = 0; // of the next member, unless the text gives it another
    for (std::string_view member : Split(text, ',')) {
        const size_t equals = member.find('=');
        const std::string_view name = Trim(member.substr(0, equals));
        if (name.empty()) continue; // after a trailing comma
        const bool hasOwnValue = equals != std::string_view::npos;
        if (hasOwnValue) {
            constexpr int BaseFromPrefix = 0;                // "0x10" is hexadecimal
            const char* number = member.data() + equals + 1; // ends before the next comma
            value = int32_t(std::strtol(number, nullptr, BaseFromPrefix));
        }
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
