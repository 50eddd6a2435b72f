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

// The changes that were sent last, each until its request has ended. They hold those that were sent before
// them and aren't saved yet, too.
template <class Change> using SentChanges = std::map<std::string, std::weak_ptr<const Change>>;
static SentChanges<GrownupChange> sentGrownups; // by account
static SentChanges<ChildChange> sentChildren;   // by child

// None if the value is neither new to the page that it comes from nor to the account.
template <class T> static std::optional<T> Edited(const T& value, const T& onPage, const T& saved) {
    return value == onPage && value == saved ? std::nullopt : std::optional(value);
}

// --- The grown-up ---

static GrownupZoneEvents::GrownupProfile SavedGrownupProfile() {
    const GrownupModel& grownup = Users().Grownup();
    return {grownup.grownupName, grownup.emailAddr, grownup.grownupRelation};
}

GrownupZoneEvents::GrownupProfile GrownupZoneRequests::LatestGrownupProfile() {
    const auto saved = SavedGrownupProfile();
    const auto sent = sentGrownups[ExtraUserData::CurrentNamespace()].lock();
    if (!sent) return saved;
    return {sent->name.value_or(saved.name), sent->email.value_or(saved.email),
            sent->relation.value_or(saved.relation)};
}

static Task<GrownupZoneAnswer> SaveProfile(GrownupZoneEvents::GrownupProfile profile, const char* thanks,
                                           const char* otherwise) {
    const auto saved = SavedGrownupProfile(), latest = GrownupZoneRequests::LatestGrownupProfile();
    const auto change = std::make_shared<const GrownupChange>(
        GrownupChange{.name = Edited(profile.name, latest.name, saved.name),
                      .email = Edited(profile.email, latest.email, saved.email),
                      .relation = Edited(profile.relation, latest.relation, saved.relation)});
    sentGrownups[ExtraUserData::CurrentNamespace()] = change;
    const auto response = co_await AccountChanges::UpdateGrownup(*change);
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
    const auto sent = sentChildren[child.childsId].lock();
    const ChildChange change = sent ? *sent : ChildChange();
    return {child.childsId, change.name.value_or(child.childsName),
            ChildDataHelpers::GenderToDisplayLabel(change.gender.value_or(child.childsGender)),
            change.avatarNumber.value_or(child.avatarNumber)};
}

Task<GrownupZoneAnswer> GrownupZoneRequests::SaveChildProfile(Events::ChildProfile profile) {
    const auto child = Users().GetChildById(profile.childId);
    if (!child) co_return {.message = CannotSave};
    const auto latest = LatestChildProfile(*child);
    const auto change = std::make_shared<ChildChange>();
    change->name = Edited(profile.name, latest.name, child->childsName);
    if (Edited(profile.gender, latest.gender, ChildDataHelpers::GenderToDisplayLabel(child->childsGender)))
        change->gender = ChildDataHelpers::DisplayLabelToGender(profile.gender);
    change->avatarNumber = Edited(profile.avatarNumber, latest.avatarNumber, child->avatarNumber);
    sentChildren[profile.childId] = change;
    const QvWebResponse response = co_await AccountChanges::UpdateChild(profile.childId, *change);
    if (response.Status == QvResponseStatus::Success)
        co_return {.message = "Profile updated!", .isDone = true};
    if (response.Status == QvResponseStatus::ConnectionOrServerError)
        co_return {.message = GrownupZoneDialogHelper::NoAnswer()};
    // Another device has deleted the child. With the sync its page closes here, too.
    if (response.Status == QvResponseStatus::InvalidChildId) Users().SyncUserWithServer().Forget();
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
