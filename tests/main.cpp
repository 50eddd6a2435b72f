#include "engine/draw/Font.h"

#include <gtest/gtest.h>
#include <unistd.h>

// Graphics drivers unload modules before the leak report is written, which then cannot name them.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }
// On a desktop SDL looks for the message bus, which keeps a little for itself.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    Font::Load(std::filesystem::path(arguments[0]).parent_path() / "content/Fonts");
    // Files of tests lie in a folder of this run alone, whoever else has tested on this machine.
    auto folder = std::filesystem::temp_directory_path() / ("quorvel-tests-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
