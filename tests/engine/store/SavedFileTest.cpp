#include "engine/store/SavedFile.h"

#include "engine/base/Task.h"
#include "tests/engine/EngineTest.h"

#include <chrono>
#include <fcntl.h>
#include <filesystem>
#include <functional>
#include <optional>
#include <pthread.h>
#include <sys/file.h>

namespace fs = std::filesystem;

// Runs in real time, as in the app.
class SavedFileTest : public EngineTest {
protected:
    const fs::path folder = fs::path(testing::TempDir()) / "saved files";
    std::string text = "old", trouble;
    int made = 0;
    std::optional<SavedFile> first, second;

    SavedFileTest() {
        Files::SetDataFolder(folder);
        Clock::UseRealTime();
        const auto tell = [this](const std::exception& error) { trouble = error.what(); };
        const auto make = [this] { return ++made, text; };
        first.emplace("First", make, tell);
        second.emplace("Second", make, tell);
        MarkChanged();
        SavedFile::SaveNow();
        made = 0;
    }
    ~SavedFileTest() override {
        first.reset();
        second.reset();
        fs::remove_all(folder);
    }

    void MarkChanged() {
        first->MarkChanged();
        second->MarkChanged();
    }
    static Task<> Leave() {
        co_await NextFrame();
        MainLoop::BackgroundEntered(true);
    }
    std::string Stored() const { return Files::Read(folder / "First") + Files::Read(folder / "Second"); }
    bool RunsUntil(const std::function<bool()>& isSo) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!isSo() && std::chrono::steady_clock::now() < end) Frames(1);
        return isSo();
    }
};

TEST_F(SavedFileTest, AllThatAFrameChangesIsWrittenTogetherAndLaterThanTheFrame) {
    // Locking the folder simulates an extremely slow disk.
    const int held = open(folder.c_str(), O_RDONLY | O_DIRECTORY);
    flock(held, LOCK_EX);
    for (const char* now : {"a", "b", "new"}) {
        text = now;
        MarkChanged();
        SavedFile::SaveAll();
        SavedFile::SaveAll();
        Frames(1);
    }
    EXPECT_EQ(Stored(), "oldold");
    EXPECT_EQ(made, 2) << "the next ones wait for these";
    close(held);
    EXPECT_TRUE(RunsUntil([this] { return Stored() == "newnew"; }));
    EXPECT_EQ(made, 4);
}

TEST_F(SavedFileTest, ReadingTheFileAndLeavingTheAppWaitForIt) {
    const std::pair<const char*, std::function<void()>> reasons[] = {
        {"it is read", &SavedFile::SaveNow},
        {"the app is left",
         [this] {
             Leave().Forget();
             EXPECT_TRUE(RunsUntil(&Clock::IsPaused));
         }},
        {"a reply comes while it is away", &SavedFile::SaveAll},
        {"it closes", [this] { first.reset(), second.reset(); }}};
    for (auto& [reason, happens] : reasons) {
        text = reason;
        MarkChanged();
        happens();
        EXPECT_EQ(Stored(), text + text);
    }
}

TEST_F(SavedFileTest, AFailureIsReportedOnceAndRetried) {
    fs::create_directory(folder / "Second.new");
    text = "new";
    MarkChanged();
    SavedFile::SaveAll();
    EXPECT_TRUE(RunsUntil([this] { return !trouble.empty(); }));
    EXPECT_EQ(Stored(), "newold");
    EXPECT_TRUE(second->HasError());
    trouble.clear();
    SavedFile::SaveNow();
    EXPECT_EQ(trouble, "");
    fs::remove(folder / "Second.new");
    SavedFile::SaveNow();
    EXPECT_EQ(Stored(), "newnew");
    EXPECT_FALSE(second->HasError());
}

TEST_F(SavedFileTest, ChangesAreWrittenLaterIfNoThreadCanStart) {
    // No thread starts with a stack larger than the memory.
    pthread_attr_t usual, huge;
    pthread_getattr_default_np(&usual);
    pthread_getattr_default_np(&huge);
    pthread_attr_setstacksize(&huge, size_t(1) << 60);
    pthread_setattr_default_np(&huge);
    text = "new";
    MarkChanged();
    SavedFile::SaveAll();
    Frames(1);
    pthread_setattr_default_np(&usual);
    EXPECT_EQ(Stored(), "oldold");
    EXPECT_TRUE(first->HasError());
    SavedFile::SaveNow();
    EXPECT_EQ(Stored(), "newnew");
    EXPECT_FALSE(first->HasError());
}
