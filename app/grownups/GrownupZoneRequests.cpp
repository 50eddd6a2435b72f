#include "app/grownups/GrownupZoneRequests.h"

#include "app/base/ChildDataHelpers.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/user/AccountChanges.h"
#include "app/user/ExtraUserData.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

static constexpr const char* CannotSave = "Cannot save changes right now. Please try again.";

static GrownupZoneAnswer Failure(const QvApiOutcome& response, const char* otherwise) {
    if (response.status == ResponseStatus::ConnectionError)
        return {.message = GrownupZoneDialogHelper::NoAnswer()};
    const bool hasReason = !response.errors.empty() && !response.errors.front().message.empty();
    return {.message = hasReason ? Literal(response.errors.front().message) : otherwise,
            .isRefused = response.HasErrors()};
}

// The profiles that were sent last, each until its request has ended.
template <class Profile> using SentProfiles = std::map<std::string, std::weak_ptr<const Profile>>;
static SentProfiles<GrownupZoneEvents::GrownupProfile> sentGrownups; // by account
static SentProfiles<GrownupZoneEvents::ChildProfile> sentChildren;   // by child

// --- The grown-up ---

GrownupZoneEvents::GrownupProfile GrownupZoneRequests::LatestGrownupProfile() {
    if (const auto sent = sentGrownups[ExtraUserData::CurrentNamespace()].lock()) return *sent;
    const GrownupModel& grownup = Users().Grownup();
    return {grownup.grownupName, grownup.emailAddr, grownup.grownupRelation};
}

static Task<GrownupZoneAnswer> SaveProfile(GrownupZoneEvents::GrownupProfile profile, const char* thanks,
                                           const char* otherwise) {
    const auto sent = std::make_shared<const GrownupZoneEvents::GrownupProfile>(profile);
    sentGrownups[ExtraUserData::CurrentNamespace()] = sent;
    const auto response =
        co_await AccountChanges::UpdateGrownup(profile.name, profile.email, profile.relation);
    if (!response.Successful()) co_return Failure(response, otherwise);
    co_return {.message = thanks, .isDone = true};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveGrownupProfile(Events::GrownupProfile profile) {
    return SaveProfile(std::move(profile), "Profile updated!", CannotSave);
}

Task<GrownupZoneAnswer> GrownupZoneRequests::AddEmail(std::string email, AddEmailEntryPoint entryPoint) {
    Events::GrownupProfile profile = LatestGrownupProfile();
    profile.email = email;
    const auto answer = co_await SaveProfile(profile, "Email saved!",
                                             "Couldn't save your email right now. Please try again.");
    if (answer.isDone) {
        AnalyticsManager::I().RecordAddEmailCompleted(entryPoint);
        RemoteConfigManager::LogEmailRegisterEvent();
    }
    co_return answer;
}

Task<GrownupZoneAnswer> GrownupZoneRequests::ContactSupport(Events::SupportRequest request) {
    auto response =
        co_await QvApi::ContactSupport(request.name, request.email, request.reason, request.message);
    if (response.Successful()) co_return {.message = "Message sent!", .isDone = true};
    response.errors.clear(); // the server's errors are not for the grown-up
    co_return Failure(response, "Cannot send message right now. Please try again.");
}

// --- A child ---

GrownupZoneEvents::ChildProfile GrownupZoneRequests::LatestChildProfile(const ChildModel& child) {
    if (const auto sent = sentChildren[child.childsId].lock()) return *sent;
    return {child.childsId, child.childsName, ChildDataHelpers::GenderToDisplayLabel(child.childsGender),
            child.avatarNumber};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveChildProfile(Events::ChildProfile profile) {
    const auto child = Users().GetChildById(profile.childId);
    if (!child) co_return {.message = CannotSave};
    const auto sent = std::make_shared<const Events::ChildProfile>(profile);
    sentChildren[profile.childId] = sent;
    ChildModel changed = *child;
    changed.childsName = profile.name;
    changed.childsGender = ChildDataHelpers::DisplayLabelToGender(profile.gender);
    changed.avatarNumber = profile.avatarNumber;
    const QvWebResponse response = co_await AccountChanges::UpdateChild(changed);
    if (response.Status == QvResponseStatus::Success)
        co_return {.message = "Profile updated!", .isDone = true};
    if (response.Status == QvResponseStatus::ConnectionOrServerError)
        co_return {.message = GrownupZoneDialogHelper::NoAnswer()};
    const auto reasons = response.Errors.GetAllErrorMessages();
    co_return {.message = reasons.empty() ? CannotSave : Literal(reasons.front())};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::JoinClass(std::string childId, std::string code) {
    const auto place = co_await AccountChanges::JoinClass(childId, code);
    if (!place.Successful())
        co_return Failure(place, place.HasErrors() ? "Invalid join code. Please check the code and try again."
                                                   : "Unable to join class. Please try again.");
    const std::string teacher = AccountChanges::NameOf(place.data->teacher);
    co_return {.message = teacher.empty() ? "Joined the class!" : "Joined " + Literal(teacher) + "’s class!",
               .isDone = true};
}
