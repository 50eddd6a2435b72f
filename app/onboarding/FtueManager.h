// FtueManager: the scene in which a new family arrives. It picks the way through the questions, and leads on
// to the placement assessment. A family that is known already adds another child here.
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
class FtueSignup;
class LoginManager;
class ParticleFullscreenCameraHelper;
class ParticleSystem;
class SoundSource;
class VideoPlayerManager;
enum class SceneIndex : int32_t;

class FtueManager : public Script {
public:
    void Fields(Archive& archive) override;

protected:
    virtual Held<FtueFlowControllerBase> MakeFlow(int64_t version, bool isFirstTime,
                                                  bool needsToFinishChildName);
    virtual void ExitToScene(SceneIndex scene);

    Ref<Document> mainDocument;
    FtueChildModel ftueAccountData;

private:
    void Started() override;

    Task<> Begin();
    void ParseResponsePageData() const; // names in the log what an author has missed
    void ListenToSlides();
    void ShowFlow();
    Held<FtueFlowControllerBase> MakeFlowOnePointTwo(bool isFirstTime, bool needsToFinishChildName);
    void PrepareFilm();
    void HandleDeviceRotated();
    void OpenLoginFromLink();
    void AccountLoggedInSuccessfully();
    void ExitToPlacementAssessment();
    void PlayHaptic(FtueHapticType type);

    Ref<LoginManager> loginManager;
    Ref<VideoPlayerManager> videoPlayerManager;    // of the film about lessons
    Asset<LayoutTemplate> abPage, onePointTwoPage; // for each way through the questions
    Asset<FtueResponsePageDataSO> responsePageData;
    Ref<SoundSource> backgroundMusicSource;
    Ref<ParticleSystem> confettiParticles, progressStarParticles;
    Ref<ParticleFullscreenCameraHelper> starCamera, confettiCamera;

    Held<AnswerCollector> answerCollector;
    Held<FtueFlowControllerBase> flowController;
    Held<FtueSignup> signup;
    bool showCommitmentPact = false;
};
