#pragma once
struct Job;

// Plays written notes, as content/README.md shows them.
void PlayTune(Job& job);
