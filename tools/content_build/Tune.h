// Tune: turns written notes into sound. content/README.md describes the notation.
#pragma once

struct Job;

void PlayTune(Job& job);
