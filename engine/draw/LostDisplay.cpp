// If the display goes away, the X library ends the program in the middle of a frame. Destructors mustn't run
// then: they might need objects that are already gone, or wait for the display forever.

#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/store/SavedFile.h"

#include <X11/Xlib.h>

#include <cstdlib>

static int End(Display*) {
    Log::Warning("The display has gone away.");
    Guarded(&SavedFile::SaveNow);
    std::_Exit(EXIT_FAILURE);
}

[[maybe_unused]] static const XIOErrorHandler before = XSetIOErrorHandler(&End);
