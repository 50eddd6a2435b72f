#include "app/base/PrefsUtil.h"
#include "app/user/AccountChanges.h"
#include "app/user/ExtraUserData.h"
#include "app/user/PupilSharing.h"
#include "app/user/QvApiManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "engine/store/Secrets.h"
#include "tests/app/user/FamilyTest.h"

using testing::HasSubstr;
using testing::Not;

class SyncTest : public FamilyTest {
protected:
    std::pair<int, int> PlaceOnServer(const char* id) {
        const auto reply = Finish(QvApi::OpenAppSync());
        for (auto& child : reply.data->children)
            if (child->childsId == id) return Place(*child);
        return {-1, -1};
    }
    // The next call of a kind goes wrong.
    void Trouble(const std::string& call, const std::string& how) {
        troubled = call;
        callsBefore = server.Control("calls").size();
        server.Control("misbehave", fmt::format(R"({{"call": "{}", "times": 1, {}}})", call, how));
    }
    void AwaitTrouble() {
        for (int frames = 0; server.Control("calls").find(troubled, callsBefore) == std::string::npos;
             ++frames) {
            ASSERT_LT(frames, 3600) << "nobody calls " << troubled;
            Frames(1);
        }
    }
    void SignUpWithoutAddress() {
        const auto signup = Finish(QvApi::FtueSignup(
            {.childsAge = "4", .childsGender = "male", .childsName = "Ole", .noEmail = true}));
        ASSERT_TRUE(signup.data) << signup.ListAllErrorTypes();
        secrets.insert(signup.data->loginHash);
        Users().LoginNewGrownup(*signup.data);
    }
    // What the server says at the next call of a kind.
    void Answer(const std::string& call, const std::string& members, const std::string& how = "") {
        Trouble(call, how + R"("body": {"status": "success", "data": {)" + members + "}}");
    }
    void SyncFindsMila(const std::string& members) {
        Answer("open-app-sync",
               fmt::format(R"("email": "robin@family.example", "children": [{{"childsId": "{}",
                                               "childsName": "Mila", "childsGender": "female", {}}}])",
                           Mila, members));
    }
    void LogInOn(const std::vector<const char*>& devices) {
        for (const char* device : devices) {
            StartOn(device);
            LogIn();
        }
    }

private:
    std::string troubled;
    size_t callsBefore = 0;
};

