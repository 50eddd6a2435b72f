#include "app/user/QvApi.h"

#include "app/base/BuildInfo.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/base/Masked.h"
#include "app/user/JsonBody.h"
#include "app/user/SaveDataMigrator.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/net/WebRequest.h"

namespace {

enum class Identity { None, Account };

std::string Headers(const WebReply& reply) {
    std::string text = "Response Headers:";
    for (auto& [name, value] : reply.headers) text += "\n" + name + ": " + value;
    return text;
}

void LogConnectionError(const WebRequest& request, const WebReply& reply) {
    if (BuildInfo::IsDevelopmentBuild() || Device::I().Network() == NetworkKind::None) return;
    std::string replyText = reply.text.empty() ? "No response text" : Masked(reply.text);
    if (replyText.size() > 500) replyText = replyText.substr(0, 500) + "... (truncated)";
    const bool isProtocolError = reply.outcome == WebOutcome::ProtocolError;
    std::string text = "API Connection Error\n\n";
    text += fmt::format("Server Response: `{}`\n\n", replyText);
    text += fmt::format("Error: {}\n", reply.error);
    text += fmt::format("Response Code: {}\n", reply.code);
    text += fmt::format("JSON Sent: {}\n", Masked(request.body));
    text += fmt::format("URL: {}\n", request.url);
    text += fmt::format("Error Type: {}\n", isProtocolError ? "ProtocolError" : "ConnectionError");
    text += fmt::format("Is Done: {}\n", reply.outcome != WebOutcome::InProgress);
    text += fmt::format("Headers: {}\n", Headers(reply));
    text += fmt::format("App Version: {}\n", Device::AppVersion());
    Log::Write(LogKind::Info, text);
}

void ReportUnreadable(const WebRequest& request, const WebReply& reply, const char* message, const char* kind,
                      const std::exception& error) {
    Log::Error("{}{}", message, error.what());
    BuildInfo::ReportError(
        fmt::format("API Json Parsing Error ({})", kind),
        fmt::format("{}\n\nResponse Code: {}\nJSON Sent: {}\nURL: {}\nDevice ID: {}\nApp Version: {}\n",
                    Masked(reply.text), reply.code, Masked(request.body), request.url, Device::I().Alias(),
                    Device::AppVersion()));
}

WebRequest Request(const std::string& path, std::string json, Identity identity) {
    WebRequest request{
        .url = QvApi::BaseAddress + "api/" + path,
        .method = "POST",
        .headers = {{"Content-Type", "application/json"},
                    {"qv-device-id", Device::I().Id()},
                    {"qv-app-version", Device::AppVersion()},
                    {"qv-curriculum-version", std::to_string(SaveDataMigrator::GetLatestVersion())}},
        .body = std::move(json)};
    if (identity == Identity::None) return request;
    const GrownupModel& grownup = Users().Grownup();
    if (Users().IsTeacher()) {
        request.headers.emplace_back("qv-teacher-id", std::to_string(grownup.teacherId));
        request.headers.emplace_back("qv-pin", grownup.pin);
    } else {
        request.headers.emplace_back("qv-grownup-id", std::to_string(grownup.GrownupId()));
    }
    return request;
}

template <class T>
Task<QvApiResponse<T>> PostText(std::string path, std::string json, Identity identity = Identity::Account) {
    const WebRequest request = Request(path, std::move(json), identity);
    const WebReply reply = co_await Send(request);
    QvApiResponse<T> response;
    if (reply.outcome != WebOutcome::Success) {
        LogConnectionError(request, reply);
        response.status = ResponseStatus::ConnectionError;
        co_return response;
    }
    try {
        FromJson(reply.text, response, Nulls::Skip);
        co_return response;
    } catch (const JsonSyntaxError& error) {
        ReportUnreadable(request, reply, "Failed to read response: ", "Read", error);
    } catch (const JsonKindError& error) {
        ReportUnreadable(request, reply, "Failed to deserialize response: ", "Deserialize", error);
    } catch (const std::exception& error) {
        ReportUnreadable(request, reply, "An unexpected exception occured: ", "Unexpected", error);
    }
    co_return QvApiResponse<T>(); // its status is Unknown: there was a reply, but it's unreadable
}

template <class T>
Task<QvApiResponse<T>> Post(std::string path, const JsonBody& body, Identity identity = Identity::Account) {
    return PostText<T>(std::move(path), body.Text(), identity);
}

int AccountId(const TeacherLoginResponse& login) { return login.teacherId; }
int AccountId(const auto& login) { return login.grownupId; }

// A login only counts as successful if the reply identifies an account.
template <class T> Task<QvApiResponse<T>> LogIn(std::string path, JsonBody body) {
    auto response = co_await Post<T>(path, body, Identity::None);
    const bool hasAccount = response.data && AccountId(*response.data) >= 1;
    if (response.Successful() && !hasAccount) {
        Log::Error("The reply to {} names no account", path);
        response.status = ResponseStatus::Unknown;
    }
    co_return response;
}

const GrownupModel& Account() { return Users().Grownup(); }

// Teachers and parents use the same calls under different paths.
std::string OwnPath(const char* call) {
    return (Users().IsTeacher() ? "v4/teacher/" : "v4/grownup/") + std::string(call);
}

// Progress can't belong to an account that was never registered on the server. The released app reports this
// mistake and sends nothing. Development builds can't report it, so they let the server refuse the request.
Task<QvApiResponse<EmptyResponse>> PostProgress(const char* caller, std::string argumentsToReport,
                                                JsonBody body) {
    const bool isRegistered = Account().GrownupId() >= 0;
    if (!isRegistered && !BuildInfo::IsDevelopmentBuild()) {
        BuildInfo::ReportError(
            fmt::format("{}: Missing/Invalid grownupId", caller),
            fmt::format("{} called with invalid or missing grownupId.\n{}", caller, argumentsToReport));
        co_return {}; // its status is Unknown
    }
    co_return co_await Post<EmptyResponse>(OwnPath("lesson-complete"), body);
}

} // namespace

