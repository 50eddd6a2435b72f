// Figure: cuts the drawing of a character, a `.figure` file, into parts that move. content/README.md explains
// how to write one.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

struct Job;

// Calls `look` for each of a figure's looks, or once if it lists none, with the variables that define it.
void EachLook(const std::filesystem::path& file, std::string_view content,
              const std::function<void(std::string_view name, std::string_view variables)>& look);
void DrawParts(Job& job);  // all parts of a look on one sheet
void PlaceParts(Job& job); // the same parts as objects, placed as drawn
void MakeFigure(Job& job); // what all looks share: the names and moves of parts

// Draws all looks at rest, side by side.
void DrawLooks(Job& job);
