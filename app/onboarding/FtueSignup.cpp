#include "app/onboarding/FtueSignup.h"

#include "app/base/HelpersAndExtensions.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/login/LoginManager.h"
#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtueFlowControllerBase.h"
#include "app/qvui/DialogText.h"
#include "app/shell/LoginHelper.h"
#include "app/user/AccountChanges.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/draw/Markup.h"

static constexpr const char
    *InvalidEmailErrorText =
        "The email you entered appears to be invalid, please check for any issues and try again!",
    *EmptyEmailErrorText = "Please enter your email address to continue.",
    *DuplicateEmailErrorText =
        "There's already an account associated with that email, would you like to log in instead?",
    *UnknownErrorText = "We had a bit of an issue connecting to save your data. Please try again.";

static constexpr const char* DefaultAge = "3";

static std::string ValueOr(const std::string& text, const char* fallback) {
    return text.empty() ? fallback : text;
}

// The reason in the server's own words, if any.
static std::string ReasonOf(const QvApiOutcome& response) {
    return response.errors.empty() ? "" : Literal(response.errors.front().message);
}

void FtueSignup::Initialize() {
    FtueEvents::EmailSubmitted.Add(*this, [this] { HandleEmailSubmitted(); });
    FtueEvents::NoEmailSignupRequested.Add(*this, [this] { HandleNoEmailSignupRequested(); });
    FtueEvents::OverrideTeacherAccount.Add(*this,
                                           [this] { Signup(SignupKind::WithEmailOfTeacher).Forget(); });
    FtueEvents::BackButtonPressed.Add(*this, [this] { codeCheck.Stop(); });
    FtueEvents::ClassJoinCodePageOpened.Add(*this, [this] {
        if (!answers.classCode.empty()) ForgetClassCode();
    });
    FtueEvents::ClassJoinCodeProvidedSet.Add(*this, [this](bool isProvided) {
        if (!isProvided) ForgetClassCode();
    });
    FtueEvents::ClassJoinCodeEntered.Add(
        *this, [this](const auto& code) { codeCheck = CheckClassCode(code).BindTo(*this); });
    FtueEvents::AddChildComplete.Add(*this, [this] { AddNewChild().Forget(); });
    FtueEvents::AttemptFinishChildName.Add(*this, [this] { FinishChildName().Forget(); });
    FtueEvents::FtueComplete.Add(*this, [this] { FinishSignupFlow(); });
}

// --- A new family ---

void FtueSignup::HandleEmailSubmitted() {
    const std::string& email = answers.email;
    if (HelpersAndExtensions::IsValidEmail(email)) return Signup(SignupKind::WithEmail).Forget();
    flow->ShowError(Trim(email).empty() ? EmptyEmailErrorText : InvalidEmailErrorText);
}

void FtueSignup::HandleNoEmailSignupRequested() {
    if (isSigningUp || Users().Grownup().IsSignupComplete()) return;
    AnalyticsManager::I().RecordFtueEmailSkipped(answers.ToReport());
    Signup(SignupKind::WithoutEmail).Forget();
}

// Does nothing while another sign-up is in progress.
Task<> FtueSignup::Signup(SignupKind kind) {
    if (isSigningUp) co_return;
    isSigningUp = true;
    flow->ForceHideBackButton(); // the answers can't be changed until the server responds
    const auto response = co_await QvApi::FtueSignup(
        {.avatarNumber = answers.avatarIndex,
         .childsAge = ValueOr(answers.age, DefaultAge),
         .childsGender = ValueOr(answers.gender, ChildModel::ChildGenderUnspecified),
         .childsName = ValueOr(answers.name, ChildModel::DefaultChildName),
         // Stays the same on retries, so that no child is created twice.
         .childsGuid = Users().Grownup().currentChildId,
         .email = answers.email,
         .childsReadinessResponses = answers.aptitudes,
         .overrideTeacherAccount = kind == SignupKind::WithEmailOfTeacher,
         .grownupName = answers.grownupName,
         .grownupAge = answers.grownupAge,
         .grownupRelation = answers.grownupRelation,
         .childsClassCode = answers.classCode,
         .noEmail = kind == SignupKind::WithoutEmail});
    if (!IsAlive()) co_return;
    isSigningUp = false;
    // The family can't continue without a child.
    if (response.Successful() && !response.data->children.empty())
        WelcomeNewFamily(*response.data);
    else
        ExplainRefusal(response, kind);
}

void FtueSignup::ExplainRefusal(const QvApiOutcome& response, SignupKind kind) {
    const auto signUpAgain = [this, kind] { Signup(kind).Forget(); };
    const bool hasServerAnswered = response.status != ResponseStatus::ConnectionError;
    const bool isClassCodeUnknown =
        !answers.classCode.empty() && response.ContainsError(ResponseError::DoesNotExist);
    if (response.ContainsError(ResponseError::Email))
        flow->ShowError(InvalidEmailErrorText);
    else if (response.ContainsError(ResponseError::GrownupExists))
        flow->ShowDuplicateAccountError(DuplicateEmailErrorText,
                                        [this] { loginManager->Show(answers.email); });
    else if (response.ContainsError(ResponseError::HasTeacher))
        flow->WarnHasTeacherAccount();
    else if (isClassCodeUnknown)
        flow->OfferToGoOnWithoutCode(ValueOr(ReasonOf(response), UnknownErrorText), [this, signUpAgain] {
            answers.classCode.clear();
            signUpAgain();
        });
    else if (kind == SignupKind::WithoutEmail)
        // Without an email address, there's nothing to correct, so the dialog's button signs up again.
        flow->OfferToTryAgain(hasServerAnswered ? UnknownErrorText : TextOf(DialogText::NoNetwork),
                              signUpAgain);
    else if (hasServerAnswered)
        flow->ShowError(UnknownErrorText);
    else
        flow->WarnNoNetworkConnection();
}

