#include "app/base/PrefsUtil.h"
#include "app/user/AccountChanges.h"
#include "app/user/QvApiManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "tests/app/user/AccountTest.h"

#include <functional>
#include <map>

using SyncTest = AccountTest;

TEST_F(SyncTest, TwoDevicesThatPlayInTurnEndWithTheFurthestProgress) {
    using namespace std::chrono_literals;
    const auto start = Clock::Now();
    LogInOn({"tablet", "phone"});
    std::map<std::string, int> furthest = {{Mila, 12}, {Jonas, 0}};
    for (int turn = 0; turn < 60; ++turn) {
        const bool isPhone = Random::Range(0, 2) == 1;
        StartOn(isPhone ? "phone" : "tablet");
        Clock::SetNow(start + turn * 1min - (isPhone ? 24h : 0h)); // the phone's clock is wrong
        SetOffline(Random::Range(0, 3) > 0);
        Finish(Users().SyncUserWithServer());
        const char* id = Random::Range(0, 2) == 1 ? Mila : Jonas;
        Users().EquipChild(id);
        if (Random::Range(0, 2) == 1) {
            Finish(Users().SetCurrentTaskIndex(Random::Range(1, 6)));
        } else {
            Finish(Users().SetLessonComplete(Child(id).CurrentLessonIndex()));
            furthest[id] = std::max(furthest[id], Child(id).CurrentLessonIndex());
        }
    }
    std::map<std::string, std::vector<std::pair<int, int>>> places;
    for (const char* device : {"tablet", "phone", "tablet", "phone"}) {
        StartOn(device);
        EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success);
        ASSERT_EQ(Users().Children().size(), 2u);
        places[device].clear();
        for (auto& child : Users().Children()) places[device].push_back(Place(*child));
    }
    EXPECT_EQ(places["tablet"], places["phone"]);
    for (auto& [id, lesson] : furthest) EXPECT_EQ(Child(id.c_str()).CurrentLessonIndex(), lesson);
}

TEST_F(SyncTest, TheBetterCopyOfAChildCounts) {
    LogIn();
    const int latest = 6;
    const struct {
        LessonPlace known;              // her place on the server when this device last synced
        std::vector<LessonPlace> since; // changes made on this device since then
        const char* server;             // the server's record; lesson 10, task 1 unless specified
        LessonPlace expected;
        bool isTold;
    } cases[] = {
        {{10, 1}, {{12, 3}}, R"("curriculumVersion": 6)", {12, 3}, true},
        {{10, 1}, {{10, 3}}, R"("curriculumVersion": 6)", {10, 3}, true},
        {{9, 0}, {{9, 3}}, R"("curriculumVersion": 6)", {10, 1}, false},
        {{10, 1}, {{10, 0}}, R"("curriculumVersion": 6)", {10, 0}, true},
        {{10, 0}, {{4, 2}}, R"("curriculumVersion": 6)", {4, 2}, true},
        {{10, 3}, {}, R"("curriculumVersion": 6)", {10, 1}, false},           // moved back on another device
        {{13, 2}, {{13, 3}}, R"("curriculumVersion": 6)", {10, 1}, false},    // same here
        {{13, 2}, {{4, 0}}, R"("curriculumVersion": 6)", {4, 0}, true},       // moved back on both
        {{10, 1}, {}, R"("lastLessonCompletedStamp": 1000)", {10, 1}, false}, // gets the device's version
        {{12, 3}, {}, R"("lastLessonCompletedStamp": 900)", {12, 3}, true},   // restored from a backup
        {{9, 3}, {}, R"("lastLessonCompletedStamp": 1000)", {10, 1}, true},   // further along in a class
        {{0, 0}, {{12, 3}}, R"("curriculumVersion": 6)", {12, 3}, true},
        {{0, 0}, {{3, 3}}, R"("curriculumVersion": 5, "currentLessonIndex": 66)", {68, 0}, true},
        {{0, 0}, {{68, 3}}, R"("curriculumVersion": 5, "currentLessonIndex": 66)", {68, 3}, true},
    };
    for (auto& one : cases) {
        const int index = int(&one - cases);
        ChildModel& child = Child(Mila);
        child.SetCurriculumVersion(latest);
        child.SetCurrentLessonIndex(one.known.lesson);
        child.SetCurrentTaskIndex(one.known.task);
        child.lastSeenOnServer = {one.known, child.LastLessonCompletedStamp()};
        const std::string stamp =
            fmt::format(R"(, "lastLessonCompletedStamp": {})", child.LastLessonCompletedStamp() + 1);
        child.SetLastCompletedLessonToNow();
        child.SetLastCompletedLessonToNow();
        for (const LessonPlace place : one.since) child.MoveTo(place);
        const size_t callsBefore = server.Control("calls").size();
        const int64_t stampBefore = child.LastLessonCompletedStamp();
        SyncFindsMila(std::string(R"("currentLessonIndex": 10, "currentTaskIndex": 1, )") + one.server +
                      (strstr(one.server, "Stamp") ? "" : stamp));
        Finish(Users().SyncUserWithServer());
        EXPECT_EQ(child.Place(), one.expected) << index;
        EXPECT_EQ(child.CurriculumVersion(), latest) << index;
        EXPECT_GE(child.LastLessonCompletedStamp(), stampBefore) << index;
        const std::string calls = server.Control("calls").substr(callsBefore);
        EXPECT_EQ(calls.find("currentLessonIndex") != std::string::npos, one.isTold) << index;
    }
}

