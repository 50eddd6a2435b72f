// Printables: the page of the member web area from which families print games.
#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>

struct Printables {
    // The sheets in a folder, such as "Rhyme Cards 17.pdf", as far as the child has come, and the next of
    // each game.
    static std::string Page(const std::filesystem::path& sheets, const nlohmann::ordered_json& child);
};
