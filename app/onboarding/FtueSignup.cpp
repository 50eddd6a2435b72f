#include "app/onboarding/FtueSignup.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/grownups/GrownupZoneRequests.h"
#include "app/login/LoginManager.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtueFlowControllerBase.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/events/LoginEvents.h"
#include "app/shell/LoginHelper.h"
#include "app/user/AccountChanges.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/Names.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Markup.h"
#include "engine/store/Preferences.h"

#include <algorithm>

static constexpr const char
    *InvalidEmailErrorText =
        "The email you entered appears to be invalid, please check for any issues and try again!",
    *EmptyEmailErrorText = "Please enter your email address to continue.",
    *DuplicateEmailErrorText =
        "There's already an account associated with that email, would you like to log in instead?",
    *UnknownErrorText = "We had a bit of an issue connecting to save your data. Please try again.";

static constexpr const char* DefaultAge = "3";

static std::string Or(const std::string& text, const char* otherwise) {
    return text.empty() ? otherwise : text;
}

// In the server's words, if it has some.
static std::string ReasonOf(const QvApiOutcome& response) {
    return response.errors.empty() ? "" : Literal(response.errors.front().message);
}

static DialogDataModel Explain(const QvApiOutcome& response) {
    return response.status == ResponseStatus::ConnectionError
               ? DialogDataModel::NoNetworkConnection()
               : FtueFlowControllerBase::ErrorDialog(UnknownErrorText);
}

void FtueSignup::Initialize() {
    for (auto& child : Users().Children()) namesBefore.insert(child->childsName);
    FtueEvents::EmailSubmitted.Add(*this, [this] { HandleEmailSubmitted(); });
    FtueEvents::NoEmailSignupRequested.Add(*this, [this] { HandleNoEmailSignupRequested(); });
    FtueEvents::OverrideTeacherAccount.Add(*this, [this] { Signup(Way::WithEmailOfTeacher).Forget(); });
    FtueEvents::ClassJoinCodePageOpened.Add(*this, [this] { ForgetClassCode(); });
    FtueEvents::ClassJoinCodeProvidedSet.Add(*this, [this](bool isProvided) {
        if (!isProvided) ForgetClassCode();
    });
    FtueEvents::ClassJoinCodeEntered.Add(*this, [this](const auto& code) { CheckClassCode(code).Forget(); });
    KeepClassCodeUntilLogin();
    FtueEvents::LoginSuccessful.Add(*this, [this] { JoinClassAfterLogin(); });
    FtueEvents::AddedChildConfirmed.Add(*this, [this] { AccountChanges::KeepNewChild(ChildToAdd()); });
    FtueEvents::AddChildComplete.Add(*this, [this] { AddNewChild().Forget(); });
    FtueEvents::AttemptFinishChildName.Add(*this, [this] { FinishChildName().Forget(); });
    FtueEvents::FtueComplete.Add(*this, [this] { FinishSignupFlow(); });
}

// --- A new family ---

void FtueSignup::HandleEmailSubmitted() {
    const std::string& email = family.email;
    if (HelpersAndExtensions::IsValidEmail(email)) return Signup(Way::WithEmail).Forget();
    flow->ShowError(Trim(email).empty() ? EmptyEmailErrorText : InvalidEmailErrorText);
    FtueEvents::ServerError();
}

void FtueSignup::HandleNoEmailSignupRequested() {
    if (isSigningUp || Users().Grownup().IsSignupComplete()) return;
    AnalyticsManager::I().RecordFtueEmailSkipped(family.ToReport());
    Signup(Way::WithoutEmail).Forget();
}

std::string FtueSignup::ChildsGuid() const {
    const GrownupModel& grownup = Users().Grownup();
    return grownup.GrownupId() < 0 ? grownup.currentChildId : family.childsGuid;
}

// Does nothing while another sign-up is under way.
Task<> FtueSignup::Signup(Way way) {
    if (std::exchange(isSigningUp, true)) co_return;
    FtueEvents::SigningUp();
    flow->ForceHideBackButton(); // from here on the server has the answers
    // If the app ends before the answer comes, the next sign-up finds the same account and child by their
    // guids.
    Users().SaveUser();
    const SameAccount account;
    const auto response =
        co_await QvApi::FtueSignup({.avatarNumber = family.avatarIndex,
                                    .childsAge = Or(family.age, DefaultAge),
                                    .childsGender = Or(family.gender, ChildModel::ChildGenderUnspecified),
                                    .childsName = Or(family.name, ChildModel::DefaultChildName),
                                    .childsGuid = ChildsGuid(),
                                    .email = family.email,
                                    .childsReadinessResponses = family.aptitudes,
                                    .overrideTeacherAccount = way == Way::WithEmailOfTeacher,
                                    .grownupName = family.grownupName,
                                    .grownupAge = family.grownupAge,
                                    .grownupRelation = family.grownupRelation,
                                    .childsClassCode = family.classCode,
                                    .noEmail = way == Way::WithoutEmail});
    if (!IsAlive() || !account) co_return; // a link may have led into another account
    isSigningUp = false;
    // Without a child there is nobody to go on with.
    if (response.Successful() && !response.data->children.empty()) co_return WelcomeNewFamily(*response.data);
    ExplainRefusal(response, way);
    FtueEvents::ServerError();
}

