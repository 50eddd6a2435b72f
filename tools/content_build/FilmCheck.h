// FilmCheck: finds ambiguous names in films.
#pragma once

struct Job;

// Throws if a shape has the same name as a spoken line: a `use` of the shape would find the line instead, and
// draw nothing.
void CheckNames(Job& film);
