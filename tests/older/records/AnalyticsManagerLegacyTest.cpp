#include "older/records/AnalyticsManagerLegacy.h"
#include "engine/store/Preferences.h"
#include "tests/app/user/FamilyTest.h"

using testing::HasSubstr;
using AnalyticsManagerLegacyTest = FamilyTest;

TEST_F(AnalyticsManagerLegacyTest, OnlyWhatHasArrivedLeavesTheQueue) {
    const Ref<AnalyticsManagerLegacy> analytics = Object::New("analytics")->Add<AnalyticsManagerLegacy>();
    auto waiting = [] {
        return Preferences::GetJson<std::vector<CustomAnalyticsEvent>>("CUSTOM_EVENT_Q").size();
    };
    SetOffline(true);
    analytics->RecordBookRedoEvent("A Rat");
    analytics->RecordLessonTapped(12, 1, false, false);
    EXPECT_EQ(waiting(), 2u);

    server.Control("misbehave", R"({"call": "analytics", "times": 1, "status": 200, "body": "thanks"})");
    server.Control("misbehave", R"({"call": "analytics", "status": 503})");
    SetOffline(false);
    analytics->RecordVideoEvent("videoStart", "", 3, 1); // there's no such video
    analytics->RecordReviewRequested();
    Seconds(1);
    EXPECT_EQ(waiting(), 2u) << "the first one has arrived";
    const auto left = Preferences::GetJson<std::vector<CustomAnalyticsEvent>>("CUSTOM_EVENT_Q");
    EXPECT_THAT(left[0].ToString(),
                HasSubstr("eventName:lessonView\neventLesson:13\nlessonStatus:nextLocked\n"));

    server.Control("behave");
    server.Control("misbehave", R"({"call": "analytics", "status": 400})");
    analytics->RecordGrownupLogout();
    Seconds(1);
    EXPECT_EQ(waiting(), 0u) << "an event refused for good doesn't hold up the others";

    LogIn();
    log.clear();
    analytics->RecordBookRedoEvent("A Rat");
    Seconds(1);
    EXPECT_THAT(log, testing::Each(testing::Not(HasSubstr("Mila"))));
}
