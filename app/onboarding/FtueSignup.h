// FtueSignup: onboarding's requests to the member server: creating an account for a new family, joining a
// class, and adding a child to an existing family. Slides and flows start them through FtueEvents. The flow
// shows errors in its dialog.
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
    FtueSignup(FtueChildModel& familyAnswers, Ref<FtueFlowControllerBase> flowController,
               Ref<LoginManager> login)
        : answers(familyAnswers), flow(std::move(flowController)), loginManager(std::move(login)) {}

    Event<> NewFamilyDone;   // the family has an account and has answered everything
    Event<> KnownFamilyDone; // the family's new child was added, or the family has read why not

protected:
    void Initialize() override;

private:
    void HandleEmailSubmitted();
    void HandleNoEmailSignupRequested();
    enum class SignupKind { WithEmail, WithEmailOfTeacher, WithoutEmail };
    Task<> Signup(SignupKind kind);
    void WelcomeNewFamily(const FtueSignupResponse& account);
    void ReportSignup(const FtueSignupResponse& account) const;
    void ExplainRefusal(const QvApiOutcome& response, SignupKind kind);
    void FinishSignupFlow();

    void ForgetClassCode();
    Task<> CheckClassCode(std::string code);

    Task<> AddNewChild();
    Task<> FinishChildName();

    FtueChildModel& answers;
    const Ref<FtueFlowControllerBase> flow;
    const Ref<LoginManager> loginManager;
    bool isSigningUp = false;
    TaskHandle codeCheck;
};
