// LoginManager: the sheet over onboarding where returning families and teachers log in. Parents open an
// emailed link or continue with the account remembered on the device. Teachers enter a PIN.
//
// The manager's object is inactive while the sheet is closed.
#pragma once

#include "app/login/LoginCarouselController.h"
#include "app/login/LoginMainController.h"
#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LoginManager : public Script {
public:
    // Starts over. Without an email address, the slides ask for it. With one, the login starts right away.
    void Show(const std::string& loginExistingEmail = "", LoginAccountType type = LoginAccountType::Parent);
    // Starts over on the slide that asks for the PIN.
    void SkipToTeacherPinEntry(const std::string& loginExistingEmail, bool shouldLogoutOnBack);
    // For a link that didn't log anyone in. Shows why or, if the server has emailed a new link, waits for the
    // parent to open it.
    void ShowDeeplinkLoginError(const std::string& loginExistingEmail, LoginAccountType type,
                                const QvApiOutcome& response);
    static void SetIsDeeplinkLogin(bool isDeeplink) { isDeeplinkLogin = isDeeplink; } // for analytics

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Enabled() override;
    void Disabled() override;
    void RegisterEvents();
    void Open();
    void OpenWithEmail(const std::string& email, LoginAccountType type);
    Task<> Close();

    void HandleAccountTypeSelected(LoginAccountType type);
    void HandleEmailEntered(const std::string& email);
    void HandleLoginBackButtonPressed();
    void SwitchTo(LoginAccountType type);
    bool IsTeacher() const { return accountType == LoginAccountType::Teacher; }
    void ShowError(const std::string& message);

    void RecordFailure(bool isDeeplink = false) const;

    // --- Parents ---

    Task<> GrownupLogin();
    void ShowGrownupLoginError(const QvApiOutcome& response, bool isDeeplink = false);
    Task<> WaitForLink();
    Task<> ResendLoginEmail();
    Task<> OfferWelcomeBack();
    void DismissWelcomeBack();
    Task<> ContinueWithDeviceAccount();
    void LogInGrownup(const GrownupLoginResponse& account);

    // --- Teachers ---

    Task<> TeacherCheckEmailExists();
    void ShowTeacherCheckEmailExistsError(const QvApiOutcome& response, bool isDeeplink = false);
    Task<> TeacherLogin(std::string pin);
    static Task<> SendProgressOfPreviousPupil(int teacherId, std::string pin);
    void ShowTeacherLoginError(const QvApiOutcome& response);

    static inline bool isDeeplinkLogin = false;

    Ref<Document> mainDocument;
    Held<LoginMainController> mainController;
    Held<LoginCarouselController> carousel;

    LoginAccountType accountType = LoginAccountType::Parent;
    std::string currentEmail;
    // Whether the parent declined to continue with the account remembered on this device, or couldn't.
    bool welcomeBackDismissed = false;
    // Every request to the server is an attempt. Starting another one, going back or closing the sheet
    // cancels it, and late replies are ignored.
    CancellationSource attempt;
};