// Mila is at lesson 12, task 2, and both devices know it. They only get updates when they sync or make a
// change.
TEST_F(SyncTest, ProgressGoesBackOnlyIfSomebodyHasChosenThat) {
    const auto place = [this](int number) { return [=, this] { Finish(Users().PlaceChild(Mila, number)); }; };
    const auto doTask = [this](int next) { return [=, this] { Finish(Users().SetCurrentTaskIndex(next)); }; };
    const auto restart = doTask(0);
    const auto finishLessons = [this](int count) {
        return [=, this] {
            for (int i = 0; i < count; ++i)
                Finish(Users().SetLessonComplete(Child(Mila).CurrentLessonIndex()));
        };
    };
    const auto restoreServer = [this] { // the backup has Mila at an early lesson
        const auto early = std::make_shared<ChildModel>();
        early->childsId = Mila;
        early->SetCurrentLessonIndex(5);
        Finish(QvApi::UpdateLessonProgress(early));
        Finish(Users().SyncUserWithServer());
    };
    const auto readGuide = [this] { // guides are sent along with her progress
        Finish(Users().SetUnlockedGrownupGuideTasks({GrownupGuideTaskType::Books}));
        Finish(Users().SetUnlockedGrownupGuideTasks({}));
    };
    const auto leaveOlderFile = [] { // older app versions stored neither of these places
        Child(Mila).lastSeenOnServer = Child(Mila).lastSent = {};
        Users().SaveUser();
    };
    struct Step {
        const char* device;
        std::function<void()> act;
        bool isOffline = false;
    };
    const struct {
        const char* story;
        std::vector<Step> steps;
        LessonPlace end;
    } cases[] = {
        {"a task brings no old placement back",
         {{"phone", place(11)}, {"tablet", place(32)}, {"tablet", finishLessons(3)}, {"phone", doTask(1)}},
         {34, 0}},
        {"back to the lesson at which she was placed before",
         {{"phone", place(11)}, {"phone", finishLessons(4)}, {"phone", place(11)}},
         {10, 0}},
        {"placed forward, but she is further",
         {{"tablet", finishLessons(10)}, {"phone", place(15)}},
         {22, 0}},
        {"placed forward without a network, but she is further",
         {{"phone", place(15), true}, {"tablet", finishLessons(10)}},
         {22, 0}},
        {"placed back without a network, and a lesson done there",
         {{"phone", place(3), true}, {"phone", finishLessons(1), true}},
         {3, 0}},
        {"placed back, while a task of the old lesson was open elsewhere",
         {{"phone", place(3)}, {"tablet", doTask(3), true}},
         {2, 0}},
        {"the same, told in the other order", {{"phone", place(3), true}, {"tablet", doTask(3)}}, {2, 0}},
        {"placed back, while a whole lesson was done elsewhere",
         {{"phone", place(3)}, {"tablet", finishLessons(1)}},
         {13, 0}},
        {"the same, told in the other order",
         {{"phone", place(3), true}, {"tablet", finishLessons(1)}},
         {13, 0}},
        {"an earlier task done elsewhere", {{"tablet", doTask(5)}, {"phone", doTask(3)}}, {12, 5}},
        {"a lesson begun again", {{"tablet", doTask(5)}, {"tablet", restart}}, {12, 0}},
        {"taken to the beginning of the lesson in which she is",
         {{"tablet",
           [] {
               Child(Mila).ForceSetCurrentLessonIndex(12);
               Users().SaveUser();
           }}},
         {12, 0}},
        {"placed back without a network, and the lesson begun anew elsewhere",
         {{"phone", place(3), true}, {"tablet", restart}},
         {12, 0}},
        {"placed back, and the lesson begun anew elsewhere without a network",
         {{"phone", place(3)}, {"tablet", restart, true}},
         {12, 0}},
        {"taken back without a network, and elsewhere, later, to where she was, and a task done there since",
         {{"phone", place(3), true},
          {"tablet", finishLessons(2)},
          {"tablet", place(13)},
          {"tablet", doTask(1)}},
         {12, 1}},
        {"an old restart, told after newer tasks",
         {{"phone", restart, true}, {"tablet", doTask(7)}},
         {12, 7}},
        {"a restored server that first hears of an earlier place",
         {{"tablet", finishLessons(5)}, {"phone", restoreServer}},
         {17, 0}},
        {"lessons done without a network after an update",
         {{"tablet", leaveOlderFile}, {"tablet", finishLessons(3), true}, {"phone", readGuide}},
         {15, 0}},
        {"placed back without a network after an update",
         {{"tablet", leaveOlderFile}, {"tablet", place(4), true}},
         {3, 0}},
        {"lessons that an older app hasn't told",
         {{"tablet", finishLessons(3), true}, {"tablet", leaveOlderFile, true}},
         {15, 0}},
        {"the same, and tasks done on both devices after the update",
         {{"tablet", finishLessons(3), true},
          {"tablet", leaveOlderFile, true},
          {"tablet", doTask(1), true},
          {"phone", doTask(3)},
          {"tablet", doTask(2)}},
         {15, 2}},
        {"lessons that an older app hasn't told, but placed back elsewhere since",
         {{"tablet", finishLessons(3), true}, {"tablet", leaveOlderFile, true}, {"phone", place(4)}},
         {3, 0}},
        {"a lesson that an older app hasn't told, while an updated one tells a task before it anew",
         {{"tablet", leaveOlderFile},
          {"phone", doTask(3)},
          {"phone", finishLessons(1), true},
          {"phone", leaveOlderFile, true},
          {"tablet", doTask(3), true}},
         {13, 0}},
    };
    LogInOn({"tablet", "phone"});
    auto now = Clock::Now();
    for (auto& one : cases) {
        StartOn("phone");
        Finish(QvApiManager::ResetChild(Mila));
        Finish(Users().SyncUserWithServer());
        Finish(Users().SetLessonComplete(11));
        Finish(Users().SetCurrentTaskIndex(2));
        StartOn("tablet");
        Finish(Users().SyncUserWithServer());
        for (auto& step : one.steps) {
            StartOn(step.device);
            Clock::SetNow(now += std::chrono::minutes(1));
            SetOffline(step.isOffline);
            step.act();
            SetOffline(false);
        }
        for (const char* device : {"tablet", "phone", "tablet"}) {
            StartOn(device);
            Clock::SetNow(now);
            Finish(Users().SyncUserWithServer());
        }
        EXPECT_EQ(Child(Mila).Place(), one.end) << one.story;
        StartOn("phone");
        EXPECT_EQ(Child(Mila).Place(), one.end) << one.story << ", on the phone";
    }
}

