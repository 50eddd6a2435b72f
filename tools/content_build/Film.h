#pragma once
struct Job;

// Draws an SVG document at each moment of its `data-seconds`, with the tune `data-sound`, as an MP4
// file.
void MakeFilm(Job& job);
