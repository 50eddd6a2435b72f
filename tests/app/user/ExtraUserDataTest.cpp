#include "app/user/ExtraUserData.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "tests/app/user/AccountTest.h"

#include <map>

using ExtraUserDataTest = AccountTest;

static const GrownupKey<int> Favourite("Favourite", 0, "favourite");

TEST_F(ExtraUserDataTest, AValueThatWasSetLastReachesTheOtherDevice) {
    LogInOn({"phone", "tablet"});
    // The reply to the first change arrives after the second change, which the server never receives.
    BreakNextCall("set-grownup-setting", R"("delay": 60000)");
    ExtraUserData::Set(Favourite, 2);
    AwaitBrokenCall();
    BreakNextCall("set-grownup-setting", R"("status": 503)");
    ExtraUserData::Set(Favourite, 4);
    AwaitBrokenCall();
    server.Control("behave");
    Frames(60);
    EXPECT_EQ(ExtraUserData::Get(Favourite), 4);
    Finish(Users().SyncUserWithServer());

    StartOn("phone");
    EXPECT_EQ(ExtraUserData::Get(Favourite), 0);
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(ExtraUserData::Get(Favourite), 4);
    Users().Logout();
    EXPECT_EQ(ExtraUserData::Get(Favourite), 0);
}

TEST_F(ExtraUserDataTest, IndexedValuesBelongToOneAccountAndChild) {
    const IndexedChildKey<int> stars{"Stars", -1};
    const IndexedGrownupKey<std::string> notes{"Notes"};
    ExtraUserData::Set(notes, "3", std::string("lost")); // nobody is logged in
    LogIn();
    EXPECT_FALSE(ExtraUserData::Has(notes, "3"));
    ExtraUserData::Set(notes, "3", std::string("read aloud"));
    ExtraUserData::Set(stars, Mila, "3", 5);
    EXPECT_EQ(ExtraUserData::Get(notes, "3"), "read aloud");
    EXPECT_EQ(ExtraUserData::Get(stars, Mila, "3"), 5);
    EXPECT_EQ(ExtraUserData::Get(stars, Jonas, "3"), -1);
    ExtraUserData::Delete(stars, Mila, "3");
    EXPECT_EQ(ExtraUserData::Get(stars, Mila, "3"), -1);

    for (const char* child : {Mila, Jonas})
        UnsyncedDataPersistence::SetGameLevelCompleted(child, "WordBuilding", 1);
    ExtraUserData::Delete(DataKeys::CompletedGameLevels, Mila);
    EXPECT_FALSE(ExtraUserData::Has(DataKeys::CompletedGameLevels, Mila));
    EXPECT_TRUE(ExtraUserData::Has(DataKeys::CompletedGameLevels, Jonas));
    Users().Logout();
    EXPECT_FALSE(ExtraUserData::Has(notes, "3"));
}

TEST_F(ExtraUserDataTest, GameLevelsOfBothDevicesComeTogether) {
    int level = 0;
    for (const char* device : {"phone", "tablet"}) {
        StartOn(device);
        LogIn();
        SetOffline(true);
        UnsyncedDataPersistence::SetGameLevelCompleted(Mila, "WordBuilding", ++level);
        Frames(1);
    }
    for (const char* device : {"phone", "tablet", "phone"}) {
        StartOn(device);
        Finish(Users().SyncUserWithServer());
    }
    for (const char* device : {"phone", "tablet"}) {
        StartOn(device);
        for (int done : {1, 2})
            EXPECT_TRUE(UnsyncedDataPersistence::IsGameLevelCompleted(Mila, "WordBuilding", done))
                << device << done;
        EXPECT_FALSE(UnsyncedDataPersistence::IsGameLevelCompleted(Jonas, "WordBuilding", 1));
    }
}

TEST_F(ExtraUserDataTest, AGameLevelIsSentTogetherWithThoseThatAnotherDeviceHasSentMeanwhile) {
    LogInOn({"phone", "tablet"});
    int level = 0;
    for (const char* device : {"phone", "tablet"}) {
        StartOn(device);
        UnsyncedDataPersistence::SetGameLevelCompleted(Mila, "WordBuilding", ++level);
        Seconds(1);
    }
    StartOn("a new device");
    LogIn();
    Finish(Users().SyncUserWithServer());
    for (int done : {1, 2})
        EXPECT_TRUE(UnsyncedDataPersistence::IsGameLevelCompleted(Mila, "WordBuilding", done)) << done;
}

TEST_F(ExtraUserDataTest, GameLevelsFromBeforeAccountsWereToldApartBelongToTheLastOne) {
    for (const bool comesAnother : {false, true}) {
        LogIn();
        Preferences::SetJson("CompletedGameLevels",
                             std::map<std::string, std::map<std::string, std::vector<int>>>{
                                 {comesAnother ? Jonas : Mila, {{"WordBuilding", {3}}}}});
        if (comesAnother) SignUpWithoutAddress();
        Finish(Users().SyncUserWithServer());
        EXPECT_FALSE(Preferences::Has("CompletedGameLevels"));
        EXPECT_EQ(UnsyncedDataPersistence::IsGameLevelCompleted(Mila, "WordBuilding", 3), !comesAnother);
        EXPECT_FALSE(UnsyncedDataPersistence::IsGameLevelCompleted(Jonas, "WordBuilding", 3));
    }
}

TEST_F(ExtraUserDataTest, AFamilyThatSignsInDuringASyncGetsNoSettingsOfTheOneBefore) {
    static const GrownupKey<int> color("Color", 0, "color");
    LogIn();
    ExtraUserData::Set(Favourite, 1);
    ExtraUserData::Set(color, 1);
    Seconds(1);
    BreakNextCall("set-grownup-setting", R"("status": 503)");
    ExtraUserData::Set(Favourite, 2);
    AwaitBrokenCall();
    BreakNextCall("set-grownup-setting", R"("delay": 60000)"); // the sync sends it again
    const auto sync = Users().SyncUserWithServer();
    AwaitBrokenCall();
    SignUpWithoutAddress();
    server.Control("behave");
    Finish(sync);
    EXPECT_FALSE(ExtraUserData::Has(color));
}