// The server received the report, but its answer was lost.
TEST_F(SyncTest, ALessonBeginsAgainThoughAnAnswerWasLost) {
    LogIn();
    BreakNextCall("lesson-complete", R"("cut": true)");
    Finish(Users().SetCurrentTaskIndex(4));
    Finish(Users().SetCurrentTaskIndex(0));
    EXPECT_EQ(PlaceOnServer(Mila), std::pair(12, 0));
    EXPECT_EQ(Place(Child(Mila)), std::pair(12, 0));
}

TEST_F(SyncTest, ATaskThatIsDoneWhileTheOneBeforeIsReportedReachesTheServer) {
    LogIn();
    BreakNextCall("lesson-complete", R"("delay": 300)");
    const auto first = Users().SetCurrentTaskIndex(3);
    AwaitBrokenCall();
    BreakNextCall("open-app-sync", R"("delay": 1000)");
    const auto second = Users().SetCurrentTaskIndex(4);
    Finish(first);
    Finish(second);
    EXPECT_EQ(PlaceOnServer(Mila), std::pair(12, 4));
}

TEST_F(SyncTest, AChildThatWasResetElsewhereStartsOver) {
    LogIn();
    PrefsUtil::RecordChildCompletedSuggestedActivity(Mila, 1);
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 1));
    TemporaryData().PendingSuggestedActivityIndex = 1;
    SyncFindsMila(
        R"("currentLessonIndex": 0, "curriculumVersion": 6, "lastLessonCompletedStamp": 4000000000)");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Mila)), std::pair(0, 0));
    EXPECT_FALSE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 1))
        << "another lesson suggests other things";
    EXPECT_EQ(TemporaryData().PendingSuggestedActivityIndex, -1) << "a star would land on one of them";
}

