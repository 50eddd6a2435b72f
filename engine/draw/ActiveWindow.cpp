#include "engine/draw/ActiveWindow.h"

#include <SDL2/SDL_syswm.h>

// SDL requests this too, but with the time the window was last used, and GNOME refuses if the front window
// has been used since.
void Activate(SDL_Window* window) {
    SDL_SysWMinfo own;
    SDL_VERSION(&own.version);
    if (!SDL_GetWindowWMInfo(window, &own) || own.subsystem != SDL_SYSWM_X11) return;
    Display* display = own.info.x11.display;
    XEvent wish{};
    wish.xclient.type = ClientMessage;
    wish.xclient.window = own.info.x11.window;
    wish.xclient.message_type = XInternAtom(display, "_NET_ACTIVE_WINDOW", False);
    wish.xclient.format = 32;
    XSendEvent(display, DefaultRootWindow(display), False, SubstructureNotifyMask | SubstructureRedirectMask,
               &wish);
}