void FtueSignup::ExplainRefusal(const QvApiOutcome& response, Way way) {
    const auto signUpAgain = [this, way] { Signup(way).Forget(); };
    if (response.ContainsError(ResponseError::Email))
        flow->ShowError(InvalidEmailErrorText);
    else if (response.ContainsError(ResponseError::GrownupExists))
        flow->ShowDuplicateAccountError(
            DuplicateEmailErrorText + family.Personalize("\n\nIf {childname} isn't there yet, you can add "
                                                         "{genderobject} in the Grownup Zone."),
            [this] { loginManager->Show(family.email); });
    else if (response.ContainsError(ResponseError::HasTeacher))
        flow->WarnHasTeacherAccount();
    else if (const std::string reason = ReasonOf(response);
             !family.classCode.empty() && !reason.empty() && AccountChanges::IsAboutClassCode(response))
        flow->OfferToGoOnWithoutCode(reason, [this, signUpAgain] {
            family.classCode.clear();
            signUpAgain();
        });
    else if (way == Way::WithoutEmail)
        flow->OfferToTryAgain(Explain(response), signUpAgain);
    else
        flow->ShowDialog(Explain(response));
}

void FtueSignup::WelcomeNewFamily(const FtueSignupResponse& account) {
    Users().LoginNewGrownup(account);
    LoginHelper::IntroduceUser();
    PrefsUtil::SetChildIsPrereader(family.respondedToQuestions && !family.ChildHasGoodAptitudes());
    AttributionEvents::RecordRegistrationComplete();
    const auto child = Users().CurrentChild();
    AnalyticsManager::I().OnboardingSignupComplete({.childsName = child->childsName,
                                                    .childsAge = child->childsAge,
                                                    .childsGender = child->childsGender,
                                                    .email = account.email,
                                                    .grownupName = family.grownupName,
                                                    .grownupAge = family.grownupAge,
                                                    .grownupRelation = family.grownupRelation});
    LogUtil::Log("Grownup Signed-in: " + std::to_string(account.grownupId), LogContext::UserData);
    if (account.loginHash.empty() && account.email.empty())
        Log::Warning("[Signup] noEmail signup succeeded but server returned no loginHash — silent restore on "
                     "reinstall will fail.");
    LogUtil::Log("Successfully saved email", LogContext::FTUE);
    RemoteConfigManager::LogEmailRegisterEvent();
    if (flow->ContinueFlowAfterSignup())
        FtueEvents::ContinueButtonPressed();
    else
        FinishSignupFlow();
}

void FtueSignup::FinishSignupFlow() {
    GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData().Forget();
    PrefsUtil::RecordUserIsNotNew();
    PrefsUtil::ResetHasSeenMapSinceFtueFlag();
    PrefsUtil::ResetUserPromptedForNotificationsPermission();
    for (const char* tutorial : {"SoundSlidersTutorial", "SoundingOutWordsTutorial"})
        PrefsUtil::ResetConditionalTaskCompletion(tutorial);
    NewFamilyReady();
}

// --- The code of a class ---

// The child's name goes too if the code has brought it, but not if somebody has typed it.
void FtueSignup::ForgetClassCode() {
    classCodeCheck.Cancel();
    family.classCode.clear();
    const std::string brought = std::exchange(nameFromClass, "");
    if (!brought.empty() && brought == family.name) FtueEvents::NameCleared();
}

// Only the newest check counts, and only while its slide is in view.
Task<> FtueSignup::CheckClassCode(std::string code) {
    const CancellationToken token = classCodeCheck.Renew();
    const auto slide = flow->ActiveCarousel()->ActiveSlide();
    const auto response = co_await QvApi::CheckClassCode(ChildsGuid(), code);
    if (!IsAlive() || token.IsCancelled() || flow->ActiveCarousel()->ActiveSlide() != slide) co_return;
    if (response.Successful() && response.data) {
        const auto& [userId, name, joinCode, teacher] = *response.data;
        family.classCode = joinCode;
        FtueEvents::NameEntered(name);
        nameFromClass = name;
        FtueEvents::TeacherNameSet({teacher.firstName, teacher.lastName, teacher.nickname});
        co_return FtueEvents::ClassJoinCodeConfirmed();
    }
    ForgetClassCode();
    if (response.status == ResponseStatus::ConnectionError)
        flow->WarnNoNetworkConnection();
    else
        flow->ShowError(Or(ReasonOf(response), UnknownErrorText));
    FtueEvents::ServerError();
}

