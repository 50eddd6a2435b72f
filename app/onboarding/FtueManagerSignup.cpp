// The requests of onboarding to the member server. Whatever goes wrong is told in a dialog, all that was
// typed stays in place, and a button on the page tries again, or closing the dialog does for a family without
// an address: the server then knows the grown-up and the child by their guids.

#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/base/SceneIndex.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/login/LoginManager.h"
#include "app/onboarding/FtueFlowControllerBase.h"
#include "app/onboarding/FtueManager.h"
#include "app/shell/LoginHelper.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/QvApi.h"
#include "app/user/QvApiManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"

static constexpr const char
    *InvalidEmailErrorText =
        "The email you entered appears to be invalid, please check for any issues and try again!",
    *EmptyEmailErrorText = "Please enter your email address to continue.",
    *DuplicateEmailErrorText =
        "There's already an account associated with that email, would you like to log in instead?",
    *UnknownErrorText = "We had a bit of an issue connecting to save your data. Please try again.";

static std::string Or(const std::string& text, const char* otherwise) {
    return text.empty() ? otherwise : text;
}

void FtueManager::ListenToRequests() {
    FtueEvents::EmailSubmitted.Add(*this, [this] { HandleEmailSubmitted(); });
    FtueEvents::NoEmailSignupRequested.Add(*this, [this] { HandleNoEmailSignupRequested(); });
    FtueEvents::OverrideTeacherAccount.Add(*this, [this] { Signup(true, false).Forget(); });
    FtueEvents::ClassJoinCodePageOpened.Add(*this, [this] { ForgetClassCode(); });
    FtueEvents::ClassJoinCodeProvidedSet.Add(*this, [this](bool isProvided) {
        if (!isProvided) ForgetClassCode();
    });
    FtueEvents::ClassJoinCodeEntered.Add(*this, [this](const auto& code) { CheckClassCode(code).Forget(); });
    FtueEvents::AddChildComplete.Add(*this, [this] { AddNewChild().Forget(); });
    FtueEvents::AttemptFinishChildName.Add(*this, [this] { FinishChildName().Forget(); });
    FtueEvents::FtueComplete.Add(*this, [this] { FinishSignupFlow().Forget(); });
}

// --- A new family ---

void FtueManager::HandleEmailSubmitted() {
    const std::string& email = ftueAccountData.email;
    if (HelpersAndExtensions::IsValidEmail(email)) return Signup(false, false).Forget();
    flowController->ShowError(Trim(email).empty() ? EmptyEmailErrorText : InvalidEmailErrorText);
    FtueEvents::ServerError();
}

void FtueManager::HandleNoEmailSignupRequested() {
    if (isSigningUp || UserManager::Instance().Grownup().IsSignupComplete()) return;
    const FtueChildModel& f = ftueAccountData;
    AnalyticsManager::I().RecordFtueEmailSkipped(f.name, f.age, f.gender, f.grownupName, f.grownupAge,
                                                 f.grownupRelation);
    Signup(false, true).Forget();
}

// Does nothing while another sign-up is under way.
Task<> FtueManager::Signup(bool overrideTeacherAccount, bool noEmail) {
    if (std::exchange(isSigningUp, true)) co_return;
    flowController->ForceHideBackButton(); // from here on the server has the answers
    co_await NextFrame();                  // by then the page shows that it waits, and any answer can end it
    const auto account = AskForAccount(overrideTeacherAccount, noEmail);
    co_await Until([&account] { return account.IsOver(); });
    isSigningUp = false;
    if (!account.IsDone() || !account.Result()) FtueEvents::ServerError();
    account.Observe();
}

Task<bool> FtueManager::AskForAccount(bool overrideTeacherAccount, bool noEmail) {
    const FtueChildModel& f = ftueAccountData;
    // If the app ends before the answer comes, the next sign-up finds the same account and child by their
    // guids.
    UserManager::Instance().SaveUser();
    const GrownupModel& grownup = UserManager::Instance().Grownup();
    const std::string guid = grownup.GrownupId() < 0 ? grownup.currentChildId : f.childsGuid;
    const auto response =
        co_await QvApi::FtueSignup({.avatarNumber = f.avatarIndex,
                                    .childsAge = Or(f.age, "3"),
                                    .childsGender = Or(f.gender, ChildModel::ChildGenderUnspecified),
                                    .childsName = Or(f.name, ChildModel::DefaultChildName),
                                    .childsGuid = guid,
                                    .email = f.email,
                                    .childsReadinessResponses = f.aptitudes,
                                    .overrideTeacherAccount = overrideTeacherAccount,
                                    .grownupName = f.grownupName,
                                    .grownupAge = f.grownupAge,
                                    .grownupRelation = f.grownupRelation,
                                    .childsClassCode = f.classCode,
                                    .noEmail = noEmail});
    if (!IsAlive()) co_return true;
    if (response.Successful() && response.data) {
        co_await WelcomeNewFamily(*response.data, noEmail);
        co_return true;
    }
    ExplainRefusal(response);
    if (!noEmail) co_return false;
    // There is nothing to mend on the page: once the warning is closed, the server is asked again.
    co_await Until([this] { return !IsAlive() || !flowController->ShowsDialog(); });
    if (!IsAlive()) co_return true;
    co_return co_await AskForAccount(overrideTeacherAccount, noEmail);
}

