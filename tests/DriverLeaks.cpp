// What the leak report passes over: drivers and libraries of the desktop keep a little for themselves.

// Graphics drivers unload modules before the report is written, which then cannot name them.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus\nleak:libGLX_mesa"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