TEST_F(SyncTest, TwoDevicesThatPlayInTurnEndWithTheFurthestProgress) {
    using namespace std::chrono_literals;
    const auto start = Clock::Now();
    LogInOn({"tablet", "phone"});
    std::map<std::string, int> furthest = {{Mila, 12}, {Jonas, 0}};
    for (int turn = 0; turn < 60; ++turn) {
        const bool isPhone = Random::Range(0, 2) == 1;
        StartOn(isPhone ? "phone" : "tablet");
        Clock::SetNow(start + turn * 1min - (isPhone ? 24h : 0h)); // whose clock is wrong
        GoOffline(Random::Range(0, 3) > 0);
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

// The server knows nothing of the places from which a child was taken back.
TEST_F(SyncTest, TheBetterCopyOfAChildCounts) {
    LogIn();
    const int latest = 6;
    const struct {
        LessonPlace known;              // where this device has last heard that the server has her
        std::vector<LessonPlace> since; // what somebody has done or chosen here
        const char* server;             // lesson 10, task 1, unless it says otherwise
        LessonPlace expected;
        bool isTold;
    } cases[] = {
        {{10, 1}, {{12, 3}}, R"("curriculumVersion": 6)", {12, 3}, true},
        {{10, 1}, {{10, 3}}, R"("curriculumVersion": 6)", {10, 3}, true},
        {{9, 0}, {{9, 3}}, R"("curriculumVersion": 6)", {10, 1}, false},
        {{10, 1}, {{10, 0}}, R"("curriculumVersion": 6)", {10, 0}, true},
        {{10, 0}, {{4, 2}}, R"("curriculumVersion": 6)", {4, 2}, true},
        {{9, 5}, {{4, 2}}, R"("curriculumVersion": 6)", {10, 1}, false}, // has got beyond elsewhere
        {{10, 3}, {}, R"("curriculumVersion": 6)", {10, 1}, false},      // was taken back elsewhere
        {{13, 2}, {{13, 3}}, R"("curriculumVersion": 6)", {10, 1}, false},
        {{13, 2}, {{14, 0}}, R"("curriculumVersion": 6)", {14, 0}, true},
        {{13, 2}, {{4, 0}}, R"("curriculumVersion": 6)", {10, 1}, false},     // was taken back on both
        {{10, 1}, {{10, 1}}, R"("curriculumVersion": 6)", {10, 1}, true},     // was placed there
        {{10, 1}, {}, R"("lastLessonCompletedStamp": 1000)", {10, 1}, false}, // has the device's version
        {{}, {{3, 3}}, R"("curriculumVersion": 5, "currentLessonIndex": 66)", {68, 0}, true},
        {{}, {{68, 3}}, R"("curriculumVersion": 5, "currentLessonIndex": 66)", {68, 3}, true},
    };
    for (auto& one : cases) {
        const int index = int(&one - cases);
        ChildModel& child = Child(Mila);
        child.SetCurriculumVersion(latest);
        child.SetCurrentLessonIndex(one.known.lesson);
        child.SetCurrentTaskIndex(one.known.task);
        child.pathOnServer = {.now = one.known};
        for (const LessonPlace place : one.since) child.MoveTo(place);
        const size_t callsBefore = server.Control("calls").size();
        SyncFindsMila(std::string(R"("currentLessonIndex": 10, "currentTaskIndex": 1, )") + one.server);
        Finish(Users().SyncUserWithServer());
        EXPECT_EQ(child.Place(), one.expected) << index;
        EXPECT_EQ(child.CurriculumVersion(), latest) << index;
        const std::string calls = server.Control("calls").substr(callsBefore);
        EXPECT_EQ(calls.find("currentLessonIndex") != std::string::npos, one.isTold) << index;
    }
}

// Mila is at lesson 12, task 2, and both devices know it. Only whoever syncs or does something hears more.
TEST_F(SyncTest, ProgressGoesBackOnlyIfSomebodyHasChosenSo) {
    const auto place = [this](int number) { return [=, this] { Finish(Users().PlaceChild(Mila, number)); }; };
    const auto doTask = [this](int next) { return [=, this] { Finish(Users().SetCurrentTaskIndex(next)); }; };
    const auto restart = doTask(0);
    const auto finishLessons = [this](int count) {
        return [=, this] {
            for (int i = 0; i < count; ++i)
                Finish(Users().SetLessonComplete(Child(Mila).CurrentLessonIndex()));
        };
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
         {{"phone", place(3)}, {"tablet", doTask(3)}},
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
         {2, 0}},
        {"placed back, and the lesson begun anew elsewhere without a network",
         {{"phone", place(3)}, {"tablet", restart, true}},
         {2, 0}},
        {"taken back without a network, and elsewhere, later, to where she was",
         {{"phone", restart}, {"phone", place(3), true}, {"tablet", finishLessons(2)}, {"tablet", place(13)}},
         {12, 0}},
        {"the same, and a task done there since",
         {{"phone", place(3), true},
          {"tablet", finishLessons(2)},
          {"tablet", place(13)},
          {"tablet", doTask(1)}},
         {12, 1}},
        {"an old restart, told after newer tasks",
         {{"phone", restart, true}, {"tablet", doTask(7)}},
         {12, 7}},
    };
    LogInOn({"tablet", "phone"});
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
            GoOffline(step.isOffline);
            step.act();
            GoOffline(false);
        }
        for (const char* device : {"tablet", "phone", "tablet"}) {
            StartOn(device);
            Finish(Users().SyncUserWithServer());
        }
        EXPECT_EQ(Child(Mila).Place(), one.end) << one.story;
        StartOn("phone");
        EXPECT_EQ(Child(Mila).Place(), one.end) << one.story << ", on the phone";
    }
}

