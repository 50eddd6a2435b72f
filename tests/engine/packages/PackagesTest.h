// PackagesTest: a member server with two content packages. "Party" requires "Letters".
#pragma once

#include "engine/device/SimulatedDevice.h"
#include "engine/net/WebRequest.h"
#include "engine/packages/ContentPackages.h"
#include "engine/store/Files.h"
#include "tests/engine/EngineTest.h"
#include "tools/member_server/MemberServer.h"

#include <fstream>

class PackagesTest : public EngineTest {
protected:
    PackagesTest() {
        Write("Party/Scenes/Party.xml", "<Scene><Object name='Balloon [1]'/></Scene>");
        Write("Party/Data/long words.txt", std::string(1000, 'w'));
        Write("Party/needs.txt", "Letters");
        Write("Letters/Data/Letters.txt", "abc");
        server.emplace(
            MemberServer::Options{.packages = folder / "server", .now = [this] { return now.load(); }});
        WebRequest::countHeldBack = [this] { return server->HeldBack(); };
        Begin();
    }
    void TearDown() override {
        EngineTest::TearDown();
        WebRequest::countHeldBack = {};
        std::filesystem::remove_all(folder);
    }
    // Starts the engine like the app does, closing it first if necessary.
    void Begin() {
        MainLoop::Close();
        Resources::SetFolder(folder / "app");
        Files::SetDataFolder(folder / "data");
        ContentPackages::Address = server->Url() + "packages/";
    }
    void Write(const std::string& path, const std::string& text) const {
        std::filesystem::create_directories((folder / "server" / path).parent_path());
        std::ofstream(folder / "server" / path, std::ios::binary) << text;
    }
    template <class T> T Finish(const Task<T>& task) {
        while (!task.IsOver()) Frame();
        return task.Result();
    }
    void Frame() {
        Frames(1);
        now = Clock::UnixMilliseconds();
    }

    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) / ("packages" + std::to_string(getpid()));
    std::atomic<int64_t> now = 0;
    std::optional<MemberServer> server;
};
