#include "app/login/LoginManager.h"

#include "app/base/Website.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/qvui/events/LoginEvents.h"
#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/store/Secrets.h"

COMPONENT(LoginManager)

using enum LoginAccountType;

// --- The sheet ---

void LoginManager::Enabled() {
    accountType = Parent;
    currentEmail.clear();
    welcomeBackDismissed = false;
    ThemeManager::KeepFittedToScreen(mainDocument);
    mainController = Make<LoginMainController>(mainDocument->Root());
    carousel = Make<LoginCarouselController>(mainDocument->Root());
    RegisterEvents(); // after making the carousel, whose handlers have to run first
    AnalyticsManager::I().RecordNewLoginViewed();
}

void LoginManager::Disabled() {
    attempt.Cancel();
    carousel = nullptr;
    mainController = nullptr;
}

void LoginManager::RegisterEvents() {
    const Owner sheet = *mainController;
    LoginEvents::LoginAccountTypeSelected.Add(
        sheet, [this](LoginAccountType type) { HandleAccountTypeSelected(type); });
    LoginEvents::LoginEmailEntered.Add(sheet, [this](const auto& email) { HandleEmailEntered(email); });
    LoginEvents::TeacherPinEntered.Add(sheet, [this](const auto& pin) { TeacherLogin(pin).Forget(); });
    LoginEvents::ResendLoginEmail.Add(sheet, [this] { ResendLoginEmail().Forget(); });
    LoginEvents::SwitchToTeacher.Add(sheet, [this] { SwitchTo(Teacher); });
    LoginEvents::SwitchToGrownup.Add(sheet, [this] { SwitchTo(Parent); });
    LoginEvents::GrownupWrongAccountType.Add(sheet, [] { Device::I().OpenUrl(Website::ForTeachers); });
    LoginEvents::LoginBackButtonPressed.Add(sheet, [this] {
        if (carousel->ShouldLogoutOnBack()) return; // the button only asks whether to log out
        attempt.Cancel();
        welcomeBackDismissed = false;
    });
    LoginEvents::BackButtonHitOnFirstSlide.Add(sheet, [this] { Close().Forget(); });
    LoginEvents::CloseRequested.Add(sheet, [this] { Close().Forget(); });
    LoginEvents::ShowLogoutPrompt.Add(sheet,
                                      [this] { mainController->OpenLogoutFromTeacherAccountDialog(); });
    LoginEvents::ConfirmLogout.Add(sheet, [this] {
        attempt.Cancel();
        Users().Logout();
    });
    LoginEvents::WelcomeBackContinue.Add(sheet, [this] { ContinueWithDeviceAccount().Forget(); });
    LoginEvents::WelcomeBackUseDifferentAccount.Add(sheet, [this] {
        attempt.Cancel();
        welcomeBackDismissed = true;
        mainController->HideWelcomeBackModal();
    });
}

// If the sheet is already open, Disabled and Enabled replace it with a new one.
void LoginManager::Open() {
    GetObject()->SetActive(false);
    GetObject()->SetActive(true);
}

void LoginManager::OpenWithEmail(const std::string& email, LoginAccountType type) {
    Open();
    currentEmail = email;
    accountType = type;
    carousel->SetEmail(email);
    carousel->SetAccountType(type);
    carousel->SkipToEmailEntryScreen();
    mainController->ShowSheet(/*animate*/ false);
}

Task<> LoginManager::Close() {
    attempt.Cancel();
    const Ref<LoginMainController> closing = mainController;
    co_await mainController->CloseSheet();
    if (closing) GetObject()->SetActive(false); // the sheet may have been reopened
}

void LoginManager::Show(const std::string& loginExistingEmail, LoginAccountType type) {
    if (loginExistingEmail.empty()) {
        Open();
        return mainController->ShowSheet(/*animate*/ true);
    }
    OpenWithEmail(loginExistingEmail, type);
    if (IsTeacher()) {
        AnalyticsManager::I().RecordNewLoginRoleSelected(/*isTeacher*/ true);
        TeacherCheckEmailExists().Forget();
    } else {
        carousel->SkipToEmailLoginPendingScreen();
        GrownupLogin().Forget();
    }
}

void LoginManager::SkipToTeacherPinEntry(const std::string& loginExistingEmail, bool shouldLogoutOnBack) {
    OpenWithEmail(loginExistingEmail, Teacher);
    AnalyticsManager::I().RecordNewLoginRoleSelected(/*isTeacher*/ true);
    carousel->SkipToEmailLoginPendingScreen();
    if (shouldLogoutOnBack) carousel->SetShouldLogoutOnBack();
}

