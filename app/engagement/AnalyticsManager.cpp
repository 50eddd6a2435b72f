#include "app/engagement/AnalyticsManager.h"

#include "app/base/BuildInfo.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsQueue.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/device/Language.h"
#include "engine/device/Screen.h"
#include "engine/store/Files.h"

void AnalyticsManager::Initialize() {
    queue = Make<AnalyticsQueue>(Files::DataFolder() / "analytics_events.txt");
}

void AnalyticsManager::Record(const char* name, const Entries& entries) {
    AnalyticsEvent event(name);
    for (auto& [key, text] : entries) event.Set(key, text);
    QueueEvent(std::move(event));
}

void AnalyticsManager::QueueEvent(AnalyticsEvent event) {
    if (!AnalyticsManagerReady)
        return Log::Info("Analytics Manager was called before app was finished configuring. Ignoring {}",
                         event.Name());
    event.Set("event_id", NewGuid());
    try {
        AddAccountData(event);
        AddChildData(event);
        AddDeviceData(event);
        AddAppStateData(event);
    } catch (const std::exception& error) {
        Log::Warning("Error getting global data: {}", error.what());
        return BuildInfo::ReportError("AnalyticsData", error.what());
    }
    queue->Add(event.Json());
}

// The next four functions replace values that the event already has under the same name.

void AnalyticsManager::AddAccountData(AnalyticsEvent& event) {
    const GrownupModel& grownup = Users().Grownup();
    if (Users().IsTeacher())
        event.Set("teacher_id", grownup.teacherId);
    else if (grownup.GrownupId() > 0)
        event.Set("user_id", grownup.GrownupId());
    event.Set("guid", grownup.grownupGuid);
    event.SetUnlessEmpty("email", grownup.emailAddr);
    event.Set("cohort_id", grownup.cohortId);
    event.Set("grownup_name", grownup.grownupName);
    event.Set("grownup_age", grownup.grownupAge);
    event.Set("grownup_relation", StringExtensions::ToSnakeCase(grownup.grownupRelation));
    event.Set("learner_count", int64_t(grownup.children.size()));
}

void AnalyticsManager::AddChildData(AnalyticsEvent& event) {
    const auto child = Child();
    event.Set("learner_id", child ? child->childsId : "none");
    if (!child || !child->IsCompleted()) return;
    event.Set("learner_name", child->childsName);
    event.Set("learner_gender", child->childsGender);
    event.SetUnlessEmpty("learner_signup_age", child->childsAge);
    event.Set("learner_placed", child->placementLessonIndex);
    event.Set("learner_max_lesson", LessonDataManager::LessonNumber(child->CurrentLessonIndex()));
}

void AnalyticsManager::AddDeviceData(AnalyticsEvent& event) {
    Device& device = Device::I();
    event.Set("platform", BuildInfo::GetDeviceType());
    event.Set("device_id", device.Id());
    event.Set("environment", BuildInfo::IsDevelopmentBuild() ? "development" : "release");
    event.Set("device_orientation", ToSnakeCase(Screen::Orientation()));
    event.Set("version", Device::AppVersion());
    event.Set("event_at", Clock::UnixMilliseconds());
    event.Set("os", device.OperatingSystem());
    event.Set("device_type", device.Model());
    event.Set("device_rez", fmt::format("{:.0f}x{:.0f}", Screen::Size().x, Screen::Size().y));
    event.Set("language", StringExtensions::ToSnakeCase(Language::Name()));
}

void AnalyticsManager::AddAppStateData(AnalyticsEvent& event) {
    const auto& state = TemporaryData();
    if (state.OpenedLessonNumber < 0) return;
    event.Set("event_lesson_num", state.OpenedLessonNumber);
    event.Set("lesson_mode", ToSnakeCase(state.LessonMode));
}

void AnalyticsManager::AppStarted(bool isLoggedIn) {
    if (hasRaisedAppStartEvent) return;
    hasRaisedAppStartEvent = true;
    Record("app_started", {{"start_scene", isLoggedIn ? "map" : "ftue"}});
}

// Onboarding

AnalyticsManager::Entries AnalyticsManager::Family(const KnownFamily& family, Entries entries) {
    auto addUnlessEmpty = [&](const char* name, const std::string& text) {
        if (!text.empty()) entries.emplace_back(name, text);
    };
    const auto child = Users().CurrentChild();
    // Once the child's profile is complete, QueueEvent adds these values to every event.
    if (!child || !child->IsCompleted()) {
        addUnlessEmpty("learner_name", family.childsName);
        addUnlessEmpty("learner_signup_age", family.childsAge);
        addUnlessEmpty("learner_gender", family.childsGender);
        addUnlessEmpty("email", family.email);
        entries.emplace_back("learner_max_lesson", "0");
    }
    addUnlessEmpty("grownup_name", family.grownupName);
    addUnlessEmpty("grownup_age", family.grownupAge);
    addUnlessEmpty("grownup_relation", StringExtensions::ToSnakeCase(family.grownupRelation));
    return entries;
}

