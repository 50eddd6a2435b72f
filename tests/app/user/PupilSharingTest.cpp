#include "app/user/PupilSharing.h"
#include "app/user/AccountChanges.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "tests/app/user/AccountTest.h"

#include <algorithm>
#include <map>

using testing::HasSubstr;

class PupilSharingTest : public AccountTest {
protected:
    std::vector<TeacherChild> Pupils() { return Finish(QvApi::TeacherAdminGetChildren()).data->children; }
    void Play(const TeacherChild& pupil) {
        const auto child = Finish(QvApi::TeacherSwitchChild(pupil.childsId, pupil.userId)).data.value();
        Users().LoginRemoteGrownup({.emailAddr = "kim@school.example",
                                    .children = {std::make_shared<ChildModel>(child)},
                                    .teacherId = 1003,
                                    .pin = "246810"});
    }
    void CompleteWithoutNetwork(int lesson) {
        GoOffline(true);
        Finish(Users().SetLessonComplete(lesson));
        GoOffline(false);
    }
    // As the page with the classes does each time it has them.
    std::vector<int> ShareAll() {
        Finish(PupilSharing::I().TellOfListed(Pupils()));
        std::vector<int> lessons;
        for (auto& pupil : Pupils()) lessons.push_back(pupil.currentLessonIndex);
        return lessons;
    }
};

TEST_F(PupilSharingTest, WhatPupilsDidWithoutANetworkReachesTheServerWhoeverPlaysNext) {
    LogInTeacher();
    const auto pupils = Pupils(); // in lessons 24, 3 and 0
    for (const size_t i : {1, 2}) {
        Play(pupils[i]);
        CompleteWithoutNetwork(pupils[i].currentLessonIndex + 1);
    }
    StartOn("tablet");
    LogInTeacher();
    server.Control("misbehave", R"({"call": "open-app-sync", "times": 1, "status": 503})");
    server.Control("misbehave", R"({"call": "lesson-complete", "times": 1, "status": 503})");
    EXPECT_EQ(ShareAll(), (std::vector{24, 5, 2})) << "it tries again by itself";

    // Ben is placed back on another device: no task that he did before brings him forward again.
    Play(pupils[1]);
    GoOffline(true);
    Finish(Users().SetCurrentTaskIndex(3));
    GoOffline(false);
    Play(pupils[0]);
    StartOn("phone");
    LogInTeacher();
    Play(pupils[1]);
    Finish(Users().PlaceChild(pupils[1].childsId, 2));
    StartOn("tablet");
    for (int visit : {1, 2}) EXPECT_EQ(ShareAll(), (std::vector{24, 1, 2})) << visit;
}

// The family takes the pupil's place in the class with the code, while Ben plays on the class's tablet.
TEST_F(PupilSharingTest, AClassGoesOnWithAPupilWhoseFamilyHasJoinedAtHome) {
    LogInTeacher();
    Play(Pupils()[1]);
    Users().CurrentChild()->SetLessonToReward(3);
    StartOn("phone");
    LogIn();
    EXPECT_TRUE(Finish(AccountChanges::JoinClass(Jonas, "OTTERS02")).Successful());

    StartOn("tablet");
    const ChildHandle shown = Users().CurrentChild();
    bool hasLeft = false;
    UserManager::PupilLeftClass.Add([&](const ChildModel&) { hasLeft = true; });
    Finish(Users().SetLessonComplete(3));
    UserManager::PupilLeftClass.Clear();
    EXPECT_FALSE(hasLeft);
    EXPECT_EQ(shown->childsId, Jonas) << "an open lesson holds this very object";
    EXPECT_TRUE(shown->ShouldRewardCompletedLesson()) << "his gifts are still closed";
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Jonas)), std::pair(4, 0));
}

