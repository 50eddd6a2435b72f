#include "app/user/AccountChanges.h"
#include "app/user/QvApiManager.h"
#include "tests/app/user/AccountTest.h"

using AccountChangesTest = AccountTest;

TEST_F(AccountChangesTest, TheServerHearsTheNameThatItHasMissedAsItIsByThen) {
    LogIn();
    const auto nameOnServer = [&] {
        Frames(60);
        return Finish(QvApi::OpenAppSync()).data->children.front()->childsName;
    };
    for (const char* missing : {"", ChildModel::DefaultChildName}) {
        ChildModel nameless = Child(Mila);
        nameless.childsName = missing;
        Finish(QvApiManager::UpdateChild(nameless));
        Finish(Users().SyncUserWithServer());
        EXPECT_EQ(nameOnServer(), "Mila") << missing;
    }
    // The grown-up has just sent another name.
    Trouble("update-child", R"("delay": 60000)");
    const auto change = AccountChanges::UpdateChild(Mila, {.name = "Milena"});
    AwaitTrouble();
    SyncFindsMila(R"("childsName": "your child")");
    Finish(Users().SyncUserWithServer());
    server.Control("behave");
    EXPECT_EQ(Finish(change).Status, QvResponseStatus::Success);
    EXPECT_EQ(nameOnServer(), "Milena");
    EXPECT_EQ(Child(Mila).childsName, "Milena");
}

TEST_F(AccountChangesTest, AChangeBringsBackNothingThatAnotherDeviceHasChanged) {
    LogInOn({"tablet", "phone"});
    Finish(AccountChanges::UpdateGrownup({.email = "robin@new.example"}));
    Finish(AccountChanges::UpdateChild(Jonas, {.name = "Jon", .avatarNumber = 5}));

    StartOn("tablet");
    EXPECT_TRUE(Finish(AccountChanges::UpdateGrownup({.name = "Nora"})).Successful());
    EXPECT_EQ(Finish(AccountChanges::UpdateChild(Jonas, {.gender = "unspecified"})).Status,
              QvResponseStatus::Success);
    for (const char* device : {"tablet", "phone"}) {
        StartOn(device);
        if (device == std::string("phone")) Finish(Users().SyncUserWithServer());
        EXPECT_EQ(Users().Grownup().emailAddr, "robin@new.example") << device;
        EXPECT_EQ(Child(Jonas).childsName, "Jon") << device;
        EXPECT_EQ(Child(Jonas).avatarNumber, 5) << device;
        EXPECT_EQ(Child(Jonas).childsGender, "unspecified") << device;
    }
}

TEST_F(AccountChangesTest, AChangeIsSavedThoughTheServerNoLongerKnowsTheDevice) {
    LogIn();
    server.Control("misbehave",
                   R"({"call": "open-app-sync", "errors": ["invalidGrownupCredentials"], "times": 1})");
    EXPECT_TRUE(Finish(AccountChanges::UpdateGrownup({.name = "Nora"})).Successful());
}

// Whoever has sent a form waits for it.
TEST_F(AccountChangesTest, AChangeEndsInTimeAlsoIfTheServerIsSilent) {
    LogIn();
    server.Control("misbehave", R"({"call": "open-app-sync", "delay": 60000})");
    const auto grownup = AccountChanges::UpdateGrownup({.name = "Nora"});
    Seconds(11);
    ASSERT_TRUE(grownup.IsOver());
    EXPECT_EQ(grownup.Result().status, ResponseStatus::ConnectionError) << "the old address would come back";
    server.Control("misbehave", R"({"delay": 60000})");
    const auto child = AccountChanges::UpdateChild(Jonas, {.name = "Jon"});
    Seconds(26);
    ASSERT_TRUE(child.IsOver());
    EXPECT_EQ(child.Result().Status, QvResponseStatus::ConnectionOrServerError);
}

// On the phone he is there at once. The tablet's grown-up tries again two days later.
TEST_F(AccountChangesTest, AChildWhoseAnswerWasLostIsAddedOnceAndKeepsItsProgress) {
    const NewChild tom{.childsGuid = "tom", .name = "Tom", .age = "4", .gender = "male"};
    LogIn();
    server.Control("misbehave", R"({"cut": true})");
    EXPECT_EQ(Finish(AccountChanges::AddChild(tom)).status, ResponseStatus::ConnectionError);
    server.Control("behave");
    StartOn("phone");
    LogIn();
    Finish(Users().SetLessonComplete(6, "tom"));

    StartOn("tablet");
    const size_t callsBefore = server.Control("calls").size();
    NewChild again = tom; // somebody who hasn't found him in the list
    again.childsGuid = "another";
    const auto added = Finish(AccountChanges::AddChild(again));
    ASSERT_TRUE(added.data);
    EXPECT_EQ(added.data->CurrentLessonIndex(), 7);
    EXPECT_EQ(Stored().children.size(), 3u);
    EXPECT_EQ(server.Control("calls").find("add-child", callsBefore), std::string::npos);
}

