#include "app/engagement/AnalyticsManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "tests/app/user/FamilyTest.h"

using testing::ElementsAre;

class AnalyticsTest : public FamilyTest {
protected:
    using Event = std::vector<std::pair<std::string, std::optional<std::string>>>;

    AnalyticsTest() { Analytics().AnalyticsManagerReady = true; }
    static AnalyticsManager& Analytics() { return AnalyticsManager::I(); }
    static std::filesystem::path File() { return Files::DataFolder() / "analytics_events.txt"; }

    // Kills the app, and starts it on another device with the file it had written.
    void StartAfterKill(const std::string& device) {
        auto left = Files::ReadLines(File());
        auto network = SimulatedDevice::I().network;
        std::filesystem::create_directories(folder / device);
        std::ofstream file(folder / device / "analytics_events.txt");
        for (auto& line : left) file << line << "\n";
        file.close();
        StartOn(device);
        SimulatedDevice::I().network = network;
        Analytics().AnalyticsManagerReady = true;
    }

    std::vector<Event> Arrived() { return FromJson<std::vector<Event>>(server.Control("events")); }
    std::vector<std::string> ArrivedActivities() {
        std::vector<std::string> activities;
        for (const Event& event : Arrived()) activities.push_back(event[1].second.value_or("none"));
        return activities;
    }
    std::vector<std::string> LogOf(std::string_view part) {
        std::vector<std::string> found;
        for (auto& entry : log)
            if (entry.find(part) != std::string::npos) found.push_back(entry);
        return found;
    }
};

TEST_F(AnalyticsTest, NothingIsLostWithoutNetworkAndWhenTheAppIsKilled) {
    std::vector<std::string> recorded;
    auto record = [&](int count) {
        while (count-- > 0) {
            recorded.push_back(std::to_string(recorded.size()));
            Analytics().PrintableActivitiesViewed(recorded.back());
        }
    };
    SetOffline(true);
    record(500);
    EXPECT_EQ(LogOf("No internet connection").size(), 1u);
    StartAfterKill("second");
    record(400);
    SetOffline(false);
    record(1);
    while (Arrived().size() < 600) Frames(30);
    EXPECT_LT(Files::ReadLines(File()).size(), 320u) << "all would be sent again";
    StartAfterKill("third"); // in the middle of sending events
    for (int frame = 0; frame < 5000 && std::filesystem::exists(File()); ++frame) Frames(1);
    EXPECT_EQ(ArrivedActivities(), recorded);
    EXPECT_FALSE(std::filesystem::exists(File()));
}

TEST_F(AnalyticsTest, EventsLeaveTheLastDiskSpaceForProgress) {
    SetOffline(true);
    DiskSpace::simulatedSize = DiskSpace::Reserve + 30000;
    for (int i = 0; i < 100; ++i) Analytics().PrintableActivitiesViewed(std::to_string(i));
    EXPECT_LT(file_size(File()), 30000u);
    EXPECT_GT(file_size(File()), 20000u);
}

TEST_F(AnalyticsTest, AFullQueueLosesTheOldestEventAndGoesOnWithWhatFollows) {
    SetOffline(true);
    for (int i = 0; i < 1002; ++i) Analytics().PrintableActivitiesViewed(std::to_string(i));
    SetOffline(false);
    // While the server is slow to answer the first event, the full queue drops that one and the next.
    server.Control("misbehave", R"({"call": "analytics", "delay": 50, "times": 1})");
    for (int i = 1002; i < 1005; ++i) Analytics().PrintableActivitiesViewed(std::to_string(i));
    for (int frame = 0; frame < 5000 && std::filesystem::exists(File()); ++frame) Frames(1);
    auto activities = ArrivedActivities();
    ASSERT_EQ(activities.size(), 1001u);
    EXPECT_EQ(activities[0], "3");
    for (size_t i = 1; i < activities.size(); ++i) ASSERT_EQ(activities[i], std::to_string(i + 4));
}

