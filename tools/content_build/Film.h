// Film: draws a `.film` file, a picture that moves and speaks, as a video.
#pragma once

struct Job;

// Picture by picture, with the film's tune below what is said in it.
void MakeFilm(Job& job);

// One moment of a film, or twelve side by side if there is none.
void DrawMoments(Job& job, const char* moment);
