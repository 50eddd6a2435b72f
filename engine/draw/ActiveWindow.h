// Asks the desktop to bring a window to the front and give it keyboard focus, even if it's minimized.
#pragma once

struct SDL_Window;

void Activate(SDL_Window* window);
