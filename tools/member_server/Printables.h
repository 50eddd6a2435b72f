// Printables: the page in the member web area where families print games.
#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <string>

struct Printables {
    // Lists the sheets in a folder, such as "Rhyme Cards 17.pdf", that the child has reached, plus the next
    // one of each game.
    static std::string Page(const std::filesystem::path& sheets, const nlohmann::ordered_json& child);
};
