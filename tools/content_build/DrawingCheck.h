// DrawingCheck: finds things in a drawing that have no effect: numbers with letters in them, and variables
// that no shape uses.
#pragma once

struct Job;

void CheckDrawing(Job& drawing);
