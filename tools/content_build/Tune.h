#pragma once
#include <string_view>

struct Job;

// Plays written notes, as content/README.md shows them.
void PlayTune(Job& job);

// How many waves a second a note has. "A4" has 440; "A#4" and "Bb4" are half a tone above.
double PitchOf(std::string_view note); // throws std::invalid_argument
