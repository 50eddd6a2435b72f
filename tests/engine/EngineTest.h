// EngineTest: gives each test a stepped clock at 0, a screen of 1024 by 768 pixels, the content's source
// files, and a silent log to check. Closes the main loop afterward.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Clock.h"
#include "engine/base/LogListener.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Random.h"
#include "engine/draw/Display.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

class EngineTest : public testing::Test {
protected:
    EngineTest() {
        Clock::UseSteps();
        Random::Seed(1);
        Display::Resize({1024, 768});
        Log::echo = false;
    }
    void TearDown() override {
        MainLoop::Close();
        Resources::SetFolder("content");
    }
    // Uses the content that families get, which is built next to this program.
    static void UseBuiltContent() {
        Resources::SetFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content");
    }

    void Frames(int count) {
        while (count-- > 0) MainLoop::RunFrame();
    }
    void Seconds(double seconds) { Frames(int(seconds / Clock::SteppedFrameLength() + 0.5)); }

    std::vector<std::string> log;

private:
    const LogListener listener{[this](LogKind, const std::string& text) { log.push_back(text); }};
};