// Phones end apps while one opens the link in an email.
void FtueSignup::KeepClassCodeUntilLogin() {
    static constexpr const char* Place = "PlaceInClassOfAwaitedLogin";
    if (!PrefsUtil::GetAwaitedLogin().empty()) {
        const auto place = Preferences::Get<ClassCodeChild>(Place);
        family.name = nameFromClass = place.name;
        family.classCode = place.joinCode;
    }
    LoginEvents::LoginEmailSent.Add(*this, [this] {
        Preferences::Set(Place, ClassCodeChild{.name = family.name, .joinCode = family.classCode});
    });
}

static Task<> JoinClass(std::string childId, std::string code) {
    const SameAccount account;
    const GrownupZoneAnswer answer = co_await GrownupZoneRequests::JoinClass(childId, code);
    if (account) answer.Tell();
}

// Who has typed the code of a class, and then finds that the family has an account, may have the child there.
void FtueSignup::JoinClassAfterLogin() {
    if (family.classCode.empty()) return;
    for (auto& child : Users().Children())
        if (IsSameName(child->childsName, family.name) && child->teacherId == 0)
            return JoinClass(child->childsId, family.classCode).Forget();
}

// --- Another child ---

NewChild FtueSignup::ChildToAdd() const {
    const auto isNamesake = [this](auto& name) { return IsSameName(name, family.name); };
    return {.childsGuid = family.childsGuid,
            .name = family.name,
            .age = Or(family.age, DefaultAge),
            .gender = family.gender,
            .classCode = family.classCode,
            .avatarNumber = family.avatarIndex,
            .hasNamesake = std::ranges::any_of(namesBefore, isNamesake)};
}

Task<> FtueSignup::AddNewChild() {
    const auto response = co_await AccountChanges::AddChild(ChildToAdd());
    if (!IsAlive()) co_return;
    if (response.data) {
        Users().EquipChild(response.data->childsId);
        PrefsUtil::SetChildIsPrereader(false);
        AnalyticsManager::I().ChildProfileAdded();
        const std::string reason = ReasonOf(response);
        if (reason.empty()) co_return KnownFamilyReady();
        DialogDataModel notice = FtueFlowControllerBase::ErrorDialog(
            family.Personalize("{childnames} profile is there, but not in the class.\n\n") + reason);
        notice.FirstButtonText = "Go to Lesson Map";
        notice.FirstButtonPressedHandler = notice.CloseButtonPressedHandler = [this] { KnownFamilyReady(); };
        co_return flow->ShowDialog(std::move(notice));
    }
    const auto explain = [&response](ResponseError error) {
        return Or(response.GetErrorMessage(error), UnknownErrorText);
    };
    if (response.ContainsError(ResponseError::ChildsName))
        flow->AddChildFailedError(explain(ResponseError::ChildsName), [this] { flow->ReturnToChildName(); });
    else if (response.ContainsError(ResponseError::MaxChildren))
        flow->AddChildFailedError(explain(ResponseError::MaxChildren), [this] { KnownFamilyReady(); });
    else if (response.IsLoginRefused())
        flow->AddChildFailedError(TextOf(DialogText::LoginIsOver), [this] { KnownFamilyReady(); });
    else
        flow->OfferToAddChildAgain(Explain(response), [this] { KnownFamilyReady(); });
    FtueEvents::ServerError();
}

// --- A child that has no name yet ---

Task<> FtueSignup::FinishChildName() {
    const auto child = Users().CurrentChild();
    const std::string name = Or(family.name, ChildModel::DefaultChildName);
    const int avatar = family.avatarIndex;
    flow->ForceHideBackButton(); // until the answer comes
    const auto response =
        co_await AccountChanges::UpdateChild(child->childsId, {.name = name, .avatarNumber = avatar});
    if (!IsAlive()) co_return;
    if (response.Status == QvResponseStatus::ConnectionOrServerError) {
        // The family goes on, and each sync tells the server until it has the name.
        child->childsName = name;
        child->avatarNumber = avatar;
        Users().SaveUser();
    } else if (response.Status != QvResponseStatus::Success) {
        flow->ShowError(UnknownErrorText);
        co_return FtueEvents::ServerError();
    }
    FtueEvents::FinishChildNameSuccess();
}
