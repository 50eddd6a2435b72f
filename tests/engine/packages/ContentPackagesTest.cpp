#include "engine/packages/PackageFile.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundClip.h"
#include "tests/engine/packages/PackagesTest.h"

#include <sndfile.hh>

#include <cstdlib>

using namespace testing;
namespace fs = std::filesystem;

namespace {

class ContentPackagesTest : public PackagesTest {
protected:
    std::string ErrorOf(const Task<>& task) {
        try {
            Finish(task);
            return "";
        } catch (const std::runtime_error& error) { return error.what(); }
    }
};

TEST_F(ContentPackagesTest, ComeWithAllTheyNeedAndStay) {
    Finish(ContentPackages::I().Open());
    EXPECT_FALSE(ContentPackages::I().IsComplete("Party"));
    const int64_t all = ContentPackages::I().BytesToFetch("Party");
    EXPECT_GT(all, 1003);
    EXPECT_FALSE(Resources::Load<std::string>("Data/Letters"));

    double progress = 0;
    Finish(ContentPackages::I().Download("Party", [&](double share) {
        EXPECT_GE(share, progress);
        progress = share;
    }));
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(ContentPackages::I().BytesToFetch("Party"), 0);
    EXPECT_EQ(*Resources::Load<std::string>("data/letters"), "abc");
    EXPECT_TRUE(Finish(Scenes::Load("Party").Done()));
    EXPECT_TRUE(Scenes::FindObject("Balloon [1]"));

    SimulatedDevice::I().network = NetworkKind::None;
    Begin();
    EXPECT_TRUE(ContentPackages::I().IsComplete("Party")) << "without a network, after a start";
    EXPECT_FALSE(ContentPackages::I().IsComplete("Picnic"));
}

TEST_F(ContentPackagesTest, UpdatesFetchOnlyWhatHasChanged) {
    Finish(ContentPackages::I().Open());
    Finish(ContentPackages::I().Download("Party"));
    EXPECT_THAT(Finish(ContentPackages::I().FindUpdates()), IsEmpty());

    Write("Letters/Data/Letters.txt", "abcd");
    fs::remove(folder / "server/Party/Data/long words.txt");
    const auto changed = Finish(ContentPackages::I().FindUpdates());
    EXPECT_THAT(changed, SizeIs(1));
    EXPECT_TRUE(ContentPackages::I().IsComplete("Party")) << "not before the update";
    Finish(ContentPackages::I().Update(changed));
    EXPECT_EQ(ContentPackages::I().BytesToFetch("Party"), 4);
    EXPECT_FALSE(Resources::Find("Data/long words", ".txt")) << "nobody needs it any more";
}

TEST_F(ContentPackagesTest, AFailedDownloadGoesOnWhereItStopped) {
    Finish(ContentPackages::I().Open());
    const int64_t all = ContentPackages::I().BytesToFetch("Party");
    const std::pair<const char*, const char*> faults[] = {
        {R"({"cut": true, "times": 1})", ""},
        {R"({"status": 503, "times": 1})", "503"},
    };
    for (auto& [fault, text] : faults) {
        server->Control("misbehave", fault);
        const std::string error = ErrorOf(ContentPackages::I().Download("Party"));
        EXPECT_THAT(error, AllOf(HasSubstr(".txt: "), HasSubstr(text))) << fault;
        EXPECT_EQ(ContentPackages::I().BytesToFetch("Party"), all) << fault;
    }

    server->Control("misbehave", R"({"slow": 5000})");
    CancellationSource source;
    double progress = 0;
    const auto slow = ContentPackages::I().Download(
        "Party", [&](double share) { progress = share; }, source.Token());
    while (ContentPackages::I().BytesToFetch("Party") == all) Frame();
    source.Cancel();
    Frames(2);
    EXPECT_TRUE(slow.IsCancelled());
    EXPECT_LT(progress, 1);
    EXPECT_GT(Clock::Time(), 4.5);
    server->Control("behave");
    Finish(ContentPackages::I().Download("Party"));
    EXPECT_TRUE(ContentPackages::I().IsComplete("Party"));
}

TEST_F(ContentPackagesTest, WhatTheCatalogueDoesNotPromiseIsRefused) {
    Finish(ContentPackages::I().Open());
    Write("Letters/Data/Letters.txt", "xyz");
    EXPECT_THAT(ErrorOf(ContentPackages::I().Download("Letters")), HasSubstr("404"));
    EXPECT_THAT(ErrorOf(ContentPackages::I().Download("Picnic")), HasSubstr("'Picnic'"));
}

TEST_F(ContentPackagesTest, OneFileIsLoadedByItsKey) {
    const std::string key = "Data/Letters.txt", cat = "Sounds/VO_cat_1.wav";
    Write("Letters/" + cat, "");
    SndfileHandle((folder / "server/Letters" / cat).string(), SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1,
                  8000)
        .write(std::vector<float>(4000).data(), 4000);
    EXPECT_EQ(*Finish(ContentPackages::I().Load<std::string>(key)), "abc");
    EXPECT_FALSE(ContentPackages::I().IsComplete("Party"));
    EXPECT_EQ(Finish(ContentPackages::I().Load<SoundClip>(cat))->Length(), 0.5);
    EXPECT_FALSE(Finish(ContentPackages::I().Load<SoundClip>("Sounds/VO_dog_1.wav")));
}

TEST_F(ContentPackagesTest, ASingleFileHoldsOthersUntilItIsLetGo) {
    const std::string tar = "tar --format=ustar -C " + (folder / "server/Party").string();
    ASSERT_EQ(std::system((tar + " -cf " + (folder / "data/Party.tar").string() + " Scenes Data").c_str()),
              0);
    auto package = PackageFile::Open("Party.tar");
    ASSERT_TRUE(package);
    EXPECT_EQ(*package->Load<std::string>("Data/long words"), std::string(1000, 'w'));
    EXPECT_FALSE(package->Load<std::string>("Data/short words"));
    package.reset();
    EXPECT_EQ(std::distance(fs::directory_iterator(folder / "data"), {}), 1) << "nothing is left of it";

    std::fstream(folder / "data/Party.tar").seekp(512 + 124) << "-00000001000"; // the first file's size
    if (auto odd = PackageFile::Open("Party.tar")) EXPECT_FALSE(odd->Load<std::string>("Data/long words"));
    fs::resize_file(folder / "data/Party.tar", 1000);
    if (auto cut = PackageFile::Open("Party.tar")) EXPECT_FALSE(cut->Load<std::string>("Data/long words"));
    std::ofstream(folder / "data/Party.tar") << "no package";
    EXPECT_FALSE(PackageFile::Open("Party.tar"));
    EXPECT_FALSE(PackageFile::Open("Picnic.tar"));
}

} // namespace
