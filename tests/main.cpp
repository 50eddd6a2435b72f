#include "engine/draw/TextLayout.h"

#include <gtest/gtest.h>

// Graphics drivers unload modules before the leak report is written, which then cannot name them.
extern "C" __attribute__((visibility("default"))) int dlclose(void*) { return 0; }

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    LoadFonts(std::filesystem::path(arguments[0]).parent_path() / "content/Fonts");
    return RUN_ALL_TESTS();
}