// An earlier version has kept elsewhere that the server had her at task 2 of lesson 12.
TEST_F(SyncTest, WhatWasDoneWithoutANetworkBeforeAnUpdateCountsAsAfterIt) {
    LogIn();
    const auto update = [&](LessonPlace place, int placement = -1) {
        Child(Mila).SetCurrentLessonIndex(place.lesson);
        Child(Mila).SetCurrentTaskIndex(place.task);
        Child(Mila).placementLessonIndex = placement;
        Child(Mila).TakeFromThisDevice({});
        Users().SaveUser();
        Preferences::Set("Unsynced_ServerLessonIndexes", std::map<std::string, int>{{Mila, 12}});
        Preferences::Set("Unsynced_ServerTaskIndexes", std::map<std::string, int>{{Mila, 2}});
        StartOn("tablet");
        Finish(Users().SyncUserWithServer());
        return PlaceOnServer(Mila);
    };
    EXPECT_EQ(update({8, 0}), std::pair(12, 2)) << "that version was ended between two files";
    EXPECT_EQ(update({2, 0}, 3), std::pair(2, 0)) << "a grown-up has taken her back";
    Finish(QvApiManager::ResetChild(Mila)); // on another device
    EXPECT_EQ(update({12, 5}), std::pair(0, 0)) << "one has taken her back elsewhere";
}

// The task was told, and only the answer got lost.
TEST_F(SyncTest, ALessonBeginsAgainThoughAnAnswerWasLost) {
    LogIn();
    Trouble("lesson-complete", R"("cut": true)");
    Finish(Users().SetCurrentTaskIndex(4));
    Finish(Users().SetCurrentTaskIndex(0));
    EXPECT_EQ(PlaceOnServer(Mila), std::pair(12, 0));
    EXPECT_EQ(Place(Child(Mila)), std::pair(12, 0));
}

TEST_F(SyncTest, AChildThatWasResetElsewhereBeginsAnew) {
    LogIn();
    PrefsUtil::RecordChildCompletedSuggestedActivity(Mila, 1);
    HandOver().PendingSuggestedActivityIndex = 2;
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 1));
    EXPECT_TRUE(HandOver().PendingSuggestedActivityIndex);
    SyncFindsMila(
        R"("currentLessonIndex": 0, "curriculumVersion": 6, "lastLessonCompletedStamp": 4000000000)");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Mila)), std::pair(0, 0));
    EXPECT_FALSE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 1))
        << "another lesson suggests other things";
    EXPECT_FALSE(HandOver().PendingSuggestedActivityIndex)
        << "nor is one of them done by the game that is open";
}

TEST_F(SyncTest, AResetCountsThoughAClockWasAhead) {
    LogIn();
    const auto today = Clock::Now();
    Clock::SetNow(today + std::chrono::years(1));
    Finish(Users().SetLessonComplete(14));
    Clock::SetNow(today);
    EXPECT_EQ(Finish(QvApiManager::ResetChild(Mila)).Status, QvResponseStatus::Success);
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Mila)), std::pair(0, 0));
}

TEST_F(SyncTest, WhatTheServerDoesNotKnowOfAChildStays) {
    LogIn();
    Child(Mila).lastLessonSurveyResponse = "TooHard";
    Child(Mila).SetVavoroVazurPlays(3);
    const auto expectAll = [](const char* after) {
        EXPECT_EQ(Child(Mila).lastLessonSurveyResponse, "TooHard") << after;
        EXPECT_EQ(Child(Mila).VavoroVazurPlays(), 3) << after;
    };
    Finish(Users().SyncUserWithServer());
    expectAll("a sync");
    LogIn();
    expectAll("another login");
    Users().Logout();
    LogIn();
    expectAll("a logout");
}

TEST_F(SyncTest, WhatHappensDuringASyncStays) {
    LogIn();
    Trouble("open-app-sync", R"("delay": 60000)");
    const auto sync = Users().SyncUserWithServer();
    AwaitTrouble();
    const auto mila = Users().GetChildById(Mila);
    Users().SetLessonComplete(12).Forget();
    const auto added = Finish(QvApi::AddChild(1, "4", "male", "Ole", "")).data.value();
    Users().AddChild(std::make_shared<ChildModel>(added));
    Users().EquipChild(added.childsId);
    server.Control("behave");
    EXPECT_EQ(Finish(sync), ResponseStatus::Success);
    EXPECT_EQ(Users().CurrentChild()->childsName, "Ole");
    EXPECT_EQ(Child(Mila).CurrentLessonIndex(), 13);
    EXPECT_EQ(PlaceOnServer(Mila), std::pair(13, 0));
    EXPECT_EQ(Users().GetChildById(Mila), mila) << "whoever holds it goes on with it";

    Trouble("open-app-sync", R"("delay": 60000)");
    const auto late = Users().SyncUserWithServer();
    AwaitTrouble();
    Users().Logout();
    server.Control("behave");
    EXPECT_EQ(Finish(late), ResponseStatus::Unknown);
    EXPECT_EQ(Users().Grownup().GrownupId(), -1);
    EXPECT_EQ(Users().Children().size(), 1u);
}

