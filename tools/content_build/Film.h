#pragma once
struct Job;

// Draws a film picture by picture, and plays its tune below what is said in it.
void MakeFilm(Job& job);

// One moment of a film, or twelve side by side if there is none.
void DrawMoments(Job& job, const char* moment);
