#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/device/Calendar.h"
#include "tests/app/user/FamilyTest.h"

#include <sys/ptrace.h>
#include <sys/wait.h>

#include <csignal>
#include <set>

using testing::HasSubstr;
using ProgressTest = FamilyTest;

// Does the work in a child process that is killed at its n-th system call. Returns false if it finished
// before that.
static bool DiesAt(int call, void (*work)()) {
    const pid_t process = fork();
    if (process == 0) {
        ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
        raise(SIGSTOP);
        work();
        _exit(0);
    }
    int status = 0;
    waitpid(process, &status, 0);
    for (int stops = 2 * call - 1; stops > 0; --stops) { // the process stops before and after each call
        ptrace(PTRACE_SYSCALL, process, nullptr, nullptr);
        waitpid(process, &status, 0);
        if (WIFEXITED(status)) return false;
    }
    kill(process, SIGKILL);
    waitpid(process, &status, 0);
    return true;
}

TEST_F(ProgressTest, SurvivesBeingKilledAtAnyStep) {
    LogIn();
    SetOffline(true);
    const std::pair<int, int> steps[] = {{12, 2}, {12, 3}, {13, 0}};
    std::set<std::pair<int, int>> found; // a set, since a run may need one more call than the last
    int call = 1;
    for (bool died = true; died; ++call) {
        Users().SaveUser(); // restores the original state
        died = DiesAt(call, [] {
            Users().SetCurrentTaskIndex(3).Forget();
            Users().SetLessonComplete(12).Forget();
        });
        const auto place = Place(*Stored().children[0]);
        ASSERT_THAT(steps, testing::Contains(place)) << "at call " << call;
        found.insert(place);
    }
    EXPECT_EQ(Place(*Stored().children[0]), steps[2]);
    EXPECT_EQ(found.size(), std::size(steps));
    EXPECT_GT(call, 10);
}

TEST_F(ProgressTest, IsOnTheDiskBeforeTheServerIsAsked) {
    LogIn();
    Child(Jonas).childsGender.clear(); // an incomplete profile doesn't hold up other children
    server.Control("misbehave", R"({"call": "lesson-complete", "delay": 60000})");
    const Task<> task = Users().SetCurrentTaskIndex(5);
    EXPECT_EQ(Stored().children[0]->CurrentTaskIndex(), 5);
    EXPECT_FALSE(task.IsOver());
    server.Control("behave");
}

TEST_F(ProgressTest, AFinishedLessonOpensTheNextOneAtMidnight) {
    LogIn();
    const int64_t midnight =
        std::chrono::floor<std::chrono::seconds>(Calendar::NextMidnight()).time_since_epoch().count();
    const struct {
        int finished, next;
        bool waits;
    } cases[] = {{5, 6, true}, {1, 2, false}, {-1, 0, false}, {119, 120, true}, {120, 120, false}};
    for (auto& one : cases) {
        Users().SetLessonComplete(one.finished, Jonas).Forget();
        EXPECT_EQ(Child(Jonas).CurrentLessonIndex(), one.next);
        const int64_t opens = one.waits ? midnight : Clock::UnixSeconds();
        EXPECT_EQ(Child(Jonas).NextLessonDT(), opens) << one.finished;
        EXPECT_THAT(Files::Read(Files::DataFolder() / "Preferences.json"), HasSubstr(std::to_string(opens)))
            << "should the app be killed now";
    }
}

TEST_F(ProgressTest, AnAssessmentCountsEvenIfTheChildStaysWhereHeIs) {
    LogIn();
    Finish(Users().PlaceChild(Jonas, 1));
    EXPECT_EQ(Child(Jonas).placementLessonIndex, 1);
    StartOn("phone");
    LogIn();
    EXPECT_EQ(Child(Jonas).placementLessonIndex, 1);
}

TEST_F(ProgressTest, BeforeTheSignUpNothingIsSavedOrSent) {
    Users().SetCurrentTaskIndex(2).Forget();
    EXPECT_FALSE(exists(UserManager::FilePath()));
    EXPECT_EQ(server.Control("calls"), "[]");
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Error);
}

TEST_F(ProgressTest, AnUnreadableFileIsKept) {
    for (const std::string broken : {"", "{\"grownupId\": 10", "[]", "{\"children\": [null]}"}) {
        StartOn("tablet " + std::to_string(broken.size()));
        std::ofstream(UserManager::FilePath()) << broken;
        EXPECT_EQ(Users().Grownup().GrownupId(), -1);
        EXPECT_TRUE(Users().SaveUser());
        EXPECT_EQ(Stored().children.size(), 1u);
        bool isKept = false;
        for (auto& entry : std::filesystem::directory_iterator(Files::DataFolder()))
            isKept |= entry.path() != UserManager::FilePath() && Files::Read(entry) == broken;
        EXPECT_TRUE(isKept) << broken;
    }
}

