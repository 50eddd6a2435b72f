// Film: renders a `.film` file, an animated picture with speech, as a video.
#pragma once

struct Job;

// Renders a film frame by frame, with its tune under the voices.
void MakeFilm(Job& job);

// Draws one moment of a film, or twelve side by side if none is given.
void DrawMoments(Job& job, const char* moment);
