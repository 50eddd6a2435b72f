#include "app/grownups/GrownupZoneRequests.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/user/AccountChanges.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

static constexpr const char* CannotSave = "Cannot save changes right now. Please try again.";

// --- Errors ---

static GrownupZoneAnswer Failure(bool hasAnswer, const std::string& reason, const char* defaultMessage) {
    if (!hasAnswer) return {.message = GrownupZoneDialogHelper::NoNetwork};
    return {.message = reason.empty() ? defaultMessage : Literal(reason)};
}

static GrownupZoneAnswer Failure(const QvApiOutcome& response, const char* defaultMessage) {
    const bool hasAnswer = response.status != ResponseStatus::ConnectionError;
    const std::string reason = response.errors.empty() ? "" : response.errors.front().message;
    return Failure(hasAnswer, reason, defaultMessage);
}

// --- The grown-up ---

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveGrownupProfile(Events::GrownupProfile profile) {
    const auto response =
        co_await AccountChanges::UpdateGrownup(profile.name, profile.email, profile.relation);
    if (!response.Successful()) co_return Failure(response, CannotSave);
    co_return {.message = "Profile updated!", .isDone = true};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::AddEmail(std::string email, AddEmailEntryPoint entryPoint) {
    const GrownupModel& grownup = Users().Grownup();
    const auto response =
        co_await AccountChanges::UpdateGrownup(grownup.grownupName, email, grownup.grownupRelation);
    if (!response.Successful())
        co_return Failure(response, "Couldn't save your email right now. Please try again.");
    AnalyticsManager::I().RecordAddEmailCompleted(entryPoint);
    RemoteConfigManager::LogEmailRegisterEvent();
    co_return {.message = "Email saved!", .isDone = true};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::ContactSupport(Events::SupportRequest request) {
    auto response =
        co_await QvApi::ContactSupport(request.name, request.email, request.reason, request.message);
    if (response.Successful()) co_return {.message = "Message sent!", .isDone = true};
    const bool hasAnswer = response.status != ResponseStatus::ConnectionError;
    co_return Failure(hasAnswer, "", "Cannot send message right now. Please try again.");
}

// --- A child ---

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveChildProfile(ChildModel changed) {
    const QvWebResponse response = co_await AccountChanges::UpdateChild(changed);
    if (response.Status == QvResponseStatus::Success)
        co_return {.message = "Profile updated!", .isDone = true};
    const bool hasAnswer = response.Status != QvResponseStatus::ConnectionOrServerError;
    const auto reasons = response.Errors.GetAllErrorMessages();
    co_return Failure(hasAnswer, reasons.empty() ? "" : reasons.front(), CannotSave);
}

Task<GrownupZoneAnswer> GrownupZoneRequests::JoinClass(std::string childId, std::string code) {
    const auto response = co_await AccountChanges::JoinClass(childId, code);
    if (response.Successful() && response.data) {
        const std::string teacher = response.data->teacher.Name();
        if (teacher.empty()) co_return {.message = "Joined the class!", .isDone = true};
        co_return {.message = "Joined " + Literal(teacher) + "’s class!", .isDone = true};
    }
    const bool isRefused = response.HasErrors();
    GrownupZoneAnswer answer =
        Failure(response, isRefused ? "Invalid join code. Please check the code and try again."
                                    : "Unable to join class. Please try again.");
    answer.isRefused = isRefused;
    co_return answer;
}

Task<GrownupZoneAnswer> GrownupZoneRequests::DeleteChild(std::string childId) {
    const auto reply = co_await Users().DeleteChild(childId);
    if (reply && reply->Successful()) co_return {.message = "Profile deleted!", .isDone = true};
    co_return {.message = "Cannot delete profile right now. Please try again."};
}
