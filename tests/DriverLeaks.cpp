// Leaks to ignore: graphics drivers and desktop libraries never free some of their memory.

// Without this, graphics drivers unload modules before the leak report is written, so it can't name them.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\nleak:libGLX_mesa"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
