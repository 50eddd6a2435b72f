// The requests of onboarding to the member server. Whatever goes wrong is told in a dialog, all that was
// typed stays in place, and a button tries again: the server then knows the grown-up and the child by their
// guids.

#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/login/LoginManager.h"
#include "app/onboarding/FtueFlowControllerBase.h"
#include "app/onboarding/FtueManager.h"
#include "app/qvui/DialogText.h"
#include "app/shell/LoginHelper.h"
#include "app/user/AccountChanges.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"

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

static DialogDataModel Explain(const QvApiOutcome& response) {
    return response.status == ResponseStatus::ConnectionError
               ? DialogDataModel::NoNetworkConnection()
               : FtueFlowControllerBase::ErrorDialog(UnknownErrorText);
}

void FtueManager::ListenToRequests() {
    FtueEvents::EmailSubmitted.Add(*this, [this] { HandleEmailSubmitted(); });
    FtueEvents::NoEmailSignupRequested.Add(*this, [this] { HandleNoEmailSignupRequested(); });
    FtueEvents::OverrideTeacherAccount.Add(*this, [this] { Signup(SignupWay::WithEmailOfTeacher).Forget(); });
    FtueEvents::ClassJoinCodePageOpened.Add(*this, [this] { ForgetClassCode(); });
    FtueEvents::ClassJoinCodeProvidedSet.Add(*this, [this](bool isProvided) {
        if (!isProvided) ForgetClassCode();
    });
    FtueEvents::ClassJoinCodeEntered.Add(*this, [this](const auto& code) { CheckClassCode(code).Forget(); });
    FtueEvents::AddedChildConfirmed.Add(*this, [this] { AccountChanges::KeepNewChild(ChildToAdd()); });
    FtueEvents::AddChildComplete.Add(*this, [this] { AddNewChild().Forget(); });
    FtueEvents::AttemptFinishChildName.Add(*this, [this] { FinishChildName().Forget(); });
    FtueEvents::FtueComplete.Add(*this, [this] { FinishSignupFlow(); });
}

// --- A new family ---

void FtueManager::HandleEmailSubmitted() {
    const std::string& email = ftueAccountData.email;
    if (HelpersAndExtensions::IsValidEmail(email)) return Signup(SignupWay::WithEmail).Forget();
    flowController->ShowError(Trim(email).empty() ? EmptyEmailErrorText : InvalidEmailErrorText);
    FtueEvents::ServerError();
}

void FtueManager::HandleNoEmailSignupRequested() {
    if (isSigningUp || Users().Grownup().IsSignupComplete()) return;
    AnalyticsManager::I().RecordFtueEmailSkipped(ftueAccountData.ToReport());
    Signup(SignupWay::WithoutEmail).Forget();
}

// Does nothing while another sign-up is under way.
Task<> FtueManager::Signup(SignupWay way) {
    if (std::exchange(isSigningUp, true)) co_return;
    FtueEvents::SigningUp();
    flowController->ForceHideBackButton(); // from here on the server has the answers
    // If the app ends before the answer comes, the next sign-up finds the same account and child by their
    // guids.
    Users().SaveUser();
    const FtueChildModel& f = ftueAccountData;
    const GrownupModel& grownup = Users().Grownup();
    const std::string guid = grownup.GrownupId() < 0 ? grownup.currentChildId : f.childsGuid;
    const auto response =
        co_await QvApi::FtueSignup({.avatarNumber = f.avatarIndex,
                                    .childsAge = Or(f.age, DefaultAge),
                                    .childsGender = Or(f.gender, ChildModel::ChildGenderUnspecified),
                                    .childsName = Or(f.name, ChildModel::DefaultChildName),
                                    .childsGuid = guid,
                                    .email = f.email,
                                    .childsReadinessResponses = f.aptitudes,
                                    .overrideTeacherAccount = way == SignupWay::WithEmailOfTeacher,
                                    .grownupName = f.grownupName,
                                    .grownupAge = f.grownupAge,
                                    .grownupRelation = f.grownupRelation,
                                    .childsClassCode = f.classCode,
                                    .noEmail = way == SignupWay::WithoutEmail});
    if (!IsAlive()) co_return;
    isSigningUp = false;
    // Without a child there is nobody to go on with.
    if (response.Successful() && !response.data->children.empty()) co_return WelcomeNewFamily(*response.data);
    if (way == SignupWay::WithoutEmail)
        flowController->OfferToTryAgain(Explain(response), [this, way] { Signup(way).Forget(); });
    else
        ExplainRefusal(response);
    FtueEvents::ServerError();
}

void FtueManager::ExplainRefusal(const QvApiOutcome& response) {
    if (response.ContainsError(ResponseError::Email))
        flowController->ShowError(InvalidEmailErrorText);
    else if (response.ContainsError(ResponseError::GrownupExists))
        flowController->ShowDuplicateAccountError(DuplicateEmailErrorText,
                                                  [this] { loginManager->Show(ftueAccountData.email); });
    else if (response.ContainsError(ResponseError::HasTeacher))
        flowController->WarnHasTeacherAccount();
    else
        flowController->ShowDialog(Explain(response));
}

