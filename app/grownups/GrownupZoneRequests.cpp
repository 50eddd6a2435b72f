#include "app/grownups/GrownupZoneRequests.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/qvui/DialogText.h"
#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

static constexpr const char* CannotSave = "Cannot save changes right now. Please try again.";

void GrownupZoneAnswer::Tell() const {
    (isDone ? GrownupZoneDialogHelper::ShowToaster : GrownupZoneDialogHelper::ShowErrorToaster)(
        subject.empty() ? message : subject + ": " + message);
}

// --- What has gone wrong ---

static GrownupZoneAnswer Failure(const QvApiOutcome& response, std::string subject, std::string otherwise) {
    if (response.IsLoginRefused()) otherwise = TextOf(DialogText::LoginIsOver);
    if (response.status == ResponseStatus::ConnectionError) otherwise = GrownupZoneDialogHelper::NoAnswer();
    return {.message = otherwise, .isRefused = response.HasErrors(), .subject = std::move(subject)};
}

static std::string Reason(const QvApiOutcome& response, const char* otherwise) {
    const bool hasReason = !response.errors.empty() && !response.errors.front().message.empty();
    return hasReason ? Literal(response.errors.front().message) : otherwise;
}

static std::string NameOf(const std::string& childId) {
    const auto child = Users().GetChildById(childId);
    return child ? Literal(child->childsName) : "";
}

static std::string SubjectOf(const std::string& childId, const char* what) {
    const std::string name = NameOf(childId);
    return name.empty() ? "" : name + "’s " + what;
}

// --- The grown-up ---

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveGrownupProfile(GrownupChange change) {
    const auto response = co_await AccountChanges::UpdateGrownup(change);
    if (response.Successful())
        co_return {
            .message = "Profile updated!", .isDone = true, .subject = Literal(Users().Grownup().grownupName)};
    co_return Failure(response, "Your profile", Reason(response, CannotSave));
}

Task<GrownupZoneAnswer> GrownupZoneRequests::AddEmail(std::string email, AddEmailEntryPoint entryPoint) {
    const auto response = co_await AccountChanges::UpdateGrownup({.email = email});
    if (!response.Successful())
        co_return Failure(response, "Your email",
                          Reason(response, "Couldn't save your email right now. Please try again."));
    AnalyticsManager::I().RecordAddEmailCompleted(entryPoint);
    RemoteConfigManager::LogEmailRegisterEvent();
    co_return {.message = "Email saved!", .isDone = true};
}

// --- A child ---

// The older calls, in the words of the others.
static QvApiOutcome OutcomeOf(const QvWebResponse& response) {
    using enum QvResponseStatus;
    if (response.Status == ConnectionOrServerError) return {.status = ResponseStatus::ConnectionError};
    QvApiOutcome outcome{.status = ResponseStatus::Error};
    const auto type = response.Status == InvalidGrownupCredentials ? ResponseError::InvalidGrownupCredentials
                                                                   : ResponseError::Unknown;
    const auto reasons = response.Errors.GetAllErrorMessages();
    outcome.errors.push_back({type, reasons.empty() ? "" : reasons.front()});
    return outcome;
}

// Somebody has deleted the child meanwhile, here or on another device.
static GrownupZoneAnswer HasGone(const std::string& profile) {
    return {.message = profile + " has been deleted.", .isRefused = true};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveChildProfile(std::string childId, ChildChange change) {
    const std::string subject = SubjectOf(childId, "profile");
    const SameAccount account;
    const QvWebResponse response = co_await AccountChanges::UpdateChild(childId, change);
    // With the sync the child's page closes here, too.
    if (response.Status == QvResponseStatus::InvalidChildId) co_await Users().SyncUserWithServer();
    if (account && !Users().GetChildById(childId)) co_return HasGone(subject);
    if (response.Status == QvResponseStatus::Success)
        co_return {.message = "Profile updated!", .isDone = true, .subject = NameOf(childId)};
    const QvApiOutcome outcome = OutcomeOf(response);
    co_return Failure(outcome, subject, Reason(outcome, CannotSave));
}

Task<GrownupZoneAnswer> GrownupZoneRequests::JoinClass(std::string childId, std::string code) {
    const std::string subject = SubjectOf(childId, "class"), profile = SubjectOf(childId, "profile");
    const SameAccount account;
    const auto place = co_await AccountChanges::JoinClass(childId, code);
    if (account && !Users().GetChildById(childId)) co_return HasGone(profile);
    if (!place.Successful())
        co_return Failure(place, subject,
                          Reason(place, place.HasErrors()
                                            ? "Invalid join code. Please check the code and try again."
                                            : "Unable to join class. Please try again."));
    const std::string teacher = place.data->teacher.Name();
    co_return {.message = teacher.empty() ? "Joined the class!" : "Joined " + Literal(teacher) + "’s class!",
               .isDone = true,
               .subject = NameOf(childId)};
}

static void TellRefusal(const std::string& name, const QvApiOutcome& answer) {
    GrownupZoneDialogHelper::ShowErrorToaster(Literal(name) +
                                              (answer.Successful() ? "’s class: " : "’s profile: ") +
                                              Reason(answer, "We couldn't add it. Please try again."));
}
static const HandlerId telling = AccountChanges::KeptChildRefused.Add(&TellRefusal);

Task<GrownupZoneAnswer> GrownupZoneRequests::DeleteChild(std::string childId) {
    const std::string name = NameOf(childId), subject = SubjectOf(childId, "profile");
    const auto reply = co_await Users().DeleteChild(childId);
    // Another device has deleted the others.
    if (reply && reply->ContainsError(ResponseError::NoChildren)) co_await Users().SyncUserWithServer();
    if (!Users().GetChildById(childId))
        co_return {.message = "Profile deleted!", .isDone = true, .subject = name};
    if (Users().Children().size() < 2)
        co_return {.message = NameOf(childId) + " is the only child left here, so this profile stays.",
                   .isRefused = true};
    co_return Failure(reply ? QvApiOutcome(*reply) : QvApiOutcome(), subject,
                      "Cannot delete profile right now. Please try again.");
}

// --- Help ---

// There is only one, but each letter changes it, and indexed values aren't written at once.
static const IndexedGrownupKey<GrownupZoneEvents::SupportRequest> KeptMessage{"MessageToSupport"};

// The name and the address are those of the account, unless somebody has changed them in the form.
GrownupZoneEvents::SupportRequest GrownupZoneRequests::MessageToSupport() {
    const GrownupChange grownup = AccountChanges::LatestGrownup();
    auto message = ExtraUserData::Get(KeptMessage, "");
    if (message.name.empty()) message.name = *grownup.name;
    if (message.email.empty()) message.email = *grownup.email;
    return message;
}

void GrownupZoneRequests::KeepMessageToSupport(Events::SupportRequest message) {
    const GrownupChange grownup = AccountChanges::LatestGrownup();
    if (message.name == grownup.name) message.name.clear();
    if (message.email == grownup.email) message.email.clear();
    ExtraUserData::Set(KeptMessage, "", message);
}

Task<GrownupZoneAnswer> GrownupZoneRequests::ContactSupport(Events::SupportRequest request) {
    const SameAccount account;
    const auto response =
        co_await QvApi::ContactSupport(request.name, request.email, request.reason, request.message);
    if (response.IsLoginRefused()) co_await AccountChanges::Clarify(response);
    if (!response.Successful())
        co_return Failure(response, "Your message to support",
                          "Cannot send message right now. Please try again.");
    if (account && MessageToSupport() == request) ExtraUserData::Delete(KeptMessage, "");
    co_return {.message = "Message sent!", .isDone = true};
}