TEST_F(AccountChangesTest, ChildrenThatAreSaidToBeThereAreAddedByTheNextStart) {
    LogIn();
    Finish(Users().DeleteChild(Jonas));
    AccountChanges::KeepNewChild({.childsGuid = "ida", .name = "Ida", .age = "4", .gender = "female"});
    AccountChanges::KeepNewChild({.childsGuid = "tom", .name = "Tom", .age = "4", .gender = "male"});
    StartOn("tablet");
    Finish(Users().SyncUserWithServer());
    Frames(60);
    EXPECT_EQ(Child("ida").childsName, "Ida");
    EXPECT_EQ(Child("tom").childsName, "Tom");
    EXPECT_EQ(Stored().children.size(), 3u);
    EXPECT_EQ(Users().CurrentChild()->childsId, Mila) << "nobody has chosen her yet";
}

TEST_F(AccountChangesTest, AChildWhoIsAddedOnTwoDevicesIsThereOnce) {
    const auto add = [&](const char* guid, const char* name, bool seesNamesake = false) {
        const NewChild child{
            .childsGuid = guid, .name = name, .age = "4", .gender = "male", .hasNamesake = seesNamesake};
        return Finish(AccountChanges::AddChild(child));
    };
    LogInOn({"phone", "tablet"});
    Finish(Users().DeleteChild(Jonas));
    StartOn("phone");
    GoOffline(true);
    add("ida", "Ida");
    GoOffline(false);
    StartOn("tablet");
    EXPECT_TRUE(add("another", "ida").data);
    for (const char* device : {"phone", "tablet"}) {
        StartOn(device);
        Finish(Users().SyncUserWithServer());
        Frames(60);
        EXPECT_EQ(Stored().children.size(), 2u) << device;
    }
    EXPECT_TRUE(add("namesake", "Ida", true).data) << "who sees her, and adds another one, means a sister";
    EXPECT_EQ(Stored().children.size(), 3u);

    add("tom", "Tom");
    StartOn("phone"); // which hasn't heard of him
    EXPECT_EQ(add("other", "Tom").data->childsId, "tom");
    AccountChanges::KeepNewChild({.childsGuid = "third", .name = "Tom", .age = "4"});
    Finish(Users().SyncUserWithServer()); // before onboarding's last page closes
    Frames(60);
    EXPECT_EQ(add("third", "Tom").data->childsId, "tom");
    EXPECT_EQ(Stored().children.size(), 4u);
}

TEST_F(AccountChangesTest, AClassCodeIsNotLostIfAnotherDeviceWasQuickerToAddTheChild) {
    NewChild ida{.childsGuid = "ida", .name = "Ida", .age = "4", .gender = "female"};
    LogInOn({"phone", "tablet"});
    StartOn("phone");
    Finish(AccountChanges::AddChild(ida));
    StartOn("tablet");
    ida.childsGuid = "another";
    ida.classCode = "OTTERS01";
    server.Control("misbehave", R"({"call": "use-class-code", "status": 503})");
    EXPECT_FALSE(Finish(AccountChanges::AddChild(ida)).Successful());
    server.Control("behave");
    Finish(Users().SyncUserWithServer());
    Frames(60);
    EXPECT_GT(Child("ida").teacherId, 0);
}

// The phone hasn't heard that the server has him.
TEST_F(AccountChangesTest, ADeletedChildDoesNotComeBack) {
    const NewChild tom{.childsGuid = "tom", .name = "Tom", .age = "4", .gender = "male"};
    LogInOn({"phone", "tablet"});
    StartOn("phone");
    server.Control("misbehave", R"({"cut": true})");
    Finish(AccountChanges::AddChild(tom));
    server.Control("behave");
    StartOn("tablet");
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(Finish(Users().DeleteChild("tom"))->Successful());
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    Frames(60);
    EXPECT_EQ(Stored().children.size(), 2u);
}

TEST_F(AccountChangesTest, AKeptChildThatTheServerRefusesIsToldOnce) {
    LogIn();
    std::string told;
    const auto listening = AccountChanges::KeptChildRefused.Add(
        [&](const std::string& name, const QvApiOutcome&) { told += name; });
    AccountChanges::KeepNewChild({.childsGuid = "ida", .name = "Ida", .age = "4", .gender = "female"});
    server.Control("misbehave", R"({"call": "add-child", "errors": ["maxChildren"]})");
    for (int sync : {1, 2}) {
        EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success) << sync;
        Frames(60);
    }
    AccountChanges::KeptChildRefused.Remove(listening);
    EXPECT_EQ(told, "Ida");
}

// Each answer takes longer than a form would wait for one.
TEST_F(AccountChangesTest, ANameFromOnboardingReachesTheServerOnASlowLine) {
    LogIn();
    ChildModel nameless = Child(Mila);
    nameless.childsName = ChildModel::DefaultChildName;
    Finish(QvApiManager::UpdateChild(nameless));
    server.Control("misbehave", R"({"slow": 12000})");
    Finish(Users().SyncUserWithServer());
    Seconds(30);
    server.Control("behave");
    EXPECT_EQ(Finish(QvApi::OpenAppSync()).data->children[0]->childsName, "Mila");
}
