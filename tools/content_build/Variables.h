// Variables: named values in pictures and documents, mainly the palette's colors.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

struct Job;
using Variables = std::map<std::string, std::string, std::less<>>;

// Calls `found` for each `--name: value` in a list of declarations separated by semicolons.
void EachVariable(std::string_view declarations,
                  const std::function<void(std::string_view name, std::string_view value)>& found);

// The app's colors, from the nearest palette above the source, plus the product's own variables.
Variables ReadPalette(Job& job);

// Replaces `var(--name)` and `var(--name, value)` with their values. Reports errors with their offset.
std::string Fill(std::string text, const std::function<const std::string*(std::string_view name)>& find,
                 const std::function<void(size_t offset, const std::string& error)>& fail);

struct Call {
    size_t begin, length;
    std::string_view inside; // between the parentheses
};
std::optional<Call> FindCall(std::string_view text, std::string_view name);
