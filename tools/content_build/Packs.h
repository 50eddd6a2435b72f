// Packs: what games are played with, as lessons bring it. All of it follows from the plan.
#pragma once

#include "tools/content_build/Job.h"

#include <filesystem>
#include <functional>
#include <set>
#include <string>

using OnText = std::function<void(std::string_view name, std::string_view text)>;

// Each is handed the plan of all lessons.

// Files for the app, with their paths below "Minigames".
void EachPackFile(const std::filesystem::path& plan, std::string_view content, const OnText& file);
// What is said when a pack is unpacked.
void EachPackVoice(const std::filesystem::path& plan, std::string_view content, const OnText& voice);

// Is handed a picture that is named after a game, and gives the variables for each of the game's packs:
//     --1, --2, --3  what is new in it: words or letters
void EachPackPicture(const std::filesystem::path& picture, std::string_view content, const OnText& variables);

// The same for sheets that families print, with the variables that PrintedGames gives. A sheet's name ends in
// the number of the lesson after which all of it can be read.
void EachSheet(const std::filesystem::path& drawing, std::string_view content, const OnText& variables);

// The words of all levels in which letters are put together. The job's source is the plan.
std::set<std::string> WordsToBuild(Job& job);
