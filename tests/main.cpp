#include "engine/draw/Font.h"

#include <gtest/gtest.h>
#include <unistd.h>

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    Font::Load(std::filesystem::path(arguments[0]).parent_path() / "content/Fonts");
    // Each test run uses its own folder, in case other tests are running on this machine.
    auto folder = std::filesystem::temp_directory_path() / ("quorvel-tests-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
