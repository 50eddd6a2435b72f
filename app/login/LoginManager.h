// LoginManager: the sheet over onboarding in which families and teachers sign in who have been here before. A
// parent opens a link from an email, or goes on with the account that the device remembers. A teacher types a
// PIN.
//
// The manager's object is switched off while the sheet is closed.
#pragma once

#include "app/login/LoginCarouselController.h"
#include "app/login/LoginMainController.h"
#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LoginManager : public Script {
public:
    // Each of these begins anew. With an address, the login begins at once.
    void Show(const std::string& loginExistingEmail = "", LoginAccountType type = LoginAccountType::Parent);
    void SkipToTeacherPinEntry(const std::string& loginExistingEmail, bool shouldLogoutOnBack);
    // A link has begun the login, and the server has given this answer.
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
    Task<> ContinueWithDeviceAccount();
    void LogInGrownup(const GrownupLoginResponse& account);

    // --- Teachers ---

    Task<> TeacherCheckEmailExists();
    void ShowTeacherCheckEmailExistsError(const QvApiOutcome& response, bool isDeeplink = false);
    Task<> TeacherLogin(std::string pin);
    void ShowTeacherLoginError(const QvApiOutcome& response);

    static inline bool isDeeplinkLogin = false;

    Ref<Document> mainDocument;
    Held<LoginMainController> mainController;
    Held<LoginCarouselController> carousel;

    LoginAccountType accountType = LoginAccountType::Parent;
    std::string currentEmail;
    bool welcomeBackDismissed = false;
    // Whatever asks the server is an attempt. The next one, Back and the end of the sheet end it, and what
    // the server answers afterwards doesn't count.
    CancellationSource attempt;
};
