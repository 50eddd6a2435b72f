#include "older/records/AnalyticsManagerLegacy.h"

#include "app/base/BuildInfo.h"
#include "app/base/LogUtil.h"
#include "app/base/Masked.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/shell/AppManager.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Preferences.h"

COMPONENT(AnalyticsManagerLegacy)

using Queue = std::vector<CustomAnalyticsEvent>;
static constexpr const char* PrefsAnalyticsKey = "CUSTOM_EVENT_Q";

std::string CustomAnalyticsEvent::ToString() const {
    std::string text;
    for (auto& [key, value] : m_keyValues) text += key + ":" + value + "\n";
    return text;
}

// --- The queue ---

static Queue LoadQueue() { return Preferences::GetJson<Queue>(PrefsAnalyticsKey); }

static void SaveQueue(const Queue& queue) {
    Preferences::SetJson(PrefsAnalyticsKey, queue);
    Preferences::Save();
}

Task<> AnalyticsManagerLegacy::HandleCustomEventRequests(CustomAnalyticsEvent event) {
    event.m_keyValues = event.m_keyValues + GetCommonData();
    Queue queue = LoadQueue();
    queue.push_back(std::move(event));
    SaveQueue(queue);
    co_await SendQueue();
}

static Task<WebReply> Post(CustomAnalyticsEvent event) {
    WebFields form;
    for (auto& [key, value] : event.m_keyValues) form.emplace_back(key, value);
    const std::string endpoint = QvApi::BaseAddress + "api/analytics";
    // The log only gets the event's name, which comes first. The other fields identify the family.
    const std::string name = form.empty() ? "" : form.front().second;
    LogUtil::Log(endpoint + "\n" + name, LogContext::Analytics);
    const WebReply reply = co_await Send({.url = endpoint, .method = "POST", .body = FormBody(form)});
    if (reply.outcome == WebOutcome::ProtocolError)
        Log::Error("Error ({}): {}\n{}\n{}\nResponse payload: {}", reply.code, reply.error, endpoint, name,
                   Masked(reply.text));
    co_return reply;
}

static bool ShouldRetryLater(const WebReply& reply) {
    if (reply.outcome == WebOutcome::ConnectionError) return true;
    constexpr int64_t temporaryErrors[] = {408, 503, 504, 522};
    return std::ranges::find(temporaryErrors, reply.code) != std::end(temporaryErrors);
}

// Events stay in the queue until they've arrived or been rejected permanently.
Task<> AnalyticsManagerLegacy::SendQueue() {
    if (isSending) co_return;
    isSending = true;
    while (Device::I().Network() != NetworkKind::None) {
        Queue queue = LoadQueue();
        if (queue.empty()) break;
        const WebReply reply = co_await Post(queue.front());
        if (ShouldRetryLater(reply)) break;
        queue = LoadQueue(); // other events may have been added in the meantime
        queue.erase(queue.begin());
        SaveQueue(queue);
        co_await Delay(100);
    }
    isSending = false;
}

void AnalyticsManagerLegacy::Record(const std::string& eventName, const Pairs& pairs) {
    CustomAnalyticsEvent event = CreateCustomAnalyticEvent(eventName);
    event.m_keyValues = event.m_keyValues + pairs;
    UpdateEventQueue(event);
}

// --- Event contents ---

bool AnalyticsManagerLegacy::HasGoodChildData() {
    const auto child = Users().CurrentChild();
    return child && child->IsCompleted();
}

AnalyticsManagerLegacy::Pairs AnalyticsManagerLegacy::GetChildEventData() {
    if (!HasGoodChildData()) return {};
    const auto child = Users().CurrentChild();
    return Pairs{{"childName", child->childsName}, {"childGender", child->childsGender}} +
           UnlessEmpty("childAge", child->childsAge) +
           Pairs{Lesson(child->CurrentLessonIndex(), "childLesson")};
}

AnalyticsManagerLegacy::Pairs AnalyticsManagerLegacy::GetFtueChildEventData(const std::string& childName,
                                                                            const std::string& childAge,
                                                                            const std::string& childGender,
                                                                            const std::string& email) {
    if (HasGoodChildData()) return {};
    return UnlessEmpty("childName", childName) + UnlessEmpty("childAge", childAge) +
           UnlessEmpty("childGender", childGender) + UnlessEmpty("email", email) +
           Pairs{{"childLesson", "0"}};
}

