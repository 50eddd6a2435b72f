// FtueSignup: what onboarding asks of the member server: an account for a new family, a place in a class, and
// another child for a family that is known already. Whatever goes wrong is told in a dialog.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <string>

class FtueChildModel;
class FtueFlowControllerBase;
class LoginManager;
struct FtueSignupResponse;
struct QvApiOutcome;

class FtueSignup : public Kept {
public:
    FtueSignup(FtueChildModel& ofFamily, Ref<FtueFlowControllerBase> flowController, Ref<LoginManager> login)
        : family(ofFamily), flow(std::move(flowController)), loginManager(std::move(login)) {}

    Event<> NewFamilyReady;   // it has an account, and has answered everything
    Event<> KnownFamilyReady; // its next child is there, or couldn't be added

protected:
    void Initialize() override;

private:
    void HandleEmailSubmitted();
    void HandleNoEmailSignupRequested();
    enum class Way { WithEmail, WithEmailOfTeacher, WithoutEmail };
    Task<> Signup(Way way);
    void WelcomeNewFamily(const FtueSignupResponse& account);
    void ExplainRefusal(const QvApiOutcome& response, Way way);
    void FinishSignupFlow();

    void ForgetClassCode();
    Task<> CheckClassCode(std::string code);

    Task<> AddNewChild();
    Task<> FinishChildName();

    FtueChildModel& family;
    const Ref<FtueFlowControllerBase> flow;
    const Ref<LoginManager> loginManager;
    bool isSigningUp = false;
    TaskHandle codeCheck;
};