TEST_F(ProgressTest, AFailedSaveIsReported) {
    AppManager::I();
    LogIn();
    const std::string before = Files::Read(UserManager::FilePath());
    const std::filesystem::path beside = UserManager::FilePath().string() + ".new";
    create_directory(beside);
    EXPECT_FALSE(Users().SaveUser());
    EXPECT_THAT(log.back(), HasSubstr("Error saving user data: "));
    EXPECT_FALSE(AppManager::I().IsDiskSpaceFull);
    EXPECT_TRUE(AppManager::I().IsFolderClosed);
    remove(beside);
    create_symlink("/dev/full", beside);
    EXPECT_FALSE(Users().SaveUser());
    EXPECT_EQ(log.back(), "Disk full, cannot save user data.");
    EXPECT_TRUE(AppManager::I().IsDiskSpaceFull);
    EXPECT_EQ(Files::Read(UserManager::FilePath()), before);
}

TEST_F(ProgressTest, WhatAFullDiskDidNotTakeIsSavedOnceThereIsRoom) {
    AppManager::I();
    LogIn();
    SetOffline(true);
    const std::filesystem::path beside = UserManager::FilePath().string() + ".new";
    create_symlink("/dev/full", beside); // each attempt to save removes this link
    Finish(Users().SetLessonComplete(12));
    EXPECT_EQ(Place(*Stored().children[0]), std::pair(12, 2));
    EXPECT_TRUE(std::exchange(AppManager::I().IsDiskSpaceFull, false));
    Seconds(5);
    create_symlink("/dev/full", beside);
    Seconds(6);
    create_symlink("/dev/full", beside);
    Users().SaveUser();
    EXPECT_EQ(Place(*Stored().children[0]), std::pair(12, 2));
    EXPECT_FALSE(AppManager::I().IsDiskSpaceFull) << "it was reported once";
    Seconds(10);
    EXPECT_EQ(Place(*Stored().children[0]), std::pair(13, 0));
    create_symlink("/dev/full", beside);
    Users().SaveUser();
    EXPECT_TRUE(AppManager::I().IsDiskSpaceFull) << "full again";
    Seconds(11);
    EXPECT_FALSE(AppManager::I().IsDiskSpaceFull) << "there is nothing to tell any more";
}

TEST_F(ProgressTest, AFamilyThatSignsUpOnAFullDiskIsSavedOnceThereIsRoom) {
    for (const char* file : {"Key.new", "UserData.json.new"})
        create_symlink("/dev/full", Files::DataFolder() / file); // each attempt to save removes this link
    const auto signup = Finish(
        QvApi::FtueSignup({.childsAge = "4", .childsGender = "male", .childsName = "Ole", .noEmail = true}));
    secrets.insert(signup.data->loginHash);
    Users().LoginNewGrownup(*signup.data);
    EXPECT_FALSE(exists(UserManager::FilePath()));
    Seconds(20);
    EXPECT_EQ(Stored().GrownupId(), signup.data->grownupId);
}

TEST_F(ProgressTest, ALessonFinishedWhileTheClockWasAheadKeepsNoneClosed) {
    LogIn();
    const auto today = Clock::Now();
    Clock::SetNow(today + std::chrono::days(2));
    Users().SetLessonComplete(5, Jonas).Forget();
    EXPECT_GT(Child(Jonas).NextLessonDT(), Clock::UnixSeconds());
    Clock::SetNow(today);
    EXPECT_LE(Child(Jonas).NextLessonDT(), Clock::UnixSeconds());
}

TEST_F(ProgressTest, AChildOfANewerAppIsLeftAlone) {
    LogIn();
    Child(Mila).SetCurriculumVersion(7);
    Users().SaveUser();
    const std::string before = Files::Read(UserManager::FilePath());
    StartOn("tablet");
    Users();
    EXPECT_TRUE(TemporaryDataPersistence::Instance().ShouldShowAppOutOfDateErrorDialog);
    EXPECT_EQ(Files::Read(UserManager::FilePath()), before);
    Finish(Users().SetLessonComplete(12));
    EXPECT_THAT(server.Control("calls"), testing::Not(HasSubstr("lesson-complete")));
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Child(Mila).CurrentLessonIndex(), 13);
}
