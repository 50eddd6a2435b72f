#pragma once

struct Job;

// Makes "what comes next" from the plan of all lessons. On the way it reads every word of the lessons and
// their books as a child would, and names what has not been taught yet.
void MakeWhatsNext(Job& job);