TEST_F(SyncTest, AnswersOfAllKindsLeaveTheFamilyWhole) {
    LogIn();
    const std::pair<const char*, ResponseStatus> cases[] = {
        {R"({"body": {"status": "success", "data": {}}})", ResponseStatus::Unknown},
        {R"({"status": 503})", ResponseStatus::ConnectionError},
        {R"({"cut": true})", ResponseStatus::ConnectionError},
        {R"({"body": "<html>"})", ResponseStatus::Unknown},
        {R"({"body": ""})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success"}})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success", "data": {"children": "none"}}})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success", "data": {"children": []}}})", ResponseStatus::Unknown},
        {R"({"body": {"status": "success", "data": {"children": [{}]}}})", ResponseStatus::Unknown},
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
    GoOffline(true);
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::ConnectionError);
    GoOffline(false);

    server.Control("misbehave", R"({"errors": ["invalidGrownupCredentials"]})");
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Error);
    EXPECT_EQ(Stored().GrownupId(), -1);
    EXPECT_TRUE(PrefsUtil::HasExplicitlyLoggedOut());
}

TEST_F(SyncTest, ProgressThatTheServerMissedOutlivesALogout) {
    LogIn();
    GoOffline(true);
    Finish(Users().SetLessonComplete(14));
    Users().Logout();
    StartOn("tablet");
    GoOffline(false);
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

// With its preferences a device loses its id, by which the server knows a family.
TEST_F(SyncTest, AFamilyStaysThoughItsDeviceIsUnknown) {
    const struct {
        const char* trouble;
        ResponseStatus status;
        bool stays;
    } cases[] = {
        {R"("call": "grownup/login", "cut": true)", ResponseStatus::ConnectionError, true},
        {R"("call": "grownup/login", "status": 503)", ResponseStatus::ConnectionError, true},
        {R"("call": "grownup/login", "errors": ["unknown"])", ResponseStatus::Error, true},
        {R"("call": "open-app-sync", "errors": ["invalidGrownupCredentials"])", ResponseStatus::Unknown,
         true},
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
            PretendedDevice::I().id = NewGuid();
            server.Control("misbehave", fmt::format("{{{}}}", trouble));
            EXPECT_EQ(Finish(Users().SyncUserWithServer()), status) << trouble;
            server.Control("behave");
            const bool isKept = stays || !hasAddress; // who has none couldn't log in again
            EXPECT_EQ(Stored().GrownupId(), isKept ? id : -1) << trouble;
            EXPECT_EQ(Secrets::ReadCredential().Result().empty(), !isKept) << trouble;
        }
    }
}

TEST_F(SyncTest, ALostKeyCostsNoFamilyItsAccount) {
    SignUpWithoutAddress();
    const std::string hash = Users().Grownup().loginHash;
    const auto key = Files::DataFolder() / "Key";
    const std::string whole = Files::Read(key);
    for (const char* file : {"Key", "Key.copy"}) std::filesystem::remove(Files::DataFolder() / file);
    StartOn("tablet");
    EXPECT_EQ(Users().Grownup().loginHash, "");
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success) << "the device is known";
    PretendedDevice::I().id = NewGuid();
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(Stored().IsSignupComplete()) << "a logout would leave no way back";

    Files::Write(key, whole); // somebody has mended it
    StartOn("tablet");
    EXPECT_EQ(Users().Grownup().loginHash, hash);
}

