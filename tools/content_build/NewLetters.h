// NewLetters: the letter and the sound that a lesson presents, for the pictures of its tasks.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Calls for each lesson that presents a letter or a sound, with its name and with variables for the pictures
// of its tasks:
//     --sound   its sound, as somebody says it: mmm, but t, which can't be held
//     --letter  as its first slide shows it
//     --mark    what stands above it: Long, Digraph or None
//     --size    of the letter, so that it has room above the box
//     --line    on which it stands, and --top, where it ends
void EachNewLetter(const std::filesystem::path& picture, std::string_view content,
                   const std::function<void(std::string_view lesson, std::string_view variables)>& letter);

// The same, and those lessons that only say sounds, with the first of these as --sound.
void EachSaidSound(const std::filesystem::path& picture, std::string_view content,
                   const std::function<void(std::string_view lesson, std::string_view variables)>& sound);
