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

void ReportConnection(const WebRequest& request, const WebReply& reply) {
    static bool isServerAway = false; // is told once, since whoever asks tells what has failed
    const bool wasAway = std::exchange(isServerAway, reply.code == 0);
    const bool isReported = reply.outcome != WebOutcome::Success && BuildInfo::SendCrashReports() &&
                            Device::I().Network() != NetworkKind::None;
    if (!isReported || (isServerAway && wasAway)) return;
    if (isServerAway) return Log::Info("API Connection Error: {} ({})", reply.error, request.url);
    std::string text = reply.text.empty() ? "No response text" : Masked(reply.text);
    if (text.size() > 500) text = text.substr(0, 500) + "... (truncated)";
    Log::Info("API Connection Error\n\nServer Response: `{}`\n\nError: {}\nResponse Code: {}\nJSON Sent: {}\n"
              "URL: {}\nError Type: {}\nIs Done: {}\nHeaders: {}\nApp Version: {}\n",
              text, reply.error, reply.code, Masked(request.body), request.url,
              reply.outcome == WebOutcome::ProtocolError ? "ProtocolError" : "ConnectionError",
              reply.outcome != WebOutcome::InProgress, Headers(reply), Device::AppVersion());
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

template <class T> Task<QvApiResponse<T>> Post(std::string path, std::string json, Identity identity,
                                               double limitInSeconds = WebRequest().timeLimit) {
    WebRequest request = Request(path, std::move(json), identity);
    request.timeLimit = limitInSeconds;
    const WebReply reply = co_await Send(request);
    QvApiResponse<T> response;
    ReportConnection(request, reply);
    if (reply.outcome != WebOutcome::Success) {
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
    co_return QvApiResponse<T>();
}

int AccountId(const TeacherLoginResponse& login) { return login.teacherId; }
int AccountId(const auto& login) { return login.grownupId; }

// A login's reply counts as successful only if it names an account.
template <class T> Task<QvApiResponse<T>> LogIn(std::string path, std::string json) {
    auto response = co_await Post<T>(path, std::move(json), Identity::None);
    if (response.Successful() && (!response.data || AccountId(*response.data) < 1)) {
        Log::Error("The reply to {} names no account", path);
        response.status = ResponseStatus::Unknown;
    }
    co_return response;
}

const GrownupModel& Account() { return Users().Grownup(); }

// Teachers and parents have the same calls under different paths.
std::string OwnPath(const char* call) {
    return (Users().IsTeacher() ? "v4/teacher/" : "v4/grownup/") + std::string(call);
}

// An account that the server has never registered has no progress there.
Task<QvApiResponse<EmptyResponse>> PostProgress(const char* caller, std::string json) {
    if (Account().GrownupId() < 0 && BuildInfo::SendCrashReports()) {
        BuildInfo::ReportError(fmt::format("{}: Missing/Invalid grownupId", caller),
                               fmt::format("{} called with invalid or missing grownupId.\n{}", caller, json));
        co_return {};
    }
    co_return co_await Post<EmptyResponse>(OwnPath("lesson-complete"), json, Identity::Account);
}

} // namespace

std::string QvApi::BaseAddress = OwnAddress();
std::string QvApi::OwnAddress() {
    return BuildInfo::IsDevelopmentBuild() ? "http://127.0.0.1:8700/" : MEMBER_SERVER;
}

// --- Families ---

QvApi::Reply<FtueSignupResponse> QvApi::FtueSignup(FtueSignupRequest family) {
    JsonBody body;
    body.Add("avatarNumber", family.avatarNumber)
        .Add("childsAge", family.childsAge)
        .Add("childsGender", family.childsGender)
        .Add("childsName", family.childsName)
        .Add("cohortId", Account().cohortId)
        .Add("deviceType", std::string(BuildInfo::GetDeviceType()))
        .Add("timeZone", TimezoneHelper::TimeZoneAbbreviation())
        .Add("utcOffset", TimezoneHelper::UtcOffset())
        .Add("childsReadinessResponses", family.childsReadinessResponses)
        .Add("deviceId", Device::I().Id())
        .Add("childsGuid", family.childsGuid)
        .Add("forceParent", family.overrideTeacherAccount)
        .Add("grownupGuid", Account().grownupGuid)
        .AddOrNull("grownupName", family.grownupName)
        .AddOrNull("grownupAge", family.grownupAge)
        .AddOrNull("grownupRelation", family.grownupRelation)
        .AddOrNull("childsClassCode", family.childsClassCode);
    if (family.noEmail)
        body.Add("noEmail", true);
    else
        body.AddOrNull("email", family.email);
    return LogIn<FtueSignupResponse>("v4/grownup/signup", body.Text());
}

QvApi::Reply<GrownupLoginResponse> QvApi::GrownupLogin(std::string email) {
    return LogIn<GrownupLoginResponse>("v4/grownup/login", JsonBody()
                                                               .Add("email", email)
                                                               .Add("deviceId", Device::I().Id())
                                                               .Add("grownupGuid", Account().grownupGuid)
                                                               .Text());
}

QvApi::Reply<GrownupLoginResponse> QvApi::GrownupLoginByHash(std::string loginHash) {
    return LogIn<GrownupLoginResponse>(
        "v4/grownup/login", JsonBody().Add("loginHash", loginHash).Add("deviceId", Device::I().Id()).Text());
}

QvApi::Reply<GrownupLoginResponse> QvApi::GrownupValidateDevice(std::string email) {
    return LogIn<GrownupLoginResponse>(
        "v4/grownup/login",
        JsonBody().Add("email", email).Add("deviceId", Device::I().Id()).Add("polling", 1).Text());
}

QvApi::Reply<EmptyResponse> QvApi::UpdateGrownupProfile(std::string name, std::string email,
                                                        std::string relation, double limitInSeconds) {
    JsonBody body;
    body.Add("grownupId", Account().GrownupId())
        .Add("grownupGuid", Account().grownupGuid)
        .Add("emailAddr", email);
    if (!name.empty()) body.Add("grownupName", name);
    if (!relation.empty()) body.Add("grownupRelation", relation);
    return Post<EmptyResponse>("v4/grownup/edit-grownup", body.Text(), Identity::Account, limitInSeconds);
}

QvApi::Reply<ChildModel> QvApi::AddChild(int avatarNumber, std::string childsAge, std::string childsGender,
                                         std::string childsName, std::string childsClassCode,
                                         std::string childsGuid) {
    return Post<ChildModel>("v4/grownup/add-child",
                            JsonBody()
                                .Add("avatarNumber", avatarNumber)
                                .Add("childsAge", childsAge)
                                .Add("childsGender", childsGender)
                                .Add("childsName", childsName)
                                .Add("childsGuid", childsGuid)
                                .AddOrNull("childsClassCode", childsClassCode)
                                .Text(),
                            Identity::Account);
}

QvApi::Reply<EmptyResponse> QvApi::ArchiveChild(std::string childsGuid) {
    return Post<EmptyResponse>("v4/grownup/archive-child", JsonBody().Add("childsGuid", childsGuid).Text(),
                               Identity::Account);
}

QvApi::Reply<ClassCodeChild> QvApi::CheckClassCode(std::string childsClassCode) {
    return Post<ClassCodeChild>("v4/grownup/check-class-code",
                                JsonBody().Add("childsClassCode", childsClassCode).Text(), Identity::None);
}

QvApi::Reply<UseClassCodeResponse> QvApi::UseClassCode(std::string childsGuid, std::string childsClassCode) {
    return Post<UseClassCodeResponse>(
        "v4/grownup/use-class-code",
        JsonBody().Add("childsGuid", childsGuid).Add("childsClassCode", childsClassCode).Text(),
        Identity::Account);
}

// --- Teachers ---

QvApi::Reply<TeacherLoginResponse> QvApi::TeacherEmailExists(std::string email) {
    return Post<TeacherLoginResponse>("v4/teacher/email-exists", JsonBody().Add("email", email).Text(),
                                      Identity::None);
}

QvApi::Reply<TeacherLoginResponse> QvApi::TeacherLogin(std::string email, std::string pin) {
    return LogIn<TeacherLoginResponse>("v4/teacher/login",
                                       JsonBody().Add("email", email).Add("pin", pin).Text());
}

QvApi::Reply<TeacherGetChildrenResponse> QvApi::TeacherAdminGetChildren() {
    return Post<TeacherGetChildrenResponse>("v4/teacher/children", "", Identity::Account);
}

QvApi::Reply<EmptyResponse> QvApi::TeacherSetAvatar(int avatarNumber, int userId, std::string childsGuid) {
    return Post<EmptyResponse>("v4/teacher/set-avatar",
                               JsonBody()
                                   .Add("avatarNumber", avatarNumber)
                                   .Add("userId", userId)
                                   .Add("childsGuid", childsGuid)
                                   .Text(),
                               Identity::Account);
}

QvApi::Reply<ChildModel> QvApi::TeacherSwitchChild(std::string childsGuid, int userId) {
    return Post<ChildModel>("v4/teacher/switch-child",
                            JsonBody().Add("childsGuid", childsGuid).Add("userId", userId).Text(),
                            Identity::Account);
}

// --- Both ---

QvApi::Reply<OpenAppSyncResponse> QvApi::OpenAppSync(std::string pupilsId) {
    const auto child = Users().CurrentChild();
    if (pupilsId.empty() && child) pupilsId = child->childsId;
    JsonBody body;
    if (Users().IsTeacher())
        body.AddOrNull("childsGuid", pupilsId);
    else
        body.Add("childsGuid", std::string()); // all children
    return Post<OpenAppSyncResponse>(OwnPath("open-app-sync"), body.Text(), Identity::Account);
}

QvApi::Reply<EmptyResponse> QvApi::UpdateLessonProgress(std::shared_ptr<ChildModel> child) {
    JsonBody body;
    body.Add("childsGuid", child->childsId)
        .Add("currentLessonIndex", child->CurrentLessonIndex())
        .Add("currentTaskIndex", child->CurrentTaskIndex())
        .Add("placementLessonIndex", std::max(child->placementLessonIndex, 0))
        .Add("curriculumVersion", SaveDataMigrator::GetLatestVersion())
        .Add("unlockedGrownupGuides", Account().UnlockedGrownupGuidesMask())
        .Add("completedGrownupGuides", Account().CompletedGrownupGuidesMask())
        .Add("lastLessonCompletedStamp", child->LastLessonCompletedStamp());
    // Should another device tell something between the sync and this message, the server can decide as this
    // device would.
    body.Add("knownLessonIndex", child->placeOnServer.lesson)
        .Add("knownTaskIndex", child->placeOnServer.task)
        .Add("hasGoneBack", child->HasGoneBack());
    return PostProgress("UpdateLessonProgress", body.Text());
}

QvApi::Reply<EmptyResponse> QvApi::UpdateGrownupGuideProgress(std::string childsId,
                                                              int unlockedGrownupGuidesMask,
                                                              int completedGrownupGuidesMask) {
    return PostProgress("UpdateGrownupGuideProgress",
                        JsonBody()
                            .Add("childsGuid", childsId)
                            .Add("unlockedGrownupGuides", unlockedGrownupGuidesMask)
                            .Add("completedGrownupGuides", completedGrownupGuidesMask)
                            .Text());
}

QvApi::Reply<EmptyResponse> QvApi::TeacherChildPlayedGame(std::string game, std::string childsGuid) {
    return Post<EmptyResponse>("v4/teacher/play-game",
                               JsonBody().Add("game", game).Add("childsGuid", childsGuid).Text(),
                               Identity::Account);
}
QvApi::Reply<EmptyResponse> QvApi::GrownupChildPlayedGame(std::string game, std::string childsGuid) {
    return Post<EmptyResponse>("v4/grownup/play-game",
                               JsonBody().Add("game", game).Add("childsGuid", childsGuid).Text(),
                               Identity::Account);
}

QvApi::Reply<GrownupLoginResponse> QvApi::SetGrownupSetting(std::string name, JsonValue value) {
    return Post<GrownupLoginResponse>("v4/grownup/set-grownup-setting",
                                      JsonBody().Add("name", name).Add("value", value).Text(),
                                      Identity::Account);
}
QvApi::Reply<GrownupLoginResponse> QvApi::SetChildSetting(std::string childsGuid, std::string name,
                                                          JsonValue value) {
    return Post<GrownupLoginResponse>(
        "v4/grownup/set-child-setting",
        JsonBody().Add("childsGuid", childsGuid).Add("name", name).Add("value", value).Text(),
        Identity::Account);
}

QvApi::Reply<EmptyResponse> QvApi::Analytics(std::string analyticsJson) {
    return Post<EmptyResponse>("v4/analytics", std::move(analyticsJson), Identity::None);
}

QvApi::Reply<EmptyResponse> QvApi::ContactSupport(std::string name, std::string email, std::string reason,
                                                  std::string message) {
    return Post<EmptyResponse>("site/contact-support",
                               JsonBody()
                                   .Add("name", name)
                                   .Add("email", email)
                                   .AddOrNull("originalEmail", Account().emailAddr)
                                   .Add("grownupId", Account().GrownupId())
                                   .Add("reason", reason)
                                   .Add("message", message)
                                   .Text(),
                               Identity::Account);
}