// The same, but the class's list doesn't come, which tells who Ben is by now.
TEST_F(PupilSharingTest, WhatAPupilDidWhoHasLeftTheClassIsToldOnceThePupilIsFoundAgain) {
    LogInTeacher();
    Play(Pupils()[1]);
    const std::string ben = Users().CurrentChild()->childsId;
    StartOn("phone");
    LogIn();
    EXPECT_TRUE(Finish(AccountChanges::JoinClass(Jonas, "OTTERS02")).Successful());

    StartOn("tablet");
    std::string left;
    UserManager::PupilLeftClass.Add([&](const ChildModel& pupil) { left += pupil.childsId; });
    UnsyncedDataPersistence::SetGameLevelCompleted(ben, "WordBuilding", 2);
    server.Control("misbehave", R"({"call": "teacher/children", "status": 503})");
    Finish(Users().SetLessonComplete(3));
    server.Control("behave");
    UserManager::PupilLeftClass.Clear();
    EXPECT_THAT(left, HasSubstr(ben));
    const size_t callsBefore = server.Control("calls").size();
    Seconds(60);
    EXPECT_EQ(server.Control("calls").size(), callsBefore) << "the server doesn't know this pupil";

    Finish(PupilSharing::I().TellOfListed(Pupils()));
    Play(Pupils()[0]);
    Finish(PupilSharing::I().TellOfListed(Pupils()));
    EXPECT_FALSE(UnsyncedDataPersistence::GetProgressOfAbsent(ben)) << "it would be asked for at each start";
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Jonas)), std::pair(4, 0));
    EXPECT_TRUE(UnsyncedDataPersistence::IsGameLevelCompleted(Jonas, "WordBuilding", 2));
}

TEST_F(PupilSharingTest, AClassAlsoGoesOnWithAPupilOfWhomTheFamilyHasToldLittle) {
    LogInTeacher();
    Play(Pupils()[1]);
    StartOn("phone");
    const auto joined = Finish(QvApi::FtueSignup({.childsName = "Ben",
                                                  .childsGuid = "ben at home",
                                                  .email = "lou@home.example",
                                                  .childsClassCode = "OTTERS02"}));
    ASSERT_TRUE(joined.Successful());
    StartOn("tablet");
    const std::string gender = Users().CurrentChild()->childsGender;
    Finish(Users().SetLessonComplete(3));
    EXPECT_EQ(Users().CurrentChild()->childsId, "ben at home");
    EXPECT_EQ(Users().CurrentChild()->childsGender, gender);
}

TEST_F(PupilSharingTest, WhatAPupilDidWithoutANetworkCountsThoughTheFamilyHasJoinedMeanwhile) {
    LogInTeacher();
    Play(Pupils()[1]);
    CompleteWithoutNetwork(3);
    StartOn("phone");
    LogIn();
    EXPECT_TRUE(Finish(AccountChanges::JoinClass(Jonas, "OTTERS02")).Successful());

    StartOn("tablet");
    const auto pupils = Pupils();
    const auto ben = std::ranges::find(pupils, Jonas, &TeacherChild::childsId);
    ASSERT_NE(ben, pupils.end());
    Play(*ben);
    EXPECT_EQ(Place(Child(Jonas)), std::pair(4, 0));
    Play(*std::ranges::find_if(pupils, [](auto& pupil) { return pupil.childsId != Jonas; }));
    ShareAll();
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Jonas)), std::pair(4, 0));
}

TEST_F(PupilSharingTest, ALateRefusalIsNotBlamedOnThePupilWhoWasChosenMeanwhile) {
    LogInTeacher();
    const auto pupils = Pupils();
    Play(pupils[1]);
    Finish(Users().SyncUserWithServer());
    std::string left;
    UserManager::PupilLeftClass.Add([&](const ChildModel& pupil) { left += pupil.childsId; });
    server.Control("misbehave",
                   R"({"call": "open-app-sync", "times": 1, "delay": 3000, "errors": ["doesNotExist"]})");
    const TaskHandle sync = Users().SyncUserWithServer();
    TaskHandle(sync).Forget();
    Seconds(1);
    Play(pupils[0]);
    Seconds(5);
    EXPECT_EQ(left, "");

    Users().Grownup().currentChildId.clear(); // the classes are open
    server.Control("misbehave", R"({"call": "open-app-sync", "times": 1, "errors": ["doesNotExist"]})");
    Finish(Users().SyncUserWithServer());
    UserManager::PupilLeftClass.Clear();
    EXPECT_EQ(left, pupils[0].childsId);
}

