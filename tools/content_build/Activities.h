// Activities: what a family can do after a lesson whose entry in the plan suggests nothing. All of it follows
// from what the lesson teaches.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Files for the app, one for each such lesson. It is handed the plan of all lessons.
void EachActivityList(const std::filesystem::path& plan, std::string_view content,
                      const std::function<void(std::string_view name, std::string_view text)>& file);

// What the cards say, in all lessons.
void EachSaidActivity(const std::filesystem::path& plan, std::string_view content,
                      const std::function<void(std::string_view name, std::string_view text)>& voice);
