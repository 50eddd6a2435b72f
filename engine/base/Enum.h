// ENUM(Fruit, Apple, Pear = 5, Plum) defines `enum class Fruit : int32_t` whose members know their names.
// Inside a class, use MEMBER_ENUM.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class EnumNames {
public:
    explicit EnumNames(std::string_view members);

    struct Member {
        std::string_view name;
        int32_t value;
    };
    const std::vector<Member>& All() const { return members; }
    // The name of the first member with this value, or the number itself.
    std::string NameOf(int32_t value) const;
    // By name, ignoring case.
    std::optional<int32_t> Find(std::string_view name) const;

private:
    std::vector<Member> members;
    std::unordered_map<int32_t, std::string_view> byValue;
    std::unordered_map<std::string, int32_t> byName; // lowercase
};

#define ENUM_WITH(Linkage, Name, ...)                                                                        \
    enum class Name : int32_t { __VA_ARGS__ };                                                               \
    Linkage const EnumNames& NamesOf(Name) {                                                                 \
        static const EnumNames names(#__VA_ARGS__);                                                          \
        return names;                                                                                        \
    }
#define ENUM(Name, ...) ENUM_WITH([[maybe_unused]] inline, Name, __VA_ARGS__)
#define MEMBER_ENUM(Name, ...) ENUM_WITH([[maybe_unused]] friend, Name, __VA_ARGS__)

template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) {
    NamesOf(value);
};

template <NamedEnum T> std::string EnumName(T value) { return NamesOf(value).NameOf(int32_t(value)); }
template <NamedEnum T> std::optional<T> FindEnum(std::string_view name) {
    auto value = NamesOf(T()).Find(name);
    return value ? std::optional(T(*value)) : std::nullopt;
}
template <NamedEnum T> T EnumValue(std::string_view name, T fallback) {
    return FindEnum<T>(name).value_or(fallback);
}