void FtueManager::ExplainRefusal(const QvApiOutcome& response) {
    if (response.status == ResponseStatus::ConnectionError)
        flowController->WarnNoNetworkConnection();
    else if (response.ContainsError(ResponseError::Email))
        flowController->ShowError(InvalidEmailErrorText);
    else if (response.ContainsError(ResponseError::GrownupExists))
        flowController->ShowDuplicateAccountError(DuplicateEmailErrorText,
                                                  [this] { loginManager->Show(ftueAccountData.email); });
    else if (response.ContainsError(ResponseError::HasTeacher))
        flowController->WarnHasTeacherAccount();
    else
        flowController->ShowError(UnknownErrorText);
}

Task<> FtueManager::WelcomeNewFamily(FtueSignupResponse account, bool noEmail) {
    UserManager::Instance().LoginNewGrownup(account);
    LoginHelper::IntroduceUser();
    const FtueChildModel& f = ftueAccountData;
    PrefsUtil::SetChildIsPrereader(f.respondedToQuestions && !f.ChildHasGoodAptitudes());
    AttributionEvents::RecordRegistrationComplete();
    const auto child = UserManager::Instance().CurrentChild();
    AnalyticsManager::I().OnboardingSignupComplete(child->childsName, child->childsAge, child->childsGender,
                                                   account.email, f.grownupName, f.grownupAge,
                                                   f.grownupRelation);
    LogUtil::Log("Grownup Signed-in: " + std::to_string(account.grownupId), LogContext::UserData);
    if (account.loginHash.empty() && noEmail)
        Log::Warning("[Signup] noEmail signup succeeded but server returned no loginHash — silent restore on "
                     "reinstall will fail.");
    LogUtil::Log("Successfully saved email", LogContext::FTUE);
    RemoteConfigManager::LogEmailRegisterEvent();
    if (flowController->ContinueFlowAfterSignup())
        FtueEvents::ContinueButtonPressed();
    else
        co_await FinishSignupFlow();
}

Task<> FtueManager::FinishSignupFlow() {
    co_await GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData();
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
    ftueAccountData.classCode.clear();
    if (std::exchange(hasNameFromClass, false)) FtueEvents::NameCleared();
}

// Only the newest check counts, and only while its slide is in view.
Task<> FtueManager::CheckClassCode(std::string code) {
    const int check = ++classCodeCheck;
    const auto slide = flowController->ActiveCarousel()->ActiveSlide();
    const auto response = co_await QvApi::CheckClassCode(code);
    if (!IsAlive() || check != classCodeCheck || flowController->ActiveCarousel()->ActiveSlide() != slide)
        co_return;
    if (response.Successful() && response.data) {
        const auto& [userId, name, joinCode, teacher] = *response.data;
        ftueAccountData.classCode = joinCode;
        FtueEvents::NameEntered(name);
        hasNameFromClass = true;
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

Task<> FtueManager::AddNewChild() {
    const FtueChildModel& f = ftueAccountData;
    const auto response =
        co_await QvApi::AddChild(f.avatarIndex, Or(f.age, "3"), f.gender, f.name, f.classCode, f.childsGuid);
    if (!IsAlive()) co_return;
    if (response.Successful() && response.data) {
        UserManager& users = UserManager::Instance();
        users.AddChild(std::make_shared<ChildModel>(*response.data));
        users.EquipChild(response.data->childsId);
        PrefsUtil::SetChildIsPrereader(false);
        users.SaveUser();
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
    else
        flowController->OfferToAddChildAgain(response.status == ResponseStatus::ConnectionError
                                                 ? DialogDataModel::NoNetworkConnection()
                                                 : FtueFlowControllerBase::ErrorDialog(UnknownErrorText),
                                             [this] { ExitToMap(); });
    FtueEvents::ServerError();
}

// --- A child that has no name yet ---

Task<> FtueManager::FinishChildName() {
    const auto child = UserManager::Instance().CurrentChild();
    ChildModel named = *child;
    named.childsName = Or(ftueAccountData.name, ChildModel::DefaultChildName);
    named.avatarNumber = ftueAccountData.avatarIndex;
    const QvWebResponse response = co_await QvApiManager::UpdateChild(named);
    if (!IsAlive()) co_return;
    if (response.Status == QvResponseStatus::Success) {
        child->childsName = named.childsName;
        child->avatarNumber = named.avatarNumber;
        UserManager::Instance().SaveUser();
        co_return FtueEvents::FinishChildNameSuccess();
    }
    if (response.Status == QvResponseStatus::ConnectionOrServerError)
        flowController->WarnNoNetworkConnection();
    else
        flowController->ShowError(UnknownErrorText);
    FtueEvents::ServerError();
}