void AnalyticsManager::RecordFtueProgress(const std::string& screenName, const KnownFamily& family) {
    Record("onboarding_step", Family(family, {{"onboarding_step_name", screenName}}));
}

void AnalyticsManager::RecordFtueEmailSkipped(KnownFamily family) {
    family.email.clear(); // someone who skips this page may have typed half an address
    Record("onboarding_email_skipped", Family(family));
}

void AnalyticsManager::RecordFtueSingleAnswerSurveyResponse(const std::string& slideName,
                                                            const std::string& surveyPrompt,
                                                            const std::string& responseText,
                                                            const KnownFamily& family) {
    Entries entries = Family(family);
    entries.insert(
        entries.end(),
        {{"response_to", slideName}, {"survey_prompt", surveyPrompt}, {"survey_response", responseText}});
    Record("onboarding_survey_response", entries);
}

// Lessons

AnalyticsManager::Entry AnalyticsManager::Lesson(int lessonIndex) {
    return {"event_lesson_num", std::to_string(LessonDataManager::LessonNumber(lessonIndex))};
}

AnalyticsManager::Entries AnalyticsManager::LessonTask(int taskNumber, TaskType type, LessonLocation location,
                                                       std::optional<int> activityNumber) {
    Entries entries{{"lesson_task_num", std::to_string(taskNumber)}};
    if (activityNumber) entries.emplace_back("lesson_activity_num", std::to_string(*activityNumber));
    entries.insert(entries.end(),
                   {{"lesson_task_name", ToSnakeCase(type)}, {"lesson_location", ToSnakeCase(location)}});
    return entries;
}

void AnalyticsManager::WarningModalDisplayed(const std::string& modalName, const WarnedTask& task) {
    Record("warning_modal_displayed", Warning(task, {{"modal_name", modalName}}));
}

void AnalyticsManager::WarningModalButtonClicked(const std::string& modalButtonName,
                                                 const std::string& modalName, const WarnedTask& task) {
    Record("warning_modal_button_clicked",
           Warning(task, {{"modal_button_name", modalButtonName}, {"modal_name", modalName}}));
}

AnalyticsManager::Entries AnalyticsManager::Warning(const WarnedTask& task, Entries entries) {
    if (task.lessonIndex >= 0) entries.push_back(Lesson(task.lessonIndex));
    if (!task.taskName.empty()) entries.emplace_back("lesson_task_name", task.taskName);
    if (task.location) entries.emplace_back("lesson_location", ToSnakeCase(*task.location));
    return entries;
}

AnalyticsManager::Entries AnalyticsManager::Guide(int taskNumber, TaskType type,
                                                  std::optional<int> activityNumber) {
    Entries entries{{"grownup_guide_task_num", std::to_string(taskNumber)},
                    {"grownup_guide_task_name", ToSnakeCase(type)}};
    if (activityNumber) entries.emplace_back("grownup_guide_activity_num", std::to_string(*activityNumber));
    return entries;
}

// Books and videos

AnalyticsManager::Entries AnalyticsManager::Book(const OpenedBook& book, std::optional<int> page) {
    Entries entries{{"book_location", ToSnakeCase(book.location)},
                    {"book_name", StringExtensions::ToSnakeCase(book.title)}};
    if (page) entries.emplace_back("book_spread", std::to_string(*page));
    if (book.location != BookLocation::Lesson)
        entries.emplace_back("book_availability", ToSnakeCase(book.availability));
    return entries;
}

void AnalyticsManager::BookPage(const char* name, const OpenedBook& book, int page) {
    Log::Info("{} {}", name, page);
    Record(name, Book(book, page));
}

AnalyticsManager::Entries AnalyticsManager::Video(const WatchedFilm& film) {
    Entries entries{{"video_location", ToSnakeCase(film.location)}};
    if (film.location == VideoLocation::Library)
        entries.emplace_back("video_availability", film.isUnlocked ? "unlocked" : "locked");
    entries.emplace_back("video_name", ToSnakeCase(film.name));
    if (film.lessonLocation) entries.emplace_back("lesson_location", ToSnakeCase(*film.lessonLocation));
    return entries;
}