AnalyticsManagerLegacy::Pairs AnalyticsManagerLegacy::GetCommonData() {
    const GrownupModel& grownup = Users().Grownup();
    const auto child = Users().CurrentChild();
    Pairs pairs;
    if (Users().IsTeacher())
        pairs.push_back(Number("teacherId", grownup.teacherId));
    else if (grownup.GrownupId() >= 0)
        pairs.push_back(Number("grownupId", grownup.GrownupId()));
    pairs.push_back({"grownup", grownup.grownupGuid});
    if (!grownup.emailAddr.empty()) pairs.push_back({"email", grownup.emailAddr});
    pairs.push_back(Number("cohortID", grownup.cohortId));
    if (child) {
        pairs.push_back({"childID", child->childsId});
        pairs.push_back({"childIndex", "0"});
    }
    return pairs + GetChildEventData() +
           Pairs{{"platform", "Android"},
                 {"deviceId", Device::I().Id()},
                 {"environment", BuildInfo::IsDevelopmentBuild() ? "development" : "release"},
                 {"isTablet", TrueOrFalse(AppManager::IsTablet())},
                 {"orientation", EnumName(Screen::Orientation())},
                 {"buildNumber", Device::AppVersion()},
                 {"eventAt", std::to_string(Clock::UnixSeconds())},
                 {"osVer", Device::I().OperatingSystem()},
                 {"deviceVer", Device::I().Model()},
                 {"deviceRez", fmt::format("{:.0f}x{:.0f}", Screen::Size().x, Screen::Size().y)}};
}

AnalyticsManagerLegacy::Pair AnalyticsManagerLegacy::Lesson(int index, const char* key) {
    return {key, std::to_string(LessonDataManager::LessonNumber(index))};
}
AnalyticsManagerLegacy::Pair AnalyticsManagerLegacy::CurrentTask() {
    return Number("taskNum", Users().CurrentChild()->CurrentTaskIndex());
}
AnalyticsManagerLegacy::Pairs AnalyticsManagerLegacy::LessonAndTask(int lessonIndex, int taskNumber) {
    Pairs pairs;
    if (lessonIndex >= 0) pairs.push_back(Lesson(lessonIndex));
    if (taskNumber >= 0) pairs.push_back(Number("taskNum", taskNumber));
    return pairs;
}
AnalyticsManagerLegacy::Pairs AnalyticsManagerLegacy::FtueStep(const std::string& screenName,
                                                               float stepNumber) {
    return {{"ftue_setup_step_num", fmt::format("{}", stepNumber)},
            Number("ftue_setup_ver", FtueSetupVersion),
            {"screenName", screenName}};
}
AnalyticsManagerLegacy::Pairs AnalyticsManagerLegacy::Notification(const std::string& id,
                                                                   const std::string& title,
                                                                   const std::string& body,
                                                                   bool shownInForeground) {
    return {
        {"id", id}, {"title", title}, {"body", body}, {"shownInForeground", TrueOrFalse(shownInForeground)}};
}

void AnalyticsManagerLegacy::RecordAppStart(const std::string& startSceneName) {
    Pairs pairs =
        Pairs{Number("ftue_setup_ver", FtueSetupVersion)} + UnlessEmpty("startScene", startSceneName);
    if (LowerAscii(startSceneName).find("ftue") != std::string::npos)
        pairs.push_back(Number("ftue_setup_step_num", 1));
    Record("appStart", pairs);
}

static const char* LessonStatus(int lessonDiffFromCurrent, bool isAvailable, bool isNonZeroOnboardingLesson) {
    if (lessonDiffFromCurrent < 1) return "completed";
    if (isNonZeroOnboardingLesson) return "uncompleted";
    if (lessonDiffFromCurrent >= 2) return "future";
    return isAvailable ? "next" : "nextLocked";
}

void AnalyticsManagerLegacy::RecordLessonTapped(int lessonIndex, int lessonDiffFromCurrent, bool isAvailable,
                                                bool isNonZeroOnboardingLesson) {
    const char* status = LessonStatus(lessonDiffFromCurrent, isAvailable, isNonZeroOnboardingLesson);
    Record(isNonZeroOnboardingLesson ? "onboardingView" : "lessonView",
           {Lesson(lessonIndex), {"lessonStatus", status}});
}