TEST_F(SyncTest, WhatHappensDuringASyncStays) {
    LogIn();
    BreakNextCall("open-app-sync", R"("delay": 60000)");
    const auto sync = Users().SyncUserWithServer();
    AwaitBrokenCall();
    const auto mila = Users().GetChildById(Mila);
    Users().SetLessonComplete(12).Forget();
    const auto added = Finish(QvApi::AddChild(1, "4", "male", "Ole", "")).data.value();
    Users().AddChild(std::make_shared<ChildModel>(added));
    Users().EquipChild(added.childsId);
    server.Control("behave");
    EXPECT_EQ(Finish(sync), ResponseStatus::Unknown);
    EXPECT_EQ(Users().CurrentChild()->childsName, "Ole");
    EXPECT_EQ(Child(Mila).CurrentLessonIndex(), 13);
    EXPECT_EQ(PlaceOnServer(Mila), std::pair(13, 0));
    EXPECT_EQ(Users().GetChildById(Mila), mila) << "other code may hold this object";

    BreakNextCall("open-app-sync", R"("delay": 60000)");
    const auto older = Users().SyncUserWithServer();
    AwaitBrokenCall();
    EXPECT_TRUE(Finish(AccountChanges::JoinClass(Jonas, "HERONS01")).Successful());
    server.Control("behave");
    Finish(older);
    EXPECT_EQ(Child(Jonas).childsClassCode, "HERONS01");

    BreakNextCall("open-app-sync", R"("delay": 60000)");
    const auto late = Users().SyncUserWithServer();
    AwaitBrokenCall();
    Users().Logout();
    server.Control("behave");
    EXPECT_EQ(Finish(late), ResponseStatus::Unknown);
    EXPECT_EQ(Users().Grownup().GrownupId(), -1);
    EXPECT_EQ(Users().Children().size(), 1u);
}

