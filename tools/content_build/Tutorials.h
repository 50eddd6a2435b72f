// Tutorials: where lessons get the two that explain sliders, for children who begin in the middle.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Files for the app, one for each tutorial. It is handed the plan of all lessons.
void EachTutorial(const std::filesystem::path& plan, std::string_view content,
                  const std::function<void(std::string_view name, std::string_view text)>& file);
