// Variables: names that stand for values in pictures and documents, first of all the colours of the palette.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

struct Job;
using Variables = std::map<std::string, std::string, std::less<>>;

// Calls for each `--name: value` among declarations that semicolons part.
void EachVariable(std::string_view declarations,
                  const std::function<void(std::string_view name, std::string_view value)>& found);

// The colours of the app, from the palette that lies nearest above the source, and what is said of the
// product alone.
Variables ReadPalette(Job& job);

// Puts values in the place of `var(--name)` and `var(--name, value)`. What is wrong is told with its offset.
std::string Fill(std::string text, const std::function<const std::string*(std::string_view name)>& find,
                 const std::function<void(size_t offset, const std::string& error)>& fail);

struct Call {
    size_t begin, length;
    std::string_view inside; // between the brackets
};
std::optional<Call> FindCall(std::string_view text, std::string_view name);