void LoginManager::ShowDeeplinkLoginError(const std::string& loginExistingEmail, LoginAccountType type,
                                          const QvApiOutcome& response) {
    if (loginExistingEmail.empty()) return Show();
    OpenWithEmail(loginExistingEmail, type);
    AnalyticsManager::I().RecordNewLoginRoleSelected(IsTeacher());
    if (IsTeacher())
        ShowTeacherCheckEmailExistsError(response, /*isDeeplink*/ true);
    else
        ShowGrownupLoginError(response, /*isDeeplink*/ true);
}

void LoginManager::HandleAccountTypeSelected(LoginAccountType type) {
    accountType = type;
    AnalyticsManager::I().RecordNewLoginRoleSelected(IsTeacher());
    if (!IsTeacher() && currentEmail.empty() && !welcomeBackDismissed) OfferWelcomeBack().Forget();
}

void LoginManager::HandleEmailEntered(const std::string& email) {
    currentEmail = email;
    AnalyticsManager::I().RecordNewLoginEmailSubmitted(IsTeacher(), email);
    if (IsTeacher())
        TeacherCheckEmailExists().Forget();
    else
        GrownupLogin().Forget();
}

// Tries the same email address with the other type of account.
void LoginManager::SwitchTo(LoginAccountType type) {
    LoginEvents::LoginAccountTypeSelected(type);
    LoginEvents::LoginEmailEntered(currentEmail);
}

void LoginManager::RecordFailure(bool isDeeplink) const {
    AnalyticsManager::I().RecordNewLoginFailed(IsTeacher(), isDeeplink);
}

void LoginManager::ShowError(const std::string& message) {
    mainController->ShowToaster({.Message = message, .Variant = ToasterVariant::Error});
}

// --- Parents ---

Task<> LoginManager::GrownupLogin() {
    const CancellationToken thisAttempt = attempt.Renew();
    LoginEvents::LoginEmailCheckPending();
    const auto response = co_await QvApi::GrownupLogin(currentEmail);
    if (thisAttempt.IsCancelled()) co_return;
    if (response.Successful() && response.data)
        LogInGrownup(*response.data);
    else
        ShowGrownupLoginError(response);
}

void LoginManager::ShowGrownupLoginError(const QvApiOutcome& response, bool isDeeplink) {
    using enum ResponseError;
    if (response.ContainsError(UnvalidatedDevice)) { // the login email has been sent
        LoginEvents::LoginEmailSent();
        return WaitForLink().Forget();
    }
    RecordFailure(isDeeplink);
    if (response.ContainsError(NoChildren)) {
        // The account was created on the web. Onboarding asks about the child and keeps the email address.
        FtueEvents::EmailEntered(currentEmail);
        FtueEvents::WebAccountLoginSuccessful();
        return Close().Forget();
    }
    carousel->ReturnToEmailEntry();
    if (response.ContainsError(HasTeacher))
        mainController->OpenTeacherLoggedIntoParentAccountDialog();
    else if (response.ContainsError(NoAccount))
        LoginEvents::EmailNotFound();
    else
        LoginEvents::EmailConnectionError();
}

Task<> LoginManager::WaitForLink() {
    static constexpr double CheckEmailVerifiedDelayMs = 2000;
    static constexpr int FailuresBeforeWarning = 5;
    const CancellationToken thisAttempt = attempt.Token();
    int connectionFailures = 0;
    while (true) {
        co_await Delay(CheckEmailVerifiedDelayMs, thisAttempt);
        const auto response = co_await QvApi::GrownupValidateDevice(currentEmail);
        if (thisAttempt.IsCancelled()) co_return;
        if (response.Successful() && response.data) co_return LogInGrownup(*response.data);
        if (!response.HasErrors()) {
            ++connectionFailures;
            if (connectionFailures == FailuresBeforeWarning)
                ShowError("We're having trouble connecting to the internet, but we'll keep trying.");
        } else if (!response.ContainsError(ResponseError::UnvalidatedDevice)) {
            Log::Error("Ran into an unexpected error while polling for email: {}",
                       response.ListAllErrorTypes());
        }
    }
}

// WaitForLink keeps running, since the first email may still arrive.
Task<> LoginManager::ResendLoginEmail() {
    const CancellationToken thisAttempt = attempt.Token();
    const auto response = co_await QvApi::GrownupLogin(currentEmail);
    if (thisAttempt.IsCancelled()) co_return;
    if (response.Successful() && response.data) co_return LogInGrownup(*response.data);
    if (response.ContainsError(ResponseError::UnvalidatedDevice))
        co_return mainController->ShowToaster({.Message = "Email sent"});
    RecordFailure();
    ShowError(LoginEnterEmail::NoAnswer);
}

