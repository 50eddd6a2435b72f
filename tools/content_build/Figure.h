// Figure: cuts the drawing of somebody who acts, a `.figure` file, into parts that move. content/README.md
// tells how it is written.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

struct Job;

// Calls for each of its looks, or for the only one, with the variables that make it.
void EachLook(const std::filesystem::path& file, std::string_view content,
              const std::function<void(std::string_view name, std::string_view variables)>& look);
void DrawParts(Job& job);  // all parts of a look on one sheet
void PlaceParts(Job& job); // the same parts as objects, where they are drawn
void MakeFigure(Job& job); // what all looks have in common: names and moves

// All looks at rest, side by side.
void DrawLooks(Job& job);
