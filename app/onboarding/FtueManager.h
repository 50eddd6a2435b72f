// FtueManager: the scene in which a new family arrives. It signs the family up, and goes on to the placement
// assessment. A family that is known already adds another child here.
//
// Slides and flows talk to it over FtueEvents alone.
#pragma once

#include "app/onboarding/FtueChildModel.h"
#include "app/onboarding/FtuePageData.h"
#include "app/qvui/events/FtueEvents.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class AnswerCollector;
class FtueFlowControllerBase;
class LoginManager;
class ParticleFullscreenCameraHelper;
class ParticleSystem;
class SoundSource;
class VideoPlayerManager;
struct FtueSignupResponse;
struct NewChild;
struct QvApiOutcome;
enum class SceneIndex : int32_t;

class FtueManager : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;

    // --- The scene: FtueManager.cpp ---

    Task<> Begin();
    void ParseResponsePageData() const; // names in the log what an author has missed
    void ListenToSlides();
    void ShowFlow();
    Held<FtueFlowControllerBase> MakeFlow(int64_t version, bool isFirstTime, bool needsToFinishChildName);
    Held<FtueFlowControllerBase> MakeFlowOnePointTwo(bool isFirstTime, bool needsToFinishChildName);
    void PrepareFilm();
    void HandleDeviceRotated();
    void OpenLoginFromLink();
    void AccountLoggedInSuccessfully();
    void ExitToScene(SceneIndex scene);
    void ExitToMap(); // from which the family has come
    void ExitToPlacementAssessment();
    void PlayHaptic(FtueHapticType type);

    // --- Accounts, children and classes on the member server: FtueManagerSignup.cpp ---

    void ListenToRequests();
    void HandleEmailSubmitted();
    void HandleNoEmailSignupRequested();
    enum class SignupWay { WithEmail, WithEmailOfTeacher, WithoutEmail };
    Task<> Signup(SignupWay way);
    void WelcomeNewFamily(const FtueSignupResponse& account);
    void ExplainRefusal(const QvApiOutcome& response);
    void ForgetClassCode();
    Task<> CheckClassCode(std::string code);
    NewChild ChildToAdd() const;
    Task<> AddNewChild();
    Task<> FinishChildName();
    void FinishSignupFlow();

    Ref<Document> mainDocument;
    Ref<LoginManager> loginManager;
    Ref<VideoPlayerManager> videoPlayerManager;    // of the film about lessons
    Asset<LayoutTemplate> abPage, onePointTwoPage; // for each way through the questions
    Asset<LayoutTemplate> olderPage;               // if the scene has it, all families go this way
    Asset<FtueResponsePageDataSO> responsePageData;
    Ref<SoundSource> backgroundMusicSource;
    Ref<ParticleSystem> confettiParticles, progressStarParticles;
    Ref<ParticleFullscreenCameraHelper> starCamera, confettiCamera;

    FtueChildModel ftueAccountData;
    Held<AnswerCollector> answerCollector;
    Held<FtueFlowControllerBase> flowController;
    bool showCommitmentPact = false;
    bool isSigningUp = false;
    std::string nameFromClass; // the child's, if the code of a class has brought it
    CancellationSource classCodeCheck;
};
