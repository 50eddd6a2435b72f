// DrawingCheck: finds what a drawing says in vain: numbers with a letter in them, and variables that no shape
// asks for.
#pragma once

struct Job;

void CheckDrawing(Job& drawing);
