// Packs: the sounds, letters and words that lessons add to games, all derived from the plan.
#pragma once

#include "tools/content_build/Job.h"

#include <filesystem>
#include <functional>
#include <set>
#include <string>

using OnText = std::function<void(std::string_view name, std::string_view text)>;

// These take the plan of all lessons.

// Generates the app's files, with paths relative to "Minigames".
void EachPackFile(const std::filesystem::path& plan, std::string_view content, const OnText& file);
// Calls `voice` for what is said when each pack is opened.
void EachPackVoice(const std::filesystem::path& plan, std::string_view content, const OnText& voice);

// Takes a picture named after a game, and calls `onPicture` with variables for each of the game's packs:
//     --1, --2, --3  what's new in the pack: words or letters
void EachPackPicture(const std::filesystem::path& picture, std::string_view content, const OnText& onPicture);

// The same for sheets that families print, with the variables from PrintedGames. The number at the end of a
// sheet's name is the lesson after which a child can read all of it.
void EachSheet(const std::filesystem::path& drawing, std::string_view content, const OnText& onSheet);

// All words that can be built in the word game. The job's source is the plan.
std::set<std::string> WordsToBuild(Job& job);
