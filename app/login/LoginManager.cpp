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

// A request fails either because the server refuses it, or because there's no usable answer.
static bool HasNoAnswer(const QvApiOutcome& failure) { return !failure.HasErrors(); }

// --- The sheet ---

void LoginManager::Enabled() {
    accountType = Parent;
    currentEmail.clear();
    welcomeBackDismissed = false;
    ThemeManager::KeepFittedToScreen(mainDocument);
    mainController = Make<LoginMainController>(mainDocument->Root());
    carousel = Make<LoginCarouselController>(mainDocument->Root());
    RegisterEvents(); // after making the carousel, so that the slides respond to each event first
    AnalyticsManager::I().RecordNewLoginViewed();
}

void LoginManager::Disabled() {
    attempt.Cancel();
    carousel = nullptr;
    mainController = nullptr;
}

void LoginManager::RegisterEvents() {
    const Owner owner = *mainController; // ends the handlers when the sheet closes
    LoginEvents::LoginAccountTypeSelected.Add(
        owner, [this](LoginAccountType type) { HandleAccountTypeSelected(type); });
    LoginEvents::LoginEmailEntered.Add(owner, [this](const auto& email) { HandleEmailEntered(email); });
    LoginEvents::TeacherPinEntered.Add(owner, [this](const auto& pin) { TeacherLogin(pin).Forget(); });
    LoginEvents::ResendLoginEmail.Add(owner, [this] { ResendLoginEmail().Forget(); });
    LoginEvents::SwitchToTeacher.Add(owner, [this] { SwitchTo(Teacher); });
    LoginEvents::SwitchToGrownup.Add(owner, [this] { SwitchTo(Parent); });
    LoginEvents::GrownupWrongAccountType.Add(owner, [] { Device::I().OpenUrl(Website::ForTeachers); });
    LoginEvents::LoginBackButtonPressed.Add(owner, [this] { HandleLoginBackButtonPressed(); });
    LoginEvents::BackButtonHitOnFirstSlide.Add(owner, [this] { Close().Forget(); });
    LoginEvents::CloseRequested.Add(owner, [this] { Close().Forget(); });
    LoginEvents::ShowLogoutPrompt.Add(owner,
                                      [this] { mainController->OpenLogoutFromTeacherAccountDialog(); });
    LoginEvents::ConfirmLogout.Add(owner, [this] {
        attempt.Cancel();
        Users().Logout();
    });
    LoginEvents::WelcomeBackContinue.Add(owner, [this] { ContinueWithDeviceAccount().Forget(); });
    LoginEvents::WelcomeBackUseDifferentAccount.Add(owner, [this] {
        attempt.Cancel();
        DismissWelcomeBack();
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
    // If the sheet was reopened in the meantime, it has a new controller and stays open.
    if (closing) GetObject()->SetActive(false);
}

void LoginManager::Show(const std::string& loginExistingEmail, LoginAccountType type) {
    if (loginExistingEmail.empty()) { // the slides ask for the address
        Open();
        return mainController->ShowSheet(/*animate*/ true);
    }
    OpenWithEmail(loginExistingEmail, type);
    if (type == Teacher) {
        // The teacher has just chosen this role in onboarding, with "Use my Teacher account".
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
    carousel->SkipToEmailLoginPendingScreen(); // for teachers, this is where they enter the PIN
    if (shouldLogoutOnBack) carousel->SetShouldLogoutOnBack();
}

void LoginManager::ShowDeeplinkLoginError(const std::string& loginExistingEmail, LoginAccountType type,
                                          const QvApiOutcome& response) {
    // Errors appear next to the email address. Without one, the login starts at the beginning.
    if (loginExistingEmail.empty()) return Show();
    const bool isTeacher = type == Teacher;
    OpenWithEmail(loginExistingEmail, type);
    AnalyticsManager::I().RecordNewLoginRoleSelected(isTeacher);
    if (isTeacher)
        ShowTeacherCheckEmailExistsError(response, /*isDeeplink*/ true);
    else
        ShowGrownupLoginError(response, /*isDeeplink*/ true);
}

void LoginManager::HandleAccountTypeSelected(LoginAccountType type) {
    accountType = type;
    AnalyticsManager::I().RecordNewLoginRoleSelected(IsTeacher());
    if (!IsTeacher() && currentEmail.empty() && !welcomeBackDismissed) OfferWelcomeBack().Forget();
}

void LoginManager::HandleLoginBackButtonPressed() {
    if (carousel->ShouldLogoutOnBack()) return; // the button only asks whether to log out
    attempt.Cancel();
    welcomeBackDismissed = false; // the account remembered on this device may be offered again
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
    RecordFailure(isDeeplink); // counts accounts without a child, too, since nobody is logged in yet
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
        const bool isLinkUnopened = response.ContainsError(ResponseError::UnvalidatedDevice);
        if (HasNoAnswer(response)) {
            ++connectionFailures;
            if (connectionFailures == FailuresBeforeWarning)
                ShowError("We're having trouble connecting to the internet, but we'll keep trying.");
        } else if (!isLinkUnopened) {
            Log::Error("Ran into an unexpected error while polling for email: {}",
                       response.ListAllErrorTypes());
        }
    }
}

Task<> LoginManager::ResendLoginEmail() {
    // Renewing the attempt would end WaitForLink, but the parent may still open the link in the first email.
    const CancellationToken thisAttempt = attempt.Token();
    const auto response = co_await QvApi::GrownupLogin(currentEmail);
    if (thisAttempt.IsCancelled()) co_return;
    if (response.Successful() && response.data) co_return LogInGrownup(*response.data);
    // The server sends a login email whenever it refuses a device that it doesn't know yet.
    const bool hasSentEmail = response.ContainsError(ResponseError::UnvalidatedDevice);
    if (hasSentEmail) co_return mainController->ShowToaster({.Message = "Email sent"});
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
    // The offer stays open, so that the parent can try again.
    if (HasNoAnswer(response)) co_return ShowError(LoginEnterEmail::NoAnswer);
    ShowError("Couldn't log in automatically. Please log in with your email.");
    DismissWelcomeBack();
}

void LoginManager::DismissWelcomeBack() {
    welcomeBackDismissed = true;
    mainController->HideWelcomeBackModal();
}

// The sheet stays open, but can't be used, until the next scene has loaded.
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
    } else if (response.IsPinRefused()) // unexpected, since this request doesn't include a PIN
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
    co_await SendProgressOfPreviousPupil(response.data->teacherId, pin);
    if (thisAttempt.IsCancelled()) co_return;
    LoginEvents::TeacherPinValidated();
    co_await Delay(SuccessShownMs, thisAttempt);
    mainController->Root()->SetEnabled(false);
    LoginHelper::LogInTeacher(*response.data, pin);
}

// The teacher's login removes the pupil who was playing here, so the server needs her latest progress first.
Task<> LoginManager::SendProgressOfPreviousPupil(int teacherId, std::string pin) {
    if (!Users().IsTeacher() || !Child()) co_return;
    GrownupModel& teacher = Users().Grownup();
    // The server accepts the progress only with the current PIN, and the stored one may be outdated.
    if (teacher.teacherId == teacherId) teacher.pin = pin;
    co_await Users().SyncUserWithServer();
}

void LoginManager::ShowTeacherLoginError(const QvApiOutcome& response) {
    if (HasNoAnswer(response))
        ShowError("Unable to connect to the internet, please check your connection.");
    else if (!response.IsPinRefused()) {
        Log::Error("Unhandled exception in TeacherLogin: {}", response.ListAllErrorTypes());
        ShowError("There was an unknown error while trying to log in. Please try again.");
    }
    // Whatever went wrong, the teacher has to enter the PIN again.
    LoginEvents::TeacherLoginInvalidPin();
    RecordFailure(isDeeplinkLogin);
}