void FtueManager::WelcomeNewFamily(const FtueSignupResponse& account) {
    Users().LoginNewGrownup(account);
    LoginHelper::IntroduceUser();
    const FtueChildModel& f = ftueAccountData;
    PrefsUtil::SetChildIsPrereader(f.respondedToQuestions && !f.ChildHasGoodAptitudes());
    AttributionEvents::RecordRegistrationComplete();
    const auto child = Users().CurrentChild();
    AnalyticsManager::I().OnboardingSignupComplete({.childsName = child->childsName,
                                                    .childsAge = child->childsAge,
                                                    .childsGender = child->childsGender,
                                                    .email = account.email,
                                                    .grownupName = f.grownupName,
                                                    .grownupAge = f.grownupAge,
                                                    .grownupRelation = f.grownupRelation});
    LogUtil::Log("Grownup Signed-in: " + std::to_string(account.grownupId), LogContext::UserData);
    if (account.loginHash.empty() && account.email.empty())
        Log::Warning("[Signup] noEmail signup succeeded but server returned no loginHash — silent restore on "
                     "reinstall will fail.");
    LogUtil::Log("Successfully saved email", LogContext::FTUE);
    RemoteConfigManager::LogEmailRegisterEvent();
    if (flowController->ContinueFlowAfterSignup())
        FtueEvents::ContinueButtonPressed();
    else
        FinishSignupFlow();
}

void FtueManager::FinishSignupFlow() {
    GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData().Forget();
    PrefsUtil::RecordUserIsNotNew();
    PrefsUtil::ResetHasSeenMapSinceFtueFlag();
    PrefsUtil::ResetUserPromptedForNotificationsPermission();
    for (const char* tutorial : {"SoundSlidersTutorial", "SoundingOutWordsTutorial"})
        PrefsUtil::ResetConditionalTaskCompletion(tutorial);
    ExitToPlacementAssessment();
}

// --- The code of a class ---

// The child's name goes too if the code has brought it, but not if somebody has typed it.
void FtueManager::ForgetClassCode() {
    classCodeCheck.Cancel();
    ftueAccountData.classCode.clear();
    const std::string brought = std::exchange(nameFromClass, "");
    if (!brought.empty() && brought == ftueAccountData.name) FtueEvents::NameCleared();
}

// Only the newest check counts, and only while its slide is in view.
Task<> FtueManager::CheckClassCode(std::string code) {
    const CancellationToken token = classCodeCheck.Renew();
    const auto slide = flowController->ActiveCarousel()->ActiveSlide();
    const auto response = co_await QvApi::CheckClassCode(code);
    if (!IsAlive() || token.IsCancelled() || flowController->ActiveCarousel()->ActiveSlide() != slide)
        co_return;
    if (response.Successful() && response.data) {
        const auto& [userId, name, joinCode, teacher] = *response.data;
        ftueAccountData.classCode = joinCode;
        FtueEvents::NameEntered(name);
        nameFromClass = name;
        FtueEvents::TeacherNameSet({teacher.firstName, teacher.lastName, teacher.nickname});
        co_return FtueEvents::ClassJoinCodeConfirmed();
    }
    ForgetClassCode();
    if (response.status == ResponseStatus::ConnectionError)
        flowController->WarnNoNetworkConnection();
    else
        flowController->ShowError(response.errors.empty()
                                      ? UnknownErrorText
                                      : Or(response.errors.front().message, UnknownErrorText));
    FtueEvents::ServerError();
}

// --- Another child ---

NewChild FtueManager::ChildToAdd() const {
    const FtueChildModel& f = ftueAccountData;
    return {.childsGuid = f.childsGuid,
            .name = f.name,
            .age = Or(f.age, DefaultAge),
            .gender = f.gender,
            .classCode = f.classCode,
            .avatarNumber = f.avatarIndex};
}

Task<> FtueManager::AddNewChild() {
    const auto response = co_await AccountChanges::AddChild(ChildToAdd());
    if (!IsAlive()) co_return;
    if (response.data) {
        Users().EquipChild(response.data->childsId);
        PrefsUtil::SetChildIsPrereader(false);
        AnalyticsManager::I().ChildProfileAdded();
        co_return ExitToMap();
    }
    const auto explain = [&response](ResponseError error) {
        return Or(response.GetErrorMessage(error), UnknownErrorText);
    };
    if (response.ContainsError(ResponseError::ChildsName))
        flowController->AddChildFailedError(explain(ResponseError::ChildsName),
                                            [this] { flowController->ReturnToChildName(); });
    else if (response.ContainsError(ResponseError::MaxChildren))
        flowController->AddChildFailedError(explain(ResponseError::MaxChildren), [this] { ExitToMap(); });
    else if (response.IsLoginRefused())
        flowController->AddChildFailedError(TextOf(DialogText::LoginIsOver), [this] { ExitToMap(); });
    else
        flowController->OfferToAddChildAgain(Explain(response), [this] { ExitToMap(); });
    FtueEvents::ServerError();
}

// --- A child that has no name yet ---

Task<> FtueManager::FinishChildName() {
    const auto child = Users().CurrentChild();
    const std::string name = Or(ftueAccountData.name, ChildModel::DefaultChildName);
    const int avatar = ftueAccountData.avatarIndex;
    flowController->ForceHideBackButton(); // until the answer comes
    const auto response =
        co_await AccountChanges::UpdateChild(child->childsId, {.name = name, .avatarNumber = avatar});
    if (!IsAlive()) co_return;
    if (response.Status == QvResponseStatus::ConnectionOrServerError) {
        // The family goes on, and each sync tells the server until it has the name.
        child->childsName = name;
        child->avatarNumber = avatar;
        Users().SaveUser();
    } else if (response.Status != QvResponseStatus::Success) {
        flowController->ShowError(UnknownErrorText);
        co_return FtueEvents::ServerError();
    }
    FtueEvents::FinishChildNameSuccess();
}
