// NewLetters: the letter and sound that a lesson introduces, for the pictures in its tasks.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Calls `letter` for each lesson that introduces a letter or a sound, with the lesson's name and these
// variables for the pictures of its tasks:
//     --sound   the sound as people say it: mmm, but just t, which can't be drawn out
//     --letter  the letter as the first slide shows it
//     --mark    the mark above it: Long, Digraph or None
//     --size    its font size, chosen so that the letter fits above the box
//     --line    the line it stands on; --top is its upper edge
void EachNewLetter(const std::filesystem::path& picture, std::string_view content,
                   const std::function<void(std::string_view lesson, std::string_view variables)>& letter);

// The same, plus lessons that only say sounds, with the first sound as --sound.
void EachSaidSound(const std::filesystem::path& picture, std::string_view content,
                   const std::function<void(std::string_view lesson, std::string_view variables)>& sound);