TEST_F(SyncTest, AnswersOfAllKindsLeaveTheFamilyWhole) {
    LogIn();
    const std::pair<const char*, ResponseStatus> cases[] = {
        {R"({"status": 503})", ResponseStatus::ConnectionError},
        {R"({"cut": true})", ResponseStatus::ConnectionError},
        {R"({"body": "<html>"})", ResponseStatus::Unknown},
        {R"({"body": ""})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success"}})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success", "data": {"children": "none"}}})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success", "data": {"email": "robin@family.example", "children": []}}})",
         ResponseStatus::Success},
        {R"({"errors": ["maxChildren"]})", ResponseStatus::Error},
    };
    for (auto& [fault, status] : cases) {
        server.Control("misbehave", fault);
        EXPECT_EQ(Finish(Users().SyncUserWithServer()), status) << fault;
        server.Control("behave");
        EXPECT_EQ(Stored().children.size(), 2u) << fault;
        EXPECT_TRUE(Stored().IsSignupComplete()) << fault;
        EXPECT_EQ(Stored().emailAddr, "robin@family.example") << fault;
    }
    SetOffline(true);
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::ConnectionError);
    SetOffline(false);

    server.Control("misbehave", R"({"errors": ["invalidGrownupCredentials"]})");
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Error);
    EXPECT_EQ(Stored().GrownupId(), -1);
    EXPECT_TRUE(PrefsUtil::HasExplicitlyLoggedOut());
}

TEST_F(SyncTest, ProgressThatTheServerMissedOutlivesALogout) {
    LogIn();
    SetOffline(true);
    Finish(Users().SetLessonComplete(14));
    Users().Logout();
    StartOn("tablet");
    SetOffline(false);
    LogIn();
    EXPECT_EQ(Child(Mila).CurrentLessonIndex(), 15);
    Frames(60);
    EXPECT_EQ(PlaceOnServer(Mila), std::pair(15, 0));
}

TEST_F(SyncTest, AFamilyThatSignsUpTakesNothingOverFromATeacher) {
    LogInTeacher();
    const std::string guid = Users().Grownup().grownupGuid;
    SignUpWithoutAddress();
    EXPECT_FALSE(Users().IsTeacher());
    EXPECT_EQ(Stored().pin + Stored().teacherName + Stored().emailAddr, "");
    EXPECT_EQ(Stored().grownupGuid, guid) << "the sign-up has sent it";
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success);
}

// Without its preferences, a device loses its id, by which the server knows the family.
TEST_F(SyncTest, AFamilyStaysThoughItsDeviceIsUnknown) {
    const struct {
        const char* trouble;
        ResponseStatus status;
        bool stays;
    } cases[] = {
        {R"("call": "grownup/login", "cut": true)", ResponseStatus::ConnectionError, true},
        {R"("call": "grownup/login", "status": 503)", ResponseStatus::ConnectionError, true},
        {R"("call": "grownup/login", "errors": ["unknown"])", ResponseStatus::Error, true},
        {R"("call": "none")", ResponseStatus::Success, true},
        {R"("errors": ["invalidGrownupCredentials"])", ResponseStatus::Error, false},
    };
    for (const bool hasAddress : {true, false}) {
        if (hasAddress)
            LogIn();
        else
            SignUpWithoutAddress();
        const int id = Users().Grownup().GrownupId();
        for (auto& [trouble, status, stays] : cases) {
            SimulatedDevice::I().id = NewGuid();
            server.Control("misbehave", fmt::format("{{{}}}", trouble));
            EXPECT_EQ(Finish(Users().SyncUserWithServer()), status) << trouble;
            server.Control("behave");
            // A family without an email address couldn't log in again.
            EXPECT_EQ(Stored().GrownupId(), stays || !hasAddress ? id : -1) << trouble;
        }
    }
}

// There's no other way to restore a family without an email address.
TEST_F(SyncTest, TheNextLoginIsKeptAtOnce) {
    SignUpWithoutAddress();
    SimulatedDevice::I().id = NewGuid();
    BreakNextCall("grownup/login",
                  R"("body": {"status": "success", "data": {"grownupId": 1, "loginHash": "next"}})");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Stored().loginHash, "next");
}

