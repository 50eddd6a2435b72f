// FilmCheck: finds names in films that mean two things.
#pragma once

struct Job;

// Throws if a shape in a film is called as a spoken line: whoever uses the shape would get the line, in which
// there is nothing to see.
void CheckNames(Job& film);
