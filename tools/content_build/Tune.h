// Tune: plays written notes, as content/README.md shows them.
#pragma once

struct Job;

void PlayTune(Job& job);
