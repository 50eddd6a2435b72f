#include "app/base/PrefsUtil.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "engine/base/Text.h"
#include "engine/store/Secrets.h"
#include "tests/app/user/FamilyTest.h"

using DevicePreferencesTest = FamilyTest;

// Values that devices have already stored under these keys must stay readable, and the format must not
// change.
TEST_F(DevicePreferencesTest, ADeviceGoesOnWithWhatItHasStored) {
    using Unsynced = UnsyncedDataPersistence;
    using Values = std::map<std::string, JsonValue>;
    LogIn();
    const std::string hash = Users().Grownup().loginHash;
    MainLoop::Close();
    const auto file = Files::DataFolder() / "Preferences.json";
    const std::string levels = "ExtraUserData_g1001_CompletedGameLevels",
                      stamp = "ExtraUserData_g1001_Stamp_completedGameLevels_" + std::string(Mila);
    const auto kept = FromJson<Values>(Replace(
        R"({
            "ExplicitlyLoggedOut": 1,
            "ExtraUserData_g1001_CompletedGameLevels": "{\"MILA\":{\"WordBuilding\":[1,2]}}",
            "ExtraUserData_g1001_Stamp_completedGameLevels_MILA": "1700000000",
            "HasCompletedSuggestedActivity_MILA_3": 1,
            "LastLessonSurveyResponse_MILA": 4,
            "NewGameContent_3": 1,
            "Unsynced_BackgroundMusicEnabled": 0,
            "Unsynced_HapticVibrationEnabled": 0,
            "Unsynced_LastOpenedLessonIndexes": "{\"MILA\":11}",
            "Unsynced_NextLessonDTIndexes": "{\"MILA\":4102444800}",
            "Unsynced_StartLessonDTIndexes": "{\"MILA\":1700000000}"
        })",
        "MILA", Mila));
    Values all = kept;
    all["DeviceCredentialsLoginHash"] = {ToJson(Secrets::Seal(hash))};
    MainLoop::Close();
    Files::Write(file, ToJson(all));

    StartOn("tablet");
    EXPECT_TRUE(Secrets::ReadCredential().Result() == hash);
    EXPECT_TRUE(PrefsUtil::HasExplicitlyLoggedOut());
    EXPECT_TRUE(PrefsUtil::HasChildCompletedSuggestedActivity(Mila, 3));
    EXPECT_TRUE(PrefsUtil::DoesGameHaveNewContentUnlocked(3));
    EXPECT_EQ(PrefsUtil::GetLastLessonSurveyResponse(Mila), LessonSurveyResponse::TooHard);
    EXPECT_FALSE(Unsynced::BackgroundMusicEnabled());
    EXPECT_FALSE(Unsynced::HapticVibrationEnabled());
    EXPECT_EQ(Unsynced::GetLastOpenedLessonIndex(Mila), 11);
    EXPECT_EQ(Unsynced::GetNextLessonDT(Mila), 4102444800);
    EXPECT_EQ(Unsynced::GetStartLessonDT(Mila), 1700000000);
    EXPECT_TRUE(Unsynced::IsGameLevelCompleted(Mila, "WordBuilding", 2));

    PrefsUtil::SetExplicitlyLoggedOut(true);
    PrefsUtil::RecordChildCompletedSuggestedActivity(Mila, 3);
    PrefsUtil::RecordNewGameContentUnlocked(3);
    PrefsUtil::SetLastLessonSurveyResponse(LessonSurveyResponse::TooHard, Mila);
    Unsynced::SetBackgroundMusicEnabled(false);
    Unsynced::SetHapticVibrationEnabled(false);
    Unsynced::SetLastOpenedLessonIndex(Mila, 11);
    Unsynced::SetNextLessonDT(Mila, 4102444800);
    Unsynced::SetStartLessonDT(Mila, 1700000000);
    Finish(Users().SyncUserWithServer());
    EXPECT_THAT(server.Control("data"), testing::HasSubstr(R"({"WordBuilding":[1,2]})"))
        << "the server hears";
    Unsynced::SetGameLevelCompleted(Mila, "WordBuilding", 3);
    Seconds(1);
    MainLoop::Close();
    const auto now = FromJson<Values>(Files::Read(file));
    for (auto& [key, value] : kept)
        if (key != levels && key != stamp) EXPECT_EQ(now.at(key).text, value.text) << key;
    EXPECT_EQ(now.at(levels).text, Replace(kept.at(levels).text, "1,2", "1,2,3"));
    EXPECT_GT(std::stoll(FromJson<std::string>(now.at(stamp).text)), 1700000000);
}
