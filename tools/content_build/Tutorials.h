// Tutorials: the two that explain sliders to children who start at a later lesson, and where to insert them.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Generates a file for each tutorial. `plan` is the plan of all lessons.
void EachTutorial(const std::filesystem::path& plan, std::string_view content,
                  const std::function<void(std::string_view name, std::string_view text)>& file);
