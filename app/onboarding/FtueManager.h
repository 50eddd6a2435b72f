// FtueManager: the scene for onboarding new families, their "first-time user experience" (FTUE). It picks one
// of the flows and then opens the placement assessment. Existing families can add another child here.
//
// Slides and flows talk to it only through FtueEvents.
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
    // OlderFtueManager overrides these for the older flow and map. Version 1 is
    // FtueFlowControllerOnePointTwo, and all others are FtueFlowControllerAb.
    virtual Held<FtueFlowControllerBase> MakeFlow(int64_t version, bool isFirstTime,
                                                  bool needsToFinishChildName);
    virtual void ExitToScene(SceneIndex scene);

    Ref<Document> mainDocument;
    FtueChildModel ftueAccountData; // the family's answers

private:
    void Started() override;

    Task<> Begin();
    void ParseResponsePageData() const; // only logs authors' mistakes
    void ListenToSlides();
    void ShowFlow();
    Held<FtueFlowControllerBase> MakeFlowOnePointTwo(bool isFirstTime, bool needsToFinishChildName);
    void PrepareFilm();
    void HandleDeviceRotated();
    void OpenLoginIfNeeded();
    void AccountLoggedInSuccessfully();
    void ExitToPlacementAssessment();
    void PlayHaptic(FtueHapticType type);

    Ref<LoginManager> loginManager;
    Ref<VideoPlayerManager> videoPlayerManager;    // plays the film about lessons
    Asset<LayoutTemplate> abPage, onePointTwoPage; // one for each flow
    Asset<FtueResponsePageDataSO> responsePageData;
    Ref<SoundSource> backgroundMusicSource;
    Ref<ParticleSystem> confettiParticles, progressStarParticles;
    Ref<ParticleFullscreenCameraHelper> starCamera, confettiCamera;

    Held<AnswerCollector> answerCollector;
    Held<FtueFlowControllerBase> flowController;
    Held<FtueSignup> signup;
    bool showCommitmentPact = false;
};