std::string QvApi::BaseAddress = DefaultAddress();
std::string QvApi::DefaultAddress() {
    return BuildInfo::IsDevelopmentBuild() ? "http://127.0.0.1:8700/" : MEMBER_SERVER;
}

// --- Families ---

QvApi::Reply<FtueSignupResponse> QvApi::FtueSignup(FtueSignupRequest family) {
    JsonBody body{{"avatarNumber", family.avatarNumber},
                  {"childsAge", family.childsAge},
                  {"childsGender", family.childsGender},
                  {"childsName", family.childsName},
                  {"cohortId", Account().cohortId},
                  {"deviceType", std::string(BuildInfo::GetDeviceType())},
                  {"timeZone", TimezoneHelper::TimeZoneAbbreviation()},
                  {"utcOffset", TimezoneHelper::UtcOffset()},
                  {"childsReadinessResponses", family.childsReadinessResponses},
                  {"deviceId", Device::I().Id()},
                  {"childsGuid", family.childsGuid},
                  {"forceParent", family.overrideTeacherAccount},
                  {"grownupGuid", Account().grownupGuid},
                  {"grownupName", OrNull(family.grownupName)},
                  {"grownupAge", OrNull(family.grownupAge)},
                  {"grownupRelation", OrNull(family.grownupRelation)},
                  {"childsClassCode", OrNull(family.childsClassCode)}};
    if (family.noEmail)
        body.Add("noEmail", true);
    else
        body.Add("email", OrNull(family.email));
    return LogIn<FtueSignupResponse>("v4/grownup/signup", body);
}

QvApi::Reply<GrownupLoginResponse> QvApi::GrownupLogin(std::string email) {
    return LogIn<GrownupLoginResponse>(
        "v4/grownup/login",
        {{"email", email}, {"deviceId", Device::I().Id()}, {"grownupGuid", Account().grownupGuid}});
}

QvApi::Reply<GrownupLoginResponse> QvApi::GrownupLoginByHash(std::string loginHash) {
    return LogIn<GrownupLoginResponse>("v4/grownup/login",
                                       {{"loginHash", loginHash}, {"deviceId", Device::I().Id()}});
}

