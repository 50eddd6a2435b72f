#include "engine/draw/ActiveWindow.h"

#include <SDL2/SDL_syswm.h>

// SDL's own request to activate a window states when that window was last used, and GNOME refuses it if
// another one has been used since. This request leaves the time out.
void Activate(SDL_Window* window) {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return;
    Display* display = system.info.x11.display;
    XEvent request{};
    request.xclient.type = ClientMessage;
    request.xclient.window = system.info.x11.window;
    request.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False);
    request.xclient.format = 32;
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask,
               &request);
}
