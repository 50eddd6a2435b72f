// Activities: suggests things to do after a lesson if the plan has none, based on what the lesson teaches.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Generates a file for each lesson without suggestions of its own. `plan` is the plan of all lessons.
void EachActivityList(const std::filesystem::path& plan, std::string_view content,
                      const std::function<void(std::string_view name, std::string_view text)>& file);

// Calls `voice` for each text that a card says aloud, in all lessons.
void EachSaidActivity(const std::filesystem::path& plan, std::string_view content,
                      const std::function<void(std::string_view name, std::string_view text)>& voice);
