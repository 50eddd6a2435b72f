#include "engine/store/Preferences.h"

#include "engine/store/Files.h"
#include "engine/store/Secrets.h"
#include "tests/engine/EngineTest.h"

#include <algorithm>
#include <cerrno>
#include <sys/syscall.h>
#include <unistd.h>

namespace fs = std::filesystem;

static off_t badSector = -1; // in the next file that's read; readable again after one failure

// Replaces the system's pread in this whole program. Like that one, it returns what comes before the bad
// sector, and only the next call fails.
extern "C" ssize_t pread(int file, void* text, size_t length, off_t offset) {
    if (badSector == offset) {
        badSector = -1;
        errno = EIO;
        return -1;
    }
    if (badSector > offset) length = std::min(length, size_t(badSector - offset));
    return syscall(SYS_pread64, file, text, length, offset);
}

class StoreTest : public EngineTest {
protected:
    const fs::path folder = fs::path(testing::TempDir()) / "store";

    StoreTest() { Files::SetDataFolder(folder); }
    ~StoreTest() override { fs::remove_all(folder); }
};

TEST_F(StoreTest, PreferencesOutlastTheApp) {
    const std::string sentence = "Has Ann's \"tip\" been seen? \\ \n ä";
    Preferences::Set("lesson", 12);
    Preferences::Set("stamp", int64_t(1) << 60);
    Preferences::Set("volume", 0.1f);
    Preferences::Set(sentence, true);
    Preferences::Set("child", "{\"name\": \"Zoë\"}");
    Preferences::Set("gone", 1);
    Preferences::Delete("gone");
    for (const char* when : {"at once", "after the next start"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(Preferences::Get("lesson", 0), 12);
        EXPECT_EQ(Preferences::Get<int64_t>("stamp"), int64_t(1) << 60);
        EXPECT_EQ(Preferences::Get("volume", 1.f), 0.1f);
        EXPECT_EQ(Preferences::Get("lesson", 0.f), 12.f);
        EXPECT_TRUE(Preferences::Get(sentence, false));
        EXPECT_EQ(Preferences::Get("child", ""), "{\"name\": \"Zoë\"}");
        EXPECT_EQ(Preferences::Get("child", 7), 7);
        EXPECT_FALSE(Preferences::Has("gone"));
        EXPECT_EQ(Preferences::Get("gone", "default"), "default");
        MainLoop::Close();
    }
}

TEST_F(StoreTest, PreferencesAreSavedRegularlyEvenAfterAFullDisk) {
    const fs::path beside = folder / "Preferences.json.new";
    Preferences::Set("lesson", 1);
    Seconds(11);
    ASSERT_TRUE(fs::exists(folder / "Preferences.json"));

    fs::create_symlink("/dev/full", beside);
    Preferences::Set("lesson", 2);
    Preferences::Save();
    EXPECT_EQ(Preferences::Get("lesson", 0), 2);
    EXPECT_EQ(Files::Read(folder / "Preferences.json"), "{\"lesson\":1}");
    Seconds(11);
    EXPECT_EQ(Files::Read(folder / "Preferences.json"), "{\"lesson\":2}");
}

TEST_F(StoreTest, TheIntactOnesOfDamagedPreferencesStay) {
    const std::string whole = R"({"a":{"deep":[1,2]},"lesson":12,"name":"\"Mila\"","on":true})";
    Files::Write(folder / "Preferences.json", whole);
    for (size_t i = 0; i < whole.size(); ++i) {
        std::string damaged = whole;
        damaged[i] = '\0';
        Files::Write(folder / "Preferences.json", damaged);
        for (const char* start : {"first", "next"}) {
            int kept = 0;
            for (const char* key : {"a", "lesson", "name", "on"}) kept += Preferences::Has(key);
            EXPECT_GE(kept, whole[i] == ',' ? 2 : 3) << start << " start with " << damaged;
            EXPECT_EQ(Preferences::Get("lesson", 12), 12) << damaged;
            EXPECT_EQ(Files::Read(folder / "Preferences.json.broken"), damaged);
            MainLoop::Close();
        }
    }
}

TEST_F(StoreTest, DamagedPreferencesOutlastAFullDisk) {
    Files::Write(folder / "Preferences.json", R"({"lesson":12,"name":)");
    for (const char* name : {"Preferences.json.new", "Preferences.json.broken"})
        fs::create_symlink("/dev/full", folder / name);
    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(Preferences::Get("lesson", 0), 12) << start;
        MainLoop::Close();
    }
}

TEST_F(StoreTest, PreferencesThatCannotBeReadNowAreKept) {
    fs::create_symlink("Preferences.json", folder / "Preferences.json"); // a link to itself
    Preferences::Set("lesson", 2);
    Preferences::Save();
    EXPECT_TRUE(fs::is_symlink(folder / "Preferences.json.broken"));
}

TEST_F(StoreTest, PreferencesOutlastADiskThatFailsForAMoment) {
    const std::string answers(5000, 'a');
    for (off_t sector : {0, 4096}) {
        SCOPED_TRACE(sector);
        Preferences::Set("answers", answers);
        Preferences::Set("name", "Mila");
        MainLoop::Close();
        badSector = sector;
        EXPECT_EQ(Preferences::Get("name", ""), "Mila");
        EXPECT_EQ(Preferences::Get("answers", ""), answers);
        EXPECT_EQ(badSector, -1) << "nothing failed";
    }
}

TEST_F(StoreTest, CredentialsAreSealed) {
    std::string sealed = Secrets::Seal("1234 ä");
    EXPECT_EQ(sealed.find("1234"), std::string::npos);
    EXPECT_NE(sealed, Secrets::Seal("1234 ä"));
    EXPECT_EQ(Secrets::Open(sealed), "1234 ä");
    EXPECT_EQ(Secrets::Open(Secrets::Seal("")), "");
    EXPECT_EQ(Secrets::Open("from an older file"), "from an older file");
    for (const std::string& damaged :
         {sealed.substr(0, 20), sealed + "!", sealed.substr(0, sealed.size() - 8)})
        EXPECT_EQ(Secrets::Open(damaged), "") << damaged;
    EXPECT_EQ(fs::status(folder / "Key").permissions(), fs::perms::owner_read | fs::perms::owner_write);

    Files::Write(folder / "Key", "damaged");
    EXPECT_EQ(Secrets::Open(sealed), "") << "opened with another device's key";
    EXPECT_EQ(Secrets::Open(Secrets::Seal("again")), "again");
}

TEST_F(StoreTest, KeepsOneCredential) {
    EXPECT_EQ(Secrets::ReadCredential().Result(), "");
    Secrets::WriteCredential("hash").Forget();
    MainLoop::Close();
    EXPECT_EQ(Secrets::ReadCredential().Result(), "hash");
    EXPECT_EQ(Files::Read(folder / "Preferences.json").find("hash"), std::string::npos);
    Secrets::ClearCredential().Forget();
    EXPECT_EQ(Secrets::ReadCredential().Result(), "");
}
