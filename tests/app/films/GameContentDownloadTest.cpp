#include "app/films/GameContentDownloadManager.h"
#include "tests/engine/packages/PackagesTest.h"

using namespace testing;

namespace {

class GameContentDownloadTest : public PackagesTest {
protected:
    GameContentDownloadTest() {
        Games().DownloadFinished.Add([this](const std::string& key, bool isThere) {
            finished.push_back(key + (isThere ? " is there" : " is missing"));
        });
        Games().DownloadProgressChanged.Add([this](const std::string&, float) { ++reports; });
    }
    static GameContentDownloadManager& Games() { return GameContentDownloadManager::Instance(); }
    void SendSlowly() { server->Control("misbehave", R"({"slow": 2000})"); }
    void RunFor(double seconds) {
        for (const double end = Clock::Time() + seconds; Clock::Time() < end;) Frame();
    }
    bool HasLogged(const std::string& text) const {
        return std::ranges::any_of(log, [&](auto& line) { return line.find(text) != std::string::npos; });
    }

    std::vector<std::string> finished;
    int reports = 0;
};

TEST_F(GameContentDownloadTest, AGameComesOnceAndIsKnownToBeThere) {
    EXPECT_FALSE(Games().IsGameCached("Party"));
    EXPECT_GT(Finish(Games().GetDownloadSizeAsync("Party")), 1000);
    float progress = 0;
    const auto note = [&](float share) { progress = share; };
    EXPECT_TRUE(Finish(Games().DownloadGameAsync("Party", note, {})));
    EXPECT_EQ(progress, 1);
    EXPECT_TRUE(Games().IsGameCached("Party"));

    reports = 0, progress = 0;
    EXPECT_TRUE(Finish(Games().DownloadGameAsync("Party", note, {})));
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(reports, 0) << "nothing had to come";
    EXPECT_THAT(finished, ElementsAre("Party is there", "Party is there"));

    Write("Letters/Data/Letters.txt", "abcd");
    EXPECT_TRUE(Finish(Games().CheckForCatalogUpdatesAsync()));
    EXPECT_FALSE(Games().IsGameCached("Party"));
}

TEST_F(GameContentDownloadTest, TheSameGameIsJoinedAndAnotherOneTakesItsPlaceEvenWhileItIsSized) {
    SendSlowly(); // applies to the catalog, too
    const auto party = Games().DownloadGameAsync("Party", {}, {});
    EXPECT_TRUE(Games().IsDownloading());
    const auto joined = Games().DownloadGameAsync("Party", {}, {});
    const auto letters = Games().DownloadGameAsync("Letters", {}, {});
    EXPECT_TRUE(Finish(letters));
    EXPECT_FALSE(Finish(party));
    EXPECT_FALSE(Finish(joined));
    EXPECT_THAT(finished, ElementsAre("Party is missing", "Letters is there"));
    EXPECT_TRUE(HasLogged("Download canceled for 'Party'"));

    const auto again = Games().DownloadGameAsync("Party", {}, {});
    RunFor(0.5);
    Games().CancelDownload();
    RunFor(0.15);
    EXPECT_TRUE(again.IsOver());
    EXPECT_FALSE(Games().IsDownloading());
}

TEST_F(GameContentDownloadTest, AFailureIsAnAnswer) {
    EXPECT_EQ(Finish(Games().GetDownloadSizeAsync("Picnic")), -1);
    EXPECT_FALSE(Finish(Games().DownloadGameAsync("Picnic", {}, {})));
    server->Control("misbehave", R"({"cut": true})");
    EXPECT_FALSE(Finish(Games().DownloadGameAsync("Party", {}, {})));
    EXPECT_TRUE(HasLogged("Download failed for 'Party': "));
    EXPECT_THAT(finished, ElementsAre("Picnic is missing", "Party is missing"));
    EXPECT_FALSE(Games().IsDownloading());
}

TEST_F(GameContentDownloadTest, GamesAreFetchedAheadOverWifiAndARequestJoinsTheDownload) {
    Finish(Games().InitializeAsync());
    SendSlowly();
    SimulatedDevice::I().network = NetworkKind::MobileData;
    Games().PreFetchIfNeeded("Party", {});
    RunFor(1);
    EXPECT_FALSE(Games().IsDownloading());

    SimulatedDevice::I().network = NetworkKind::LocalNetwork;
    Games().PreFetchIfNeeded("Party", {});
    RunFor(0.5);
    EXPECT_EQ(Games().ActiveDownloadKey(), "Party");
    EXPECT_TRUE(Finish(Games().DownloadGameAsync("Party", {}, {})));
    EXPECT_THAT(finished, ElementsAre("Party is there"));
}

} // namespace