TEST_F(SyncTest, TheLastChildStays) {
    LogInOn({"phone", "tablet"});
    server.Control("misbehave", R"({"call": "archive-child", "delay": 300})");
    const auto first = Users().DeleteChild(Mila), second = Users().DeleteChild(Jonas);
    const bool hasFirstWorked = Finish(first)->Successful(); // the requests may arrive in either order
    EXPECT_NE(hasFirstWorked, Finish(second)->Successful());
    ASSERT_EQ(Stored().children.size(), 1u);
    const std::string last = Stored().children.front()->childsId;
    StartOn("phone"); // the phone still knows both children
    EXPECT_FALSE(Finish(Users().DeleteChild(last))->Successful());
    EXPECT_EQ(Stored().children.size(), 2u);
}

TEST_F(SyncTest, ChildrenComeAndGoOnBothDevices) {
    LogInOn({"phone", "tablet"});
    server.Control("misbehave", R"({"cut": true})");
    EXPECT_FALSE(Finish(Users().DeleteChild(Mila))->Successful());
    EXPECT_EQ(Users().Children().size(), 2u);
    server.Control("behave");
    EXPECT_TRUE(Finish(Users().DeleteChild(Mila))->Successful()) << "only the answer was lost";
    EXPECT_EQ(Users().CurrentChild()->childsId, Jonas);
    EXPECT_FALSE(Finish(Users().DeleteChild(Jonas)));
    EXPECT_EQ(Stored().children.size(), 1u);

    const auto added = Finish(QvApi::AddChild(1, "4", "male", "Ole", ""));
    Finish(Users().SyncUserWithServer()); // syncs before the page has added the child
    Users().AddChild(std::make_shared<ChildModel>(*added.data));
    Users().EquipChild(added.data->childsId);
    EXPECT_EQ(Stored().children.size(), 2u);
    StartOn("phone");
    EXPECT_EQ(Users().Children().size(), 2u);
    Finish(Users().SyncUserWithServer());
    ASSERT_EQ(Users().Children().size(), 2u);
    EXPECT_EQ(Users().CurrentChild()->childsId, Jonas);
    EXPECT_EQ(Users().Children()[1]->childsName, "Ole");
}

TEST_F(SyncTest, GuidesThatWereReadWithoutANetworkAreReportedWithTheNextTask) {
    using enum GrownupGuideTaskType;
    LogInOn({"phone", "tablet"});
    StartOn("phone");
    SetOffline(true);
    Finish(Users().SetGrownupGuideTaskComplete(Books));
    SetOffline(false);
    Finish(Users().SetCurrentTaskIndex(3));
    StartOn("tablet");
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(Users().Grownup().CompletedGrownupGuides.contains(Books));
}

// The tablet reports a lesson after the phone's last sync, but before the phone reports the guide.
TEST_F(SyncTest, AGuideDoesNotTakeBackAChildWhoGotFurtherOnAnotherDevice) {
    LogInOn({"phone", "tablet"});
    Clock::SetNow({}); // a wrong clock, to get the lowest possible stamp for the lesson
    Finish(Users().SetLessonComplete(12));
    StartOn("phone");
    SyncFindsMila(
        R"("currentLessonIndex": 12, "currentTaskIndex": 2, "lastLessonCompletedStamp": 1700000000)");
    Finish(Users().SetGrownupGuideTaskComplete(GrownupGuideTaskType::Books));
    StartOn("tablet");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Mila)), std::pair(13, 0));
}

// A newer app may have its lessons in a different order.
TEST_F(SyncTest, AGuideDoesNotTakeBackAChildSavedByANewerApp) {
    LogIn();
    SyncFindsMila(R"("currentLessonIndex": 30, "curriculumVersion": 7)");
    Finish(Users().SetGrownupGuideTaskComplete(GrownupGuideTaskType::Books));
    EXPECT_THAT(server.Control("calls"), testing::Not(testing::HasSubstr("lesson-complete")));
}