QvApi::Reply<GrownupLoginResponse> QvApi::GrownupValidateDevice(std::string email) {
    return LogIn<GrownupLoginResponse>("v4/grownup/login",
                                       {{"email", email}, {"deviceId", Device::I().Id()}, {"polling", 1}});
}

QvApi::Reply<EmptyResponse> QvApi::UpdateGrownupProfile(std::string name, std::string email,
                                                        std::string relation) {
    JsonBody body{
        {"grownupId", Account().GrownupId()}, {"grownupGuid", Account().grownupGuid}, {"emailAddr", email}};
    if (!name.empty()) body.Add("grownupName", name);
    if (!relation.empty()) body.Add("grownupRelation", relation);
    return Post<EmptyResponse>("v4/grownup/edit-grownup", body, Identity::Account);
}

QvApi::Reply<ChildModel> QvApi::AddChild(int avatarNumber, std::string childsAge, std::string childsGender,
                                         std::string childsName, std::string childsClassCode,
                                         std::string childsGuid) {
    return Post<ChildModel>("v4/grownup/add-child", {{"avatarNumber", avatarNumber},
                                                     {"childsAge", childsAge},
                                                     {"childsGender", childsGender},
                                                     {"childsName", childsName},
                                                     {"childsGuid", childsGuid},
                                                     {"childsClassCode", OrNull(childsClassCode)}});
}

QvApi::Reply<EmptyResponse> QvApi::ArchiveChild(std::string childsGuid) {
    return Post<EmptyResponse>("v4/grownup/archive-child", {{"childsGuid", childsGuid}});
}

QvApi::Reply<ClassCodeChild> QvApi::CheckClassCode(std::string childsClassCode) {
    return Post<ClassCodeChild>("v4/grownup/check-class-code", {{"childsClassCode", childsClassCode}},
                                Identity::None);
}

QvApi::Reply<UseClassCodeResponse> QvApi::UseClassCode(std::string childsGuid, std::string childsClassCode) {
    return Post<UseClassCodeResponse>("v4/grownup/use-class-code",
                                      {{"childsGuid", childsGuid}, {"childsClassCode", childsClassCode}});
}

// --- Teachers ---

QvApi::Reply<TeacherLoginResponse> QvApi::TeacherEmailExists(std::string email) {
    return Post<TeacherLoginResponse>("v4/teacher/email-exists", {{"email", email}}, Identity::None);
}

QvApi::Reply<TeacherLoginResponse> QvApi::TeacherLogin(std::string email, std::string pin) {
    return LogIn<TeacherLoginResponse>("v4/teacher/login", {{"email", email}, {"pin", pin}});
}

QvApi::Reply<TeacherGetChildrenResponse> QvApi::TeacherAdminGetChildren() {
    return PostText<TeacherGetChildrenResponse>("v4/teacher/children", "");
}

QvApi::Reply<EmptyResponse> QvApi::TeacherSetAvatar(int avatarNumber, int userId, std::string childsGuid) {
    return Post<EmptyResponse>(
        "v4/teacher/set-avatar",
        {{"avatarNumber", avatarNumber}, {"userId", userId}, {"childsGuid", childsGuid}});
}

QvApi::Reply<ChildModel> QvApi::TeacherSwitchChild(std::string childsGuid, int userId) {
    return Post<ChildModel>("v4/teacher/switch-child", {{"childsGuid", childsGuid}, {"userId", userId}});
}

// --- Families and teachers ---

QvApi::Reply<OpenAppSyncResponse> QvApi::OpenAppSync() {
    const auto child = Users().CurrentChild();
    // Families send "" and get data for all their children. Teachers send null if no pupil is playing.
    std::optional<std::string> childsGuid = "";
    if (Users().IsTeacher()) childsGuid = child ? OrNull(child->childsId) : std::nullopt;
    return Post<OpenAppSyncResponse>(OwnPath("open-app-sync"), {{"childsGuid", childsGuid}});
}