Task<> LoginManager::OfferWelcomeBack() {
    static constexpr double WelcomeBackModalShowDelayMs = 400;
    const CancellationToken thisAttempt = attempt.Renew();
    if ((co_await Secrets::ReadCredential()).empty()) co_return;
    co_await Delay(WelcomeBackModalShowDelayMs, thisAttempt);
    mainController->ShowWelcomeBackModal();
}

Task<> LoginManager::ContinueWithDeviceAccount() {
    const CancellationToken thisAttempt = attempt.Renew();
    mainController->SetWelcomeBackWaiting(true);
    const std::string loginHash = co_await Secrets::ReadCredential();
    const auto response = co_await UserManager::LogInByHash(loginHash);
    if (thisAttempt.IsCancelled()) co_return;
    if (response.Successful() && response.data) co_return LogInGrownup(*response.data);
    mainController->SetWelcomeBackWaiting(false);
    if (!response.HasErrors()) co_return ShowError(LoginEnterEmail::NoAnswer);
    ShowError("Couldn't log in automatically. Please log in with your email.");
    welcomeBackDismissed = true;
    mainController->HideWelcomeBackModal();
}

// Keeps the sheet open until the next scene has loaded.
void LoginManager::LogInGrownup(const GrownupLoginResponse& account) {
    attempt.Cancel();
    mainController->Root()->SetEnabled(false);
    LoginHelper::LogInGrownup(account);
}

// --- Teachers ---

Task<> LoginManager::TeacherCheckEmailExists() {
    const CancellationToken thisAttempt = attempt.Renew();
    LoginEvents::LoginEmailCheckPending();
    const auto response = co_await QvApi::TeacherEmailExists(currentEmail);
    if (thisAttempt.IsCancelled()) co_return;
    if (response.Successful())
        LoginEvents::LoginTeacherRequirePin();
    else
        ShowTeacherCheckEmailExistsError(response);
}

void LoginManager::ShowTeacherCheckEmailExistsError(const QvApiOutcome& response, bool isDeeplink) {
    using enum ResponseError;
    RecordFailure(isDeeplink);
    if (response.ContainsError(HasGrownup))
        mainController->OpenParentLoggedIntoTeacherAccountDialog();
    else if (response.ContainsError(DoesNotExist) || response.ContainsError(NoAccount))
        LoginEvents::EmailNotFound();
    else if (response.ContainsError(IncorrectRole)) {
        const std::string message = response.GetErrorMessage(IncorrectRole);
        LoginEvents::EmailIncorrectRole(message.empty() ? "Admin accounts cannot log in to Quorvel"
                                                        : message);
    } else if (response.IsPinRefused())
        LoginEvents::DeeplinkLoginInvalidPin();
    else
        LoginEvents::EmailConnectionError();
}

Task<> LoginManager::TeacherLogin(std::string pin) {
    static constexpr double SuccessShownMs = 500;
    const CancellationToken thisAttempt = attempt.Renew();
    AnalyticsManager::I().RecordNewLoginPinSubmitted(/*isTeacher*/ true, currentEmail);
    LoginEvents::LoginEmailCheckPending();
    const auto response = co_await QvApi::TeacherLogin(currentEmail, pin);
    if (thisAttempt.IsCancelled()) co_return;
    Log::Info("Got {} from teacher login", EnumName(response.status));
    if (!response.Successful() || !response.data) co_return ShowTeacherLoginError(response);
    // This login removes the pupil who was playing here, and the server may not have all her progress yet.
    if (Users().IsTeacher() && Child()) {
        GrownupModel& teacher = Users().Grownup();
        if (teacher.teacherId == response.data->teacherId) teacher.pin = pin; // it may have changed
        co_await Users().SyncUserWithServer();
        if (thisAttempt.IsCancelled()) co_return;
    }
    LoginEvents::TeacherPinValidated();
    co_await Delay(SuccessShownMs, thisAttempt);
    mainController->Root()->SetEnabled(false);
    LoginHelper::LogInTeacher(*response.data, pin);
}

void LoginManager::ShowTeacherLoginError(const QvApiOutcome& response) {
    if (!response.HasErrors())
        ShowError("Unable to connect to the internet, please check your connection.");
    else if (!response.IsPinRefused()) {
        Log::Error("Unhandled exception in TeacherLogin: {}", response.ListAllErrorTypes());
        ShowError("There was an unknown error while trying to log in. Please try again.");
    }
    LoginEvents::TeacherLoginInvalidPin();
    RecordFailure(isDeeplinkLogin);
}