TEST_F(AnalyticsTest, BrokenLinesAreReportedAndSkipped) {
    MainLoop::Close();
    std::ofstream(File()) << "\xEF\xBB\xBF\n  \nnull\n{}\n{\"event_id\": 7}\nno JSON\n"
                          << R"({"event_name":"good","activity":"yes","event_id":"1"})"
                          << "\n{\"event_na";
    Device::isDevelopmentBuild = false;
    Analytics();
    Seconds(1);
    EXPECT_THAT(ArrivedActivities(), ElementsAre("yes"));
    EXPECT_EQ(LogOf("Crash report: EmptyAnalyticsEvent").size(), 1u);
    EXPECT_EQ(LogOf("Crash report: InvalidAnalyticsEvent").size(), 5u);
    EXPECT_FALSE(std::filesystem::exists(File()));
}

TEST_F(AnalyticsTest, ARefusedEventStaysFirstAndIsRetriedLessAndLessOften) {
    server.Control("misbehave", R"({"call": "analytics", "errors": ["unknown"]})");
    Analytics().PrintableActivitiesViewed("first");
    Seconds(0.5);
    Analytics().PrintableActivitiesViewed("second");
    Seconds(19.5);
    auto retries = [&] {
        std::string delays;
        for (auto& entry : LogOf("Retrying")) {
            const size_t number = entry.find("after ") + 6;
            delays += entry.substr(number, entry.find(' ', number) + 1 - number);
        }
        log.clear();
        return delays;
    };
    EXPECT_EQ(retries(), "1 2 4 8 16 ");
    Seconds(3600);
    EXPECT_EQ(retries().substr(0, 23), "32 64 128 256 300 300 3");
    server.Control("behave");
    Seconds(301);
    EXPECT_THAT(ArrivedActivities(), ElementsAre("first", "second"));

    server.Control("misbehave", R"({"call": "analytics", "status": 503})");
    Analytics().PrintableActivitiesViewed("third");
    Seconds(0.5);
    EXPECT_EQ(retries(), "1 ");
}

// An event's fields in order, with values only if they're predictable.
static std::string Told(const std::vector<std::pair<std::string, std::optional<std::string>>>& event) {
    static const std::set<std::string> made{"event_id", "event_at", "guid"};
    std::string text;
    for (auto& [name, value] : event)
        text += name + (made.contains(name) ? "" : "=" + value.value_or("null")) + "\n";
    return text;
}

TEST_F(AnalyticsTest, EventsSayWhoWasPlayingOnWhatAndWhere) {
    LogIn();
    Analytics().LessonOpen(3, "unlocked");
    TemporaryDataPersistence::Instance().OpenedLessonNumber = 13;
    Analytics().RecordNewLoginEmailSubmitted(false, "other@family.example");
    Analytics().LessonOpen(3, "unlocked");
    Seconds(1);
    auto events = Arrived();
    ASSERT_EQ(events.size(), 4u); // the first one is for the login
    EXPECT_EQ(events[1][1].second, "4");
    EXPECT_EQ(events[3][1].second, "13");
    EXPECT_EQ(events[3][5].second, Users().Grownup().grownupGuid);
    EXPECT_EQ(Told(events[2]), R"(event_name=log_in_email_submitted
user_role=parent
email=robin@family.example
event_id
user_id=1001
guid
cohort_id=4
grownup_name=Robin
grownup_age=35-44
grownup_relation=parent
learner_count=2
learner_id=5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a01
learner_name=Mila
learner_gender=female
learner_signup_age=5
learner_placed=-1
learner_max_lesson=13
platform=android
device_id=tablet
environment=development
device_orientation=landscape_left
version=1.0.0
event_at
os=Stepped time
device_type=Simulated tablet
device_rez=1024x768
language=english
event_lesson_num=13
lesson_mode=normal
)");
}

