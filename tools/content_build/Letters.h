// Letters: all that follows from how a letter is written: lines to trace, letters that are somebody, ways of
// a ship.
#pragma once

#include <filesystem>
#include <functional>
#include <string_view>

// Each calls for all letters of the `Letters.svg` beside the file, with the letter's name in the app's paths,
// and with variables for the file to use:
//     --letter            a, and the name of its shape
//     --traced, --dashed  its names in both kinds of paths: lc_a and lc-a
//     --line              its path, on which dashes never fill one another's gaps
//     --dots              dots along it, none on another, for a round pen
//     --strokes           components that a finger follows
//     --flights           strokes with checkpoints, along which a ship flies
using OnLetter = std::function<void(std::string_view name, std::string_view variables)>;
void EachTracedLetter(const std::filesystem::path& file, std::string_view content, const OnLetter& letter);
void EachDashedLetter(const std::filesystem::path& file, std::string_view content, const OnLetter& letter);

// Adds what `Characters.xml` says of each letter as somebody: where its --shape, --left-eye, --right-eye,
// --left-arm, --right-arm, --left-leg and --right-leg are above the ground, how far that lies below the
// letter's line (--ground), and its --hue.
void EachLetterCharacter(const std::filesystem::path& file, std::string_view content, const OnLetter& letter);