// It stood in one value for all children, which didn't say whose pupils they were.
TEST_F(PupilSharingTest, ProgressThatAnEarlierVersionHasKeptReachesTheServer) {
    LogInTeacher();
    const auto ada = std::make_shared<ChildModel>(), ben = std::make_shared<ChildModel>();
    ada->childsId = Pupils()[0].childsId;
    ada->SetCurrentLessonIndex(20); // taken back
    ada->placementLessonIndex = 21;
    ben->childsId = Pupils()[1].childsId;
    ben->SetCurrentLessonIndex(5);
    UnsyncedDataPersistence::SetProgressOfAbsent(*ben); // before somebody went back to that version
    ben->SetCurrentLessonIndex(6);
    Preferences::Set("Unsynced_ProgressOfAbsent",
                     std::map<std::string, std::shared_ptr<ChildModel>>{
                         {ada->childsId, ada}, {ben->childsId, ben}, {Mila, ben}});
    Preferences::Set("Unsynced_ServerLessonIndexes", std::map<std::string, int>{{ada->childsId, 24}});
    server.Control("misbehave", R"({"call": "open-app-sync", "times": 1, "status": 503})");
    EXPECT_EQ(ShareAll(), (std::vector{20, 6, 0}));
    EXPECT_TRUE(UnsyncedDataPersistence::GetProgressOfAbsent(Mila));
}

TEST_F(PupilSharingTest, StarsOfAPupilOutliveALogoutWhileTheyAreTold) {
    LogInTeacher();
    const auto pupils = Pupils();
    Play(pupils[1]);
    const std::string ben = Users().CurrentChild()->childsId;
    GoOffline(true);
    UnsyncedDataPersistence::SetGameLevelCompleted(ben, "WordBuilding", 2);
    CompleteWithoutNetwork(3);
    Play(pupils[0]);
    Trouble("lesson-complete", R"("delay": 60000)");
    PupilSharing::I().TellWhatWasMissed().Forget();
    AwaitTrouble();
    Users().Logout();
    server.Control("behave");
    Seconds(1);
    LogInTeacher();
    Play(pupils[1]);
    EXPECT_TRUE(UnsyncedDataPersistence::IsGameLevelCompleted(ben, "WordBuilding", 2));
}

TEST_F(PupilSharingTest, OfFormerPupilsOnlyWhatTheServerHasMissedIsKept) {
    LogInTeacher();
    const auto pupils = Pupils();
    Play(pupils[1]);
    Play(pupils[2]);
    CompleteWithoutNetwork(0);
    Play(pupils[0]);
    const auto isKept = [&](size_t i) {
        return bool(UnsyncedDataPersistence::GetProgressOfAbsent(pupils[i].childsId));
    };
    EXPECT_TRUE(isKept(1) && isKept(2));
    GoOffline(true);
    const auto telling = PupilSharing::I().TellOfListed({pupils[0]});
    EXPECT_FALSE(isKept(1));
    EXPECT_TRUE(isKept(2));
}

TEST_F(PupilSharingTest, ARefusedPinIsNotSentAgainAndAgain) {
    LogInTeacher();
    const auto pupils = Pupils();
    Play(pupils[1]);
    CompleteWithoutNetwork(pupils[1].currentLessonIndex + 1);
    const auto share = [&] {
        const auto sharing = PupilSharing::I().TellOfListed(pupils);
        Seconds(5);
        return sharing.IsOver();
    };
    server.Control("misbehave", R"({"call": "open-app-sync", "errors": ["invalidPin"]})");
    EXPECT_TRUE(share()) << "of the pupil who plays";
    Play(pupils[0]);
    Users().Grownup().children.clear();
    EXPECT_TRUE(share()) << "of the others";
}

TEST_F(PupilSharingTest, PupilsTakeTurnsOnATeachersDevice) {
    LogInTeacher();
    const auto pupils = Pupils();
    const TeacherChild& noor = pupils.back(); // of whom the school has told no gender
    Play(noor);
    CompleteWithoutNetwork(0);
    EXPECT_EQ(Stored().children.at(0)->CurrentLessonIndex(), 1);
    Play(pupils.front());
    StartOn("tablet");
    Play(noor);
    EXPECT_EQ(Users().CurrentChild()->CurrentLessonIndex(), 1);

    server.Control("misbehave", R"({"times": 1, "body": {"status": "success", "data": {}}})");
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(Users().HasServerAccount());
}
