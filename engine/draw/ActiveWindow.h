// Asks the desktop to show a window over all others and to give it the keyboard, also if it is minimised.
#pragma once

struct SDL_Window;

void Activate(SDL_Window* window);
