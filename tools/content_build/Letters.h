// Letters: everything derived from how letters are written: lines to trace, letter characters, paths for a
// ship.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Both call `letter` for each letter in the `Letters.svg` next to the file, with the name that the app's
// paths use for it, and these variables for the file:
//     --letter            such as a, which is also the name of its shape
//     --traced, --dashed  its names in the two kinds of paths: lc_a and lc-a
//     --line              its path for dashed lines, without parts that double back
//     --dots              dots along the path that don't overlap, for a round pen
//     --strokes           components for a finger to trace
//     --flights           strokes with checkpoints for a ship to fly along
using OnLetter = std::function<void(std::string_view name, std::string_view variables)>;
void EachTracedLetter(const std::filesystem::path& file, std::string_view content, const OnLetter& letter);
void EachDashedLetter(const std::filesystem::path& file, std::string_view content, const OnLetter& letter);

// Adds the body data from `Characters.xml`: the positions above the ground of --shape, --left-eye,
// --right-eye, --left-arm, --right-arm, --left-leg and --right-leg, the distance from the letter's baseline
// down to the ground (--ground), its --hue, and the --width, --height and --middle of its touch area.
void EachLetterCharacter(const std::filesystem::path& file, std::string_view content, const OnLetter& letter);