TEST_F(SyncTest, ANewLoginHashIsKeptWhateverTheLoginWasFor) {
    SignUpWithoutAddress();
    const int id = Users().Grownup().GrownupId();
    const std::string next = "the next login hash";
    secrets.insert(next);
    Answer("grownup/login", fmt::format(R"("grownupId": {}, "loginHash": "{}")", id, next));
    ExtraUserData::Set(DataKeys::IsGrownupUncertain, true);
    Finish(AccountChanges::FinishUnanswered());
    EXPECT_EQ(Secrets::ReadCredential().Result(), next);
    StartOn("tablet");
    EXPECT_EQ(Users().Grownup().loginHash, next);

    Users().Logout();
    const std::string last = "the login hash after that";
    secrets.insert(last);
    Answer("grownup/login", fmt::format(R"("grownupId": {}, "loginHash": "{}")", id, last));
    Finish(UserManager::LogInByHash(next));
    EXPECT_EQ(Secrets::ReadCredential().Result(), last) << "though nobody has waited for the answer";
}

// Each sync needs a login here, since the reply knows the family by another address and child.
TEST_F(SyncTest, ANewLoginHashWithEachLoginDoesNotKeepTheSyncBusy) {
    LogIn();
    secrets.insert("next hash");
    const std::string family =
        R"("email": "robin@new.example", "children": [{"childsId": "1", "childsName": "Ida",
                            "childsGender": "female"}])";
    Answer("open-app-sync", family);
    Answer("grownup/login", R"("grownupId": 1001, "loginHash": "next hash", )" + family);
    const auto sync = Users().SyncUserWithServer();
    Seconds(1);
    ASSERT_TRUE(sync.IsOver());
    EXPECT_EQ(Stored().emailAddr, "robin@new.example");
    EXPECT_EQ(Stored().loginHash, "next hash");
}