void FtueSignup::WelcomeNewFamily(const FtueSignupResponse& account) {
    Users().LoginNewGrownup(account);
    LoginHelper::IntroduceUser();
    PrefsUtil::SetChildIsPrereader(answers.respondedToQuestions && !answers.ChildHasGoodAptitudes());
    ReportSignup(account);
    if (flow->ContinueFlowAfterSignup())
        FtueEvents::ContinueButtonPressed(); // shows the next slide, as its button would
    else
        FinishSignupFlow();
}

void FtueSignup::ReportSignup(const FtueSignupResponse& account) const {
    AttributionEvents::RecordRegistrationComplete();
    const auto child = Users().CurrentChild();
    AnalyticsManager::I().OnboardingSignupComplete({.childsName = child->childsName,
                                                    .childsAge = child->childsAge,
                                                    .childsGender = child->childsGender,
                                                    .email = account.email,
                                                    .grownupName = answers.grownupName,
                                                    .grownupAge = answers.grownupAge,
                                                    .grownupRelation = answers.grownupRelation});
    LogUtil::Log("Grownup Signed-in: " + std::to_string(account.grownupId), LogContext::UserData);
    if (account.loginHash.empty() && account.email.empty())
        Log::Warning("[Signup] noEmail signup succeeded but server returned no loginHash — silent restore on "
                     "reinstall will fail.");
    // Despite the names, these also report accounts without an email address.
    LogUtil::Log("Successfully saved email", LogContext::FTUE);
    RemoteConfigManager::LogEmailRegisterEvent();
}

void FtueSignup::FinishSignupFlow() {
    GrownupGuideUtil::SetUnlockedGrownupTasksFromChildData().Forget();
    PrefsUtil::RecordUserIsNotNew();
    PrefsUtil::ResetHasSeenMapSinceFtueFlag();
    PrefsUtil::ResetUserPromptedForNotificationsPermission();
    // Older app versions remembered tutorials per device, so another family may have completed these.
    for (const char* tutorial : {"SoundSlidersTutorial", "SoundingOutWordsTutorial"})
        PrefsUtil::ResetConditionalTaskCompletion(tutorial);
    NewFamilyDone();
}

// --- The class code ---

void FtueSignup::ForgetClassCode() {
    answers.classCode.clear();
    FtueEvents::NameCleared(); // the name may have come from the code
}

Task<> FtueSignup::CheckClassCode(std::string code) {
    const auto response = co_await QvApi::CheckClassCode(code);
    if (response.Successful() && response.data) {
        const ClassCodeChild& child = *response.data;
        const ClassCodeTeacher& teacher = child.teacher;
        answers.classCode = child.joinCode;
        FtueEvents::NameEntered(child.name);
        FtueEvents::TeacherNameSet({teacher.firstName, teacher.lastName, teacher.nickname});
        co_return FtueEvents::ClassJoinCodeConfirmed();
    }
    ForgetClassCode();
    if (response.status == ResponseStatus::ConnectionError)
        flow->WarnNoNetworkConnection();
    else
        flow->ShowError(ValueOr(ReasonOf(response), UnknownErrorText));
}

// --- Another child ---

// The server's objection to the child's name or to the number of children; empty for any other objection.
static std::string ReasonAgainstChild(const QvApiOutcome& response) {
    for (auto error : {ResponseError::ChildsName, ResponseError::MaxChildren})
        if (response.ContainsError(error))
            return ValueOr(Literal(response.GetErrorMessage(error)), UnknownErrorText);
    return response.HasErrors() ? "" : UnknownErrorText;
}

Task<> FtueSignup::AddNewChild() {
    ChildModel child;
    child.avatarNumber = answers.avatarIndex;
    child.childsAge = ValueOr(answers.age, DefaultAge);
    child.childsGender = answers.gender;
    child.childsName = answers.name;
    child.childsClassCode = answers.classCode;
    const auto response = co_await AccountChanges::AddChild(child);
    if (!IsAlive()) co_return;
    if (response.data) {
        Users().EquipChild(response.data->childsId);
        // Only new families are asked what the child can do. Without an answer, the child counts as a reader.
        PrefsUtil::SetChildIsPrereader(false);
        AnalyticsManager::I().ChildProfileAdded();
        co_return KnownFamilyDone();
    }
    const auto leaveWithoutChild = [this] { KnownFamilyDone(); };
    if (response.status == ResponseStatus::ConnectionError)
        flow->ShowDialog(DialogDataModel::NoNetworkConnection(leaveWithoutChild));
    else
        flow->AddChildFailedError(ReasonAgainstChild(response), leaveWithoutChild);
}

// --- A child without a name ---

Task<> FtueSignup::FinishChildName() {
    flow->ForceHideBackButton();
    ChildModel child = *Users().CurrentChild();
    child.childsName = ValueOr(answers.name, ChildModel::DefaultChildName);
    child.avatarNumber = answers.avatarIndex;
    const auto response = co_await AccountChanges::UpdateChild(child);
    if (!IsAlive()) co_return;
    if (response.Status == QvResponseStatus::Success) co_return FtueEvents::FinishChildNameSuccess();
    if (response.Status == QvResponseStatus::ConnectionOrServerError)
        flow->WarnNoNetworkConnection();
    else
        flow->ShowError(UnknownErrorText);
}
