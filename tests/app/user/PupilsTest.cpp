#include "app/base/PrefsUtil.h"
#include "app/user/AccountChanges.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "tests/app/user/AccountTest.h"

#include <algorithm>

class PupilsTest : public AccountTest {
protected:
    void Play(const char* name) {
        const auto pupils = Finish(QvApi::TeacherAdminGetChildren()).data->children;
        Users().RecognizePupils(pupils);
        LogInPupil(*std::ranges::find(pupils, name, &TeacherChild::childsName));
    }
};

// Jonas takes over Ben's place by entering the code, while the class's tablet still has Ben's unsent
// progress.
TEST_F(PupilsTest, AClassGoesOnWithAPupilWhoseFamilyHasJoinedAtHome) {
    LogInTeacher();
    Play("Ben");
    const std::string ben = Users().CurrentChild()->childsId;
    SetOffline(true);
    Finish(Users().SetLessonComplete(3));
    PrefsUtil::RecordChildCompletedSuggestedActivity(ben, 2);
    UnsyncedDataPersistence::SetGameLevelCompleted(ben, "WordBuilding", 2);
    SetOffline(false);
    Play("Aiko");

    StartOn("phone");
    LogIn();
    EXPECT_TRUE(Finish(AccountChanges::JoinClass(Jonas, "OTTERS02")).Successful());

    StartOn("tablet");
    Play("Jonas");
    EXPECT_EQ(Place(Child(Jonas)), std::pair(4, 0));
    EXPECT_TRUE(PrefsUtil::HasChildCompletedSuggestedActivity(Jonas, 2));
    Finish(Users().SyncUserWithServer());
    StartOn("phone");
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Place(Child(Jonas)), std::pair(4, 0));
    EXPECT_TRUE(UnsyncedDataPersistence::IsGameLevelCompleted(Jonas, "WordBuilding", 2));
}

// The reply about Ben's lesson arrives before a pupil has been chosen.
TEST_F(PupilsTest, ATeacherMayLogInAgainWhileTheServerIsSlow) {
    LogInTeacher();
    Play("Ben");
    SetOffline(true);
    Finish(Users().SetLessonComplete(3));
    SetOffline(false);
    BreakNextCall("lesson-complete", R"("delay": 8000)");
    const auto sharing = Users().SetAllGrownupGuidesUnlocked();
    AwaitBrokenCall();
    Users().Logout();
    LogInTeacher();
    Finish(sharing);
    EXPECT_FALSE(Users().CurrentChild());
}

// The page asking for an update can't be closed.
TEST_F(PupilsTest, APupilNeedsNoNewerAppForTheOneWhoPlayedBeforeHer) {
    LogInTeacher();
    BreakNextCall("switch-child",
                  R"("body": {"status": "success", "data": {"childsName": "Ben", "curriculumVersion": 7}})");
    Play("Ben");
    EXPECT_TRUE(TemporaryData().ShouldShowAppOutOfDateErrorDialog);
    Play("Aiko");
    EXPECT_FALSE(TemporaryData().ShouldShowAppOutOfDateErrorDialog);
}
