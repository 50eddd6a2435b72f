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
        Users().RecognisePupils(pupils);
        LogInPupil(*std::ranges::find(pupils, name, &TeacherChild::childsName));
    }
};

// Jonas takes Ben's place with the code, while the class's tablet has unsent work of Ben's.
TEST_F(PupilsTest, AClassGoesOnWithAPupilWhoseFamilyHasJoinedAtHome) {
    LogInTeacher();
    Play("Ben");
    const std::string ben = Users().CurrentChild()->childsId;
    GoOffline(true);
    Finish(Users().SetLessonComplete(3));
    PrefsUtil::RecordChildCompletedSuggestedActivity(ben, 2);
    UnsyncedDataPersistence::SetGameLevelCompleted(ben, "WordBuilding", 2);
    GoOffline(false);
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

// The answer about Ben's lesson comes when nobody has been chosen yet.
TEST_F(PupilsTest, ATeacherMayLogInAgainWhileTheServerIsSlow) {
    LogInTeacher();
    Play("Ben");
    GoOffline(true);
    Finish(Users().SetLessonComplete(3));
    GoOffline(false);
    Trouble("lesson-complete", R"("delay": 8000)");
    const auto sharing = Users().SetAllGrownupGuidesUnlocked();
    AwaitTrouble();
    Users().Logout();
    LogInTeacher();
    Finish(sharing);
    EXPECT_FALSE(Users().CurrentChild());
}

// The page that asks for it can't be closed.
TEST_F(PupilsTest, APupilNeedsNoNewerAppForTheOneWhoPlayedBeforeHer) {
    LogInTeacher();
    Trouble("switch-child",
            R"("body": {"status": "success", "data": {"childsName": "Ben", "curriculumVersion": 7}})");
    Play("Ben");
    EXPECT_TRUE(HandOver().ShouldShowAppOutOfDateErrorDialog);
    Play("Aiko");
    EXPECT_FALSE(HandOver().ShouldShowAppOutOfDateErrorDialog);
}
