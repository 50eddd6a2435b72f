#include "engine/store/Files.h"

#include "engine/base/Log.h"
#include "engine/store/LogFile.h"

#include <fstream>
#include <future>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

class FilesTest : public testing::Test {
protected:
    const fs::path folder = fs::path(testing::TempDir()) / ("files" + std::to_string(getpid()));
    const fs::path file = folder / "User Data.json";

    FilesTest() { Files::SetDataFolder(folder); }
    ~FilesTest() override { fs::remove_all(folder); }

    // Makes writes to this path fail as if the disk were full.
    static void FillDisk(const fs::path& path) { fs::create_symlink("/dev/full", path); }
};

// A child process replaces the text, and is killed at its first entry to or exit from a system call, then at
// its second, and so on until it finishes.
TEST_F(FilesTest, KilledAtAnyStepLeavesTheOldOrTheNewText) {
    const std::string oldText(300'000, 'a'), newText(200'000, 'b');
    int steps = 0, oldTexts = 0;
    for (bool isFinished = false; !isFinished; ++steps) {
        Files::Write(file, oldText);
        pid_t writer = fork();
        if (writer == 0) {
            ptrace(PTRACE_TRACEME);
            raise(SIGSTOP);
            try {
                Files::Write(file, newText);
            } catch (const FileError&) { _exit(1); }
            _exit(0);
        }
        int status;
        waitpid(writer, &status, 0);
        for (int step = 0; step < steps && !isFinished; ++step) {
            ptrace(PTRACE_SYSCALL, writer, nullptr, nullptr);
            waitpid(writer, &status, 0);
            isFinished = !WIFSTOPPED(status);
        }
        if (!isFinished) {
            kill(writer, SIGKILL);
            waitpid(writer, nullptr, 0);
        }
        std::string text = Files::Read(file);
        ASSERT_TRUE(text == newText || (text == oldText && !isFinished))
            << text.size() << " bytes at step " << steps;
        oldTexts += text == oldText;
    }
    EXPECT_GE(oldTexts, 8); // before, then entering and leaving open, write and sync, and entering rename
    EXPECT_GT(steps - oldTexts, 2);
}

TEST_F(FilesTest, TwoAppsOnTheSameDataEachWriteAllOfTheirText) {
    auto write = [this](char letter) {
        for (size_t length = 1; length <= 100; ++length) {
            Files::Write(file, std::string(length * 1000, letter));
            const std::string text = Files::Read(file);
            if (text.empty() || text.size() % 1000 || text.find_first_not_of(text[0]) != text.npos)
                return false;
        }
        return true;
    };
    auto other = std::async(std::launch::async, write, 'a');
    EXPECT_TRUE(write('b'));
    EXPECT_TRUE(other.get());
}

TEST_F(FilesTest, AFailedWriteLeavesTheOldTextAndSaysWhy) {
    Files::Write(file, "old");
    FillDisk(folder / "User Data.json.new");
    try {
        Files::Write(file, "new");
        FAIL() << "written to a full disk";
    } catch (const FileError& error) { EXPECT_TRUE(error.IsDiskFull()) << error.what(); }
    EXPECT_EQ(Files::Read(file), "old");

    try {
        Files::Write(file / "below a file", "new");
        FAIL() << "written below a file";
    } catch (const FileError& error) {
        EXPECT_FALSE(error.IsDiskFull());
        EXPECT_NE(std::string(error.what()).find("User Data.json"), std::string::npos) << error.what();
    }
    EXPECT_THROW(Files::Read(folder / "missing"), FileError);
}

TEST_F(FilesTest, AppendsAndReadsLines) {
    std::ofstream(file) << "\xEF\xBB\xBF"
                           "first\r\n\ncut sh";
    Files::AppendLine(file, "ä next");
    Files::AppendLine(file, "last");
    EXPECT_EQ(Files::ReadLines(file), (std::vector<std::string>{"first", "", "cut sh", "ä next", "last"}));
    EXPECT_EQ(Files::Read(file, 8), "first");

    FillDisk(folder / "full");
    EXPECT_THROW(Files::AppendLine(folder / "full", "x"), FileError);
}

TEST_F(FilesTest, TheLogStaysSmallAndKeepsItsLastEntries) {
    LogFile::Begin(folder / "Log.txt");
    Log::echo = false;
    const std::string page(100'000, 'a');
    for (int i = 0; i < 40; ++i) Log::Info("{} {}", page, i);
    uintmax_t size = 0;
    std::string kept;
    for (const char* name : {"Log.txt.old", "Log.txt"}) {
        size += fs::file_size(folder / name);
        kept += Files::Read(folder / name);
    }
    EXPECT_LT(size, 3 * LogFile::MaxFileSize);
    for (int i = 30; i < 40; ++i) EXPECT_TRUE(kept.find("a " + std::to_string(i)) != kept.npos) << i;
}