TEST_F(SyncTest, TheServerHearsTheNameThatItHasMissedAsItIsByThen) {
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

TEST_F(SyncTest, AChangeBringsBackNothingThatAnotherDeviceHasChanged) {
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

TEST_F(SyncTest, AChangeIsSavedThoughTheServerNoLongerKnowsTheDevice) {
    LogIn();
    server.Control("misbehave",
                   R"({"call": "open-app-sync", "errors": ["invalidGrownupCredentials"], "times": 1})");
    EXPECT_TRUE(Finish(AccountChanges::UpdateGrownup({.name = "Nora"})).Successful());
}

// Whoever has sent a form waits for it.
TEST_F(SyncTest, AChangeEndsInTimeAlsoIfTheServerIsSilent) {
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

TEST_F(SyncTest, NamesOfAnyLengthAreCutAlsoInTheStoredFile) {
    LogIn();
    const std::string endless(400000, 'a');
    Answer("open-app-sync",
           fmt::format(R"("children": [{{"childsId": "{}", "childsName": "{}", "childsGender": "female"}}])",
                       Mila, endless));
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success);
    EXPECT_EQ(Child(Mila).childsName, endless.substr(0, 100));
    Child(Mila).childsName = endless; // as an older app has stored it
    Users().SaveUser();
    StartOn("tablet");
    EXPECT_EQ(Child(Mila).childsName, endless.substr(0, 100));
}

class TeacherSyncTest : public SyncTest {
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

TEST_F(TeacherSyncTest, WhatPupilsDidWithoutANetworkReachesTheServerWhoeverPlaysNext) {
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
TEST_F(TeacherSyncTest, WhatAPupilDidWhoHasLeftTheClassIsToldOnceThePupilIsFoundAgain) {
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
    Finish(Users().SetLessonComplete(3));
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

TEST_F(TeacherSyncTest, WhatAPupilDidWithoutANetworkCountsThoughTheFamilyHasJoinedMeanwhile) {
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

TEST_F(TeacherSyncTest, ALateRefusalIsNotBlamedOnThePupilWhoWasChosenMeanwhile) {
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
TEST_F(TeacherSyncTest, ProgressThatAnEarlierVersionHasKeptReachesTheServer) {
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

TEST_F(TeacherSyncTest, StarsOfAPupilOutliveALogoutWhileTheyAreTold) {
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

TEST_F(TeacherSyncTest, OfFormerPupilsOnlyWhatTheServerHasMissedIsKept) {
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

TEST_F(TeacherSyncTest, ARefusedPinIsNotSentAgainAndAgain) {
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

TEST_F(TeacherSyncTest, PupilsTakeTurnsOnATeachersDevice) {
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

TEST_F(SyncTest, TheLastChildStays) {
    LogInOn({"phone", "tablet"});
    server.Control("misbehave", R"({"call": "archive-child", "delay": 300})");
    const auto first = Users().DeleteChild(Mila), second = Users().DeleteChild(Jonas);
    EXPECT_TRUE(Finish(first)->Successful());
    EXPECT_FALSE(Finish(second));
    ASSERT_EQ(Stored().children.size(), 1u);
    StartOn("phone"); // which still knows both
    EXPECT_FALSE(Finish(Users().DeleteChild(Jonas))->Successful());
    EXPECT_EQ(Stored().children.size(), 2u);
}

TEST_F(SyncTest, AnotherFamilysDataIsNotTakenOver) {
    LogIn();
    const std::string hash = Users().Grownup().loginHash;
    const std::string stranger =
        R"("email": "sam@web.example", "loginHash": "sams", "children": [{"childsId": "1",
                              "childsName": "Tom", "childsGender": "male"}])";
    const auto answer = [&](const char* call, const char* id) {
        Answer(call, id + stranger);
        EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Unknown) << call << id;
        EXPECT_EQ(Stored().emailAddr, "robin@family.example") << call << id;
        EXPECT_EQ(Stored().children.size(), 2u) << call << id;
        EXPECT_EQ(Secrets::ReadCredential().Result(), hash) << call << id;
    };
    answer("open-app-sync", "");
    PretendedDevice::I().id = NewGuid(); // so that the login has to introduce it
    answer("grownup/login", R"("grownupId": 1002,)");
}

TEST_F(SyncTest, AFamilyThatHasReplacedItsChildElsewhereStillGetsItsSync) {
    const auto replaceChildren = [&](const std::string& name) {
        const ChildList before = Users().Children();
        const auto added = Finish(QvApi::AddChild(1, "4", "male", name, ""));
        Users().AddChild(std::make_shared<ChildModel>(added.data.value()));
        for (auto& child : before) EXPECT_TRUE(Finish(Users().DeleteChild(child->childsId))->Successful());
    };
    const auto expectOnPhone = [&](const std::string& name) {
        StartOn("phone");
        EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success) << name;
        ASSERT_EQ(Stored().children.size(), 1u) << name;
        EXPECT_EQ(Stored().children.front()->childsName, name);
    };
    LogInOn({"phone", "tablet"});
    replaceChildren("Ole");
    expectOnPhone("Ole");

    StartOn("tablet");
    replaceChildren("Ida, with another address");
    Finish(AccountChanges::UpdateGrownup({.email = "robin@new.example"}));
    expectOnPhone("Ida, with another address");

    SignUpWithoutAddress();
    const std::string hash = Users().Grownup().loginHash;
    StartOn("tablet");
    LoginHelper::LogInGrownup(*Finish(UserManager::LogInByHash(hash)).data);
    replaceChildren("Pia, without any address");
    expectOnPhone("Pia, without any address");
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
    Finish(Users().SyncUserWithServer()); // is faster than the page that adds it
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

TEST_F(SyncTest, ALoginByHashTriesTheNewestHash) {
    LogIn();
    const std::string newest = Users().Grownup().loginHash;
    const auto forget = [] { return Users().Grownup().loginHash = "an earlier hash"; };
    Answer("grownup/login", fmt::format(R"("grownupId": 1001, "loginHash": "{}")", newest),
           R"("delay": 60000, )");
    const auto one = UserManager::LogInByHash(forget()), other = UserManager::LogInByHash(forget());
    AwaitTrouble();
    Frames(30);
    server.Control("behave");
    EXPECT_TRUE(Finish(one).Successful());
    EXPECT_TRUE(Finish(other).Successful()) << "another login by hash was quicker";

    Trouble("grownup/login", R"("delay": 60000, "errors": ["invalidGrownupCredentials"])");
    const auto late = UserManager::LogInByHash(forget());
    AwaitTrouble();
    Users().Grownup().loginHash = newest;
    server.Control("behave");
    EXPECT_TRUE(Finish(late).Successful()) << "a login with the address was quicker";
}

// On the phone he is there at once. The tablet's grown-up tries again two days later.
TEST_F(SyncTest, AChildWhoseAnswerWasLostIsAddedOnceAndKeepsItsProgress) {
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

TEST_F(SyncTest, ChildrenThatAreSaidToBeThereAreAddedByTheNextStart) {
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

TEST_F(SyncTest, AChildWhoIsAddedOnTwoDevicesIsThereOnce) {
    const auto add = [&](const char* guid, const char* name) {
        return Finish(
            AccountChanges::AddChild({.childsGuid = guid, .name = name, .age = "4", .gender = "male"}));
    };
    LogInOn({"phone", "tablet"});
    Finish(Users().DeleteChild(Jonas));
    StartOn("phone");
    GoOffline(true);
    add("ida", "Ida");
    GoOffline(false);
    StartOn("tablet");
    EXPECT_TRUE(add("another", "Ida").data);
    for (const char* device : {"phone", "tablet"}) {
        StartOn(device);
        Finish(Users().SyncUserWithServer());
        Frames(60);
        EXPECT_EQ(Stored().children.size(), 2u) << device;
    }
    EXPECT_TRUE(add("namesake", "Ida").data) << "who sees her, and adds another one, means a sister";
    EXPECT_EQ(Stored().children.size(), 3u);
}

// The phone hasn't heard that the server has him.
TEST_F(SyncTest, ADeletedChildDoesNotComeBack) {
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

TEST_F(SyncTest, AKeptChildThatTheServerRefusesIsToldOnce) {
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

// The check has accepted the code, and somebody else was quicker; or the server refuses codes only now.
TEST_F(SyncTest, ARefusedClassCodeKeepsNoChildOutOfTheFamily) {
    LogIn();
    Finish(Users().DeleteChild(Jonas));
    std::string told;
    const auto listening =
        AccountChanges::KeptChildRefused.Add([&](const std::string& name, const QvApiOutcome& answer) {
            told += name + (answer.Successful() ? "'s class" : "");
        });
    AccountChanges::KeepNewChild({.childsGuid = "ida", .name = "Ida", .age = "4", .classCode = "NONE0000"});
    Finish(Users().SyncUserWithServer());
    Frames(60);
    AccountChanges::KeptChildRefused.Remove(listening);
    EXPECT_EQ(told, "Ida's class");
    EXPECT_EQ(Child("ida").childsName, "Ida");
    const auto tom = Finish(
        AccountChanges::AddChild({.childsGuid = "tom", .name = "Tom", .age = "4", .classCode = "NONE0000"}));
    EXPECT_TRUE(tom.Successful() && tom.data);
    EXPECT_NE(tom.GetErrorMessage(ResponseError::DoesNotExist), "");
}

// Each answer takes longer than a form would wait for one.
TEST_F(SyncTest, ANameFromOnboardingReachesTheServerOnASlowLine) {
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

static const GrownupKey<int> Favourite("Favourite", 0, "favourite");

TEST_F(SyncTest, AValueThatWasSetLastReachesTheOtherDevice) {
    LogInOn({"phone", "tablet"});
    // The reply to the first change comes after the second, which the server misses.
    Trouble("set-grownup-setting", R"("delay": 60000)");
    ExtraUserData::Set(Favourite, 2);
    AwaitTrouble();
    Trouble("set-grownup-setting", R"("status": 503)");
    ExtraUserData::Set(Favourite, 4);
    AwaitTrouble();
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

TEST_F(SyncTest, IndexedValuesBelongToOneAccountAndChild) {
    const IndexedChildKey<int> stars{"Stars", -1};
    const IndexedGrownupKey<std::string> notes{"Notes"};
    ExtraUserData::Set(notes, "3", std::string("lost")); // nobody is signed in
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

TEST_F(SyncTest, GameLevelsOfBothDevicesComeTogether) {
    int level = 0;
    for (const char* device : {"phone", "tablet"}) {
        StartOn(device);
        LogIn();
        GoOffline(true);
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

TEST_F(SyncTest, AGameLevelIsToldTogetherWithThoseThatAnotherDeviceHasToldMeanwhile) {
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

TEST_F(SyncTest, GuidesThatWereReadWithoutANetworkReachTheServer) {
    using enum GrownupGuideTaskType;
    LogInOn({"phone", "tablet"});
    StartOn("phone");
    GoOffline(true);
    Finish(Users().SetGrownupGuideTaskComplete(Books));
    GoOffline(false);
    StartOn("tablet");
    Finish(Users().SetLessonComplete(12));
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    StartOn("tablet");
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(Users().Grownup().CompletedGrownupGuides.contains(Books));

    GoOffline(true);
    Finish(Users().SetGrownupGuideTaskComplete(Digraphs));
    Users().Logout();
    GoOffline(false);
    LogIn();
    EXPECT_TRUE(Users().Grownup().CompletedGrownupGuides.contains(Digraphs));
    Finish(Users().SyncUserWithServer());
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    EXPECT_TRUE(Users().Grownup().CompletedGrownupGuides.contains(Digraphs));
}

TEST_F(SyncTest, GameLevelsFromBeforeAccountsWereToldApartBelongToTheLastOne) {
    for (const bool comesAnother : {false, true}) {
        LogIn();
        Preferences::Set("CompletedGameLevels",
                         std::map<std::string, std::map<std::string, std::vector<int>>>{
                             {comesAnother ? Jonas : Mila, {{"WordBuilding", {3}}}}});
        if (comesAnother) SignUpWithoutAddress();
        Finish(Users().SyncUserWithServer());
        EXPECT_FALSE(Preferences::Has("CompletedGameLevels"));
        EXPECT_EQ(UnsyncedDataPersistence::IsGameLevelCompleted(Mila, "WordBuilding", 3), !comesAnother);
        EXPECT_FALSE(UnsyncedDataPersistence::IsGameLevelCompleted(Jonas, "WordBuilding", 3));
    }
}

TEST_F(SyncTest, WhoSignsInDuringASyncGetsNoSettingsOfTheFamilyBefore) {
    static const GrownupKey<int> colour("Colour", 0, "colour");
    LogIn();
    ExtraUserData::Set(Favourite, 1);
    ExtraUserData::Set(colour, 1);
    Seconds(1);
    Trouble("set-grownup-setting", R"("status": 503)");
    ExtraUserData::Set(Favourite, 2);
    AwaitTrouble();
    Trouble("set-grownup-setting", R"("delay": 60000)"); // the sync tells it again
    const auto sync = Users().SyncUserWithServer();
    AwaitTrouble();
    SignUpWithoutAddress();
    server.Control("behave");
    Finish(sync);
    EXPECT_FALSE(ExtraUserData::Has(colour));
}

TEST_F(SyncTest, NewGamesAreNewOnlyForTheChildWhoHasEarnedThem) {
    constexpr int game = 3;
    std::ofstream(folder / "start.xml")
        << "<UnlockCurriculumSo><Start key='-1'><MinigameDataObjectSO id='3'/>"
           "</Start></UnlockCurriculumSo>";
    std::ofstream(folder / "family manager.xml")
        << "<Object><LessonDataManager defaultLessonSequence='family lessons' "
           "startingUnlockedRewardsCurriculum='start'/></Object>";
    StartOn("tablet");
    LogIn();
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"is chosen", [] { Users().EquipChild(Jonas); }},
        {"signs up", [&] { SignUpWithoutAddress(); }},
        {"logs in", [&] { LogIn(); }},
        {"is left, as another device has deleted the other",
         [&] {
             Finish(QvApi::ArchiveChild(Mila));
             Finish(Users().SyncUserWithServer());
         }},
        {"is left, as the other was deleted here",
         [&] {
             const auto added = Finish(QvApi::AddChild(1, "4", "male", "Ole", ""));
             Users().AddChild(std::make_shared<ChildModel>(added.data.value()));
             Finish(Users().DeleteChild(Jonas));
         }},
    };
    for (auto& [next, change] : ways) {
        PrefsUtil::RecordNewGameContentUnlocked(game, 1);
        change();
        EXPECT_FALSE(PrefsUtil::DoesGameHaveNewContentUnlocked(game, 1)) << "for the child who " << next;
        PrefsUtil::RecordNewGameContentUnlocked(game, 1);
        if (Users().Grownup().emailAddr.empty()) continue;
        const std::string playing = Users().CurrentChild()->childsId;
        Users().Logout();
        LogIn();
        EXPECT_EQ(Users().CurrentChild()->childsId, playing);
        EXPECT_TRUE(PrefsUtil::DoesGameHaveNewContentUnlocked(game, 1)) << "after a logout";
    }
}
