// ContentTest: an engine test that writes its own content.
#pragma once

#include "engine/assets/Resources.h"
#include "tests/engine/EngineTest.h"

#include <fstream>

class ContentTest : public EngineTest {
protected:
    ContentTest() { Resources::SetFolder(folder); }
    void TearDown() override {
        EngineTest::TearDown();
        std::filesystem::remove_all(folder);
    }
    void Write(const std::string& path, const std::string& text) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << text;
    }

    const std::filesystem::path folder = testing::TempDir() + "content";
};