QvApi::Reply<EmptyResponse> QvApi::UpdateLessonProgress(std::shared_ptr<ChildModel> child) {
    const int lesson = child->CurrentLessonIndex(), task = child->CurrentTaskIndex();
    const int placement = child->placementLessonIndex;
    const int version = SaveDataMigrator::GetLatestVersion();
    const int unlocked = Account().UnlockedGrownupGuidesMask();
    const int completed = Account().CompletedGrownupGuidesMask();
    const int64_t stamp = child->LastLessonCompletedStamp();
    const std::string argumentsToReport =
        fmt::format("ChildsId (param): {}\ncurrentLessonIndex (param): {}\n"
                    "currentTaskIndex (param): {}\nplacementLessonIndex (param): {}\n"
                    "curriculumVersion (param): {}\nunlockedGrownupGuides (param): {}\n"
                    "completedGrownupGuides (param): {}\nlastLessonCompletedStamp (param): {}\n",
                    child->childsId, lesson, task, placement, version, unlocked, completed, stamp);
    return PostProgress(
        "UpdateLessonProgress", argumentsToReport,
        {{"childsGuid", child->childsId},
         {"currentLessonIndex", lesson},
         {"currentTaskIndex", task},
         {"placementLessonIndex", std::max(placement, 0)}, // -1, for no placement, is sent as 0
         {"curriculumVersion", version},
         {"unlockedGrownupGuides", unlocked},
         {"completedGrownupGuides", completed},
         {"lastLessonCompletedStamp", stamp}});
}

QvApi::Reply<EmptyResponse> QvApi::UpdateGrownupGuideProgress(std::string childsId,
                                                              int unlockedGrownupGuidesMask,
                                                              int completedGrownupGuidesMask) {
    const std::string argumentsToReport =
        fmt::format("ChildsId (param): {}\nunlockedGrownupGuidesMask (param): {}\n"
                    "completedGrownupGuidesMask (param): {}\n",
                    childsId, unlockedGrownupGuidesMask, completedGrownupGuidesMask);
    return PostProgress("UpdateGrownupGuideProgress", argumentsToReport,
                        {{"childsGuid", childsId},
                         {"unlockedGrownupGuides", unlockedGrownupGuidesMask},
                         {"completedGrownupGuides", completedGrownupGuidesMask}});
}

QvApi::Reply<EmptyResponse> QvApi::TeacherChildPlayedGame(std::string game, std::string childsGuid) {
    return Post<EmptyResponse>("v4/teacher/play-game", {{"game", game}, {"childsGuid", childsGuid}});
}
QvApi::Reply<EmptyResponse> QvApi::GrownupChildPlayedGame(std::string game, std::string childsGuid) {
    return Post<EmptyResponse>("v4/grownup/play-game", {{"game", game}, {"childsGuid", childsGuid}});
}

QvApi::Reply<GrownupLoginResponse> QvApi::SetGrownupSetting(std::string name, JsonValue value) {
    return Post<GrownupLoginResponse>("v4/grownup/set-grownup-setting", {{"name", name}, {"value", value}});
}
QvApi::Reply<GrownupLoginResponse> QvApi::SetChildSetting(std::string childsGuid, std::string name,
                                                          JsonValue value) {
    return Post<GrownupLoginResponse>("v4/grownup/set-child-setting",
                                      {{"childsGuid", childsGuid}, {"name", name}, {"value", value}});
}

QvApi::Reply<EmptyResponse> QvApi::Analytics(std::string analyticsJson) {
    return PostText<EmptyResponse>("v4/analytics", std::move(analyticsJson), Identity::None);
}

QvApi::Reply<EmptyResponse> QvApi::ContactSupport(std::string name, std::string email, std::string reason,
                                                  std::string message) {
    return Post<EmptyResponse>("site/contact-support", {{"name", name},
                                                        {"email", email},
                                                        {"originalEmail", OrNull(Account().emailAddr)},
                                                        {"grownupId", Account().GrownupId()},
                                                        {"reason", reason},
                                                        {"message", message}});
}
