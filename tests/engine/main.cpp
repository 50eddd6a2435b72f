#include <gtest/gtest.h>

// Graphics drivers unload modules before the leak report is written, which then cannot name them.
extern "C" int dlclose(void*) { return 0; }

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