TEST_F(AnalyticsTest, EachKindOfEventHasItsOwnFields) {
    using enum AnalyticsManager::BookAvailability;
    auto& a = Analytics();
    struct {
        std::function<void()> record;
        const char* expected;
    } cases[] = {
        {[&] { a.LessonOpen(-1, "locked"); }, "lesson_open event_lesson_num=1 lesson_availability=locked"},
        {[&] { a.LessonSurveyAction("go", 500); },
         "lesson_survey_action event_lesson_num=120 lesson_survey_action_taken=go"},
        {[&] { a.LessonTaskStart(2, TaskType::ProgramOverview, LessonLocation::SuggestedActivities); },
         "lesson_task_start lesson_task_num=2 lesson_task_name=program_overview "
         "lesson_location=suggested_activities"},
        {[&] { a.WarningModalDisplayed("skip"); }, "warning_modal_displayed modal_name=skip"},
        {[&] {
             a.WarningModalButtonClicked(
                 "ok", "skip", {.lessonIndex = 4, .taskName = "Rhyming", .location = LessonLocation::Lesson});
         },
         "warning_modal_button_clicked modal_button_name=ok modal_name=skip event_lesson_num=5 "
         "lesson_task_name=Rhyming lesson_location=lesson"},
        {[&] { a.GrownupGuideTaskExit(1, TaskType::GrownupSoundSliders, 3); },
         "grownup_guide_task_exit grownup_guide_task_num=1 grownup_guide_task_name=grownup_sound_sliders "
         "grownup_guide_activity_num=3"},
        {[&] { a.BookOpen({Locked, "The Red Hen", BookLocation::Lesson}); },
         "book_open book_location=lesson book_name=the_red_hen"},
        {[&] { a.BookPageShown({Preview, "Sam", BookLocation::Library}, 2); },
         "book_page_shown book_location=library book_name=sam book_spread=2 book_availability=preview"},
        {[&] { a.VideoSkip({VideoNameKey::AbcSong, VideoLocation::FTUE}); },
         "video_skip video_location=ftue video_name=abc_song"},
        {[&] { a.VideoOpen({VideoNameKey::AbcSong, VideoLocation::Library, false, LessonLocation::Lesson}); },
         "video_open video_location=library video_availability=locked video_name=abc_song "
         "lesson_location=lesson"},
        {[&] { a.RecordGrownupGateShown(GrownupGateAnalyticsDestination::PhysicalBooksWebpageAccess); },
         "grownup_gate_shown gated_action=physical_books_webpage_access"},
        {[&] { a.RecordFtueEmailSkipped({.email = "mia@"}); },
         "onboarding_email_skipped learner_max_lesson=0"},
        {[&] {
             a.RecordFtueMultiAnswerSurveyResponse(
                 "s", "Why?", {"a", "b"}, {.childsName = "Mia", .childsAge = "4", .grownupRelation = "Aunt"});
         },
         "onboarding_survey_response learner_name=Mia learner_signup_age=4 learner_max_lesson=0 "
         "grownup_relation=null "
         "response_to=s survey_prompt=Why? survey_response=[\"a\",\"b\"]"},
    };
    for (auto& one : cases) one.record();
    Seconds(1);
    auto events = Arrived();
    ASSERT_EQ(events.size(), std::size(cases));
    for (size_t i = 0; i < events.size(); ++i) {
        std::string told = events[i][0].second.value();
        for (size_t at = 1; events[i][at].first != "event_id"; ++at)
            told += " " + events[i][at].first + "=" + events[i][at].second.value_or("null");
        EXPECT_EQ(told, cases[i].expected);
    }
}

TEST_F(AnalyticsTest, EventsBeforeTheStartAreLost) {
    Analytics().AnalyticsManagerReady = false;
    Analytics().AppStarted(true);
    Analytics().AnalyticsManagerReady = true;
    Analytics().AppStarted(true); // recorded only once per run
    Seconds(1);
    EXPECT_THAT(Arrived(), ElementsAre());
    EXPECT_EQ(LogOf("Ignoring app_started").size(), 1u);
}
