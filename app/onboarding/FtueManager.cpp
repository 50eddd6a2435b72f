#include "app/onboarding/FtueManager.h"

#include "app/base/PrefsUtil.h"
#include "app/base/Website.h"
#include "app/canvas_widgets/UIAudioManager.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/RemoteConfigManager.h"
#include "app/films/DownloadsManager.h"
#include "app/films/VideoPlayerManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/login/LoginManager.h"
#include "app/onboarding/AnswerCollector.h"
#include "app/onboarding/DynamicSlides.h"
#include "app/onboarding/FtueFlowControllerAb.h"
#include "app/onboarding/FtueFlowControllerOnePointTwo.h"
#include "app/onboarding/FtueSignup.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ParticleFullscreenCameraHelper.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "app/shell/HapticService.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/sound/SoundSource.h"

#include <set>

COMPONENT(FtueManager)

static constexpr int64_t VersionOnePointTwo = 1; // in the remote settings

void FtueManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, loginManager, videoPlayerManager, abPage, onePointTwoPage,
               responsePageData, backgroundMusicSource, confettiParticles, progressStarParticles,
               confettiCamera, starCamera);
}

void FtueManager::Started() { Begin().Forget(); }

Task<> FtueManager::Begin() {
    static constexpr double LayoutTime = 100; // in milliseconds
    if (backgroundMusicSource && !UnsyncedDataPersistence::BackgroundMusicEnabled())
        backgroundMusicSource->Stop();
    LoadingScreenManager::I()->HoldOpen();
    ParseResponsePageData();
    answerCollector = Make<AnswerCollector>(ftueAccountData);
    ListenToSlides();
    ShowFlow();
    signup = Make<FtueSignup>(ftueAccountData, flowController, loginManager);
    signup->NewFamilyDone.Add(*this, [this] { ExitToPlacementAssessment(); });
    signup->KnownFamilyDone.Add(*this, [this] { ExitToScene(SceneIndex::LessonsMap); });
    OpenLoginIfNeeded();
    DownloadsManager::I()->StartDownloads();
    co_await Delay(LayoutTime); // the first slide is laid out while the loading screen still covers it
    LoadingScreenManager::I()->ReleaseHold();
    flowController->DoInitialFade();
}

// The skipped pages don't have to be removed, since GetResponsePageData never finds them.
void FtueManager::ParseResponsePageData() const {
    if (!responsePageData || responsePageData->responsePages.empty())
        return Log::Warning("FtueResponsePageDataSO is not assigned or has no response pages.");
    std::set<FtueResponseSlideType> types;
    for (auto& page : responsePageData->responsePages) {
        if (page.slideType == FtueResponseSlideType::None) {
            Log::Warning("FtueResponsePageData has slideType set to None, skipping.");
            continue;
        }
        const bool isNew = types.insert(page.slideType).second;
        if (!isNew)
            Log::Warning("Duplicate FtueResponseSlideType '{}' found, skipping.", EnumName(page.slideType));
    }
}

static int64_t ChooseVersion(bool needsToFinishChildName) {
    if (needsToFinishChildName) return VersionOnePointTwo; // no other flow can begin with the child's name
    return RemoteConfigManager::I().GetAbVersionForCohortId(Users().Grownup().cohortId);
}

void FtueManager::ShowFlow() {
    const GrownupModel& grownup = Users().Grownup();
    const bool needsToFinishChildName = std::exchange(TemporaryData().NeedsToFinishChildName, false);
    const int64_t version = ChooseVersion(needsToFinishChildName);
    const bool isFirstTime = needsToFinishChildName || !grownup.IsSignupComplete();

    if (needsToFinishChildName) { // the family has already answered these questions
        ftueAccountData.gender = grownup.children.front()->childsGender;
        ftueAccountData.age = grownup.children.front()->childsAge;
    }

    flowController = MakeFlow(version, isFirstTime, needsToFinishChildName);
    // Odd versions include the promise to read together, but the flow of version 1 has no slide for it.
    showCommitmentPact = version % 2 == 1;
    flowController->ConfigureCommitmentPact(showCommitmentPact);
    HandleDeviceRotated();
    DeviceOrientationUtility::OnOrientationChange.Add(*this, [this] { HandleDeviceRotated(); });
}

Held<FtueFlowControllerBase> FtueManager::MakeFlow(int64_t version, bool isFirstTime,
                                                   bool needsToFinishChildName) {
    const bool isOnePointTwo = version == VersionOnePointTwo;
    mainDocument->SetLayout(isOnePointTwo ? onePointTwoPage : abPage);
    ThemeManager::KeepFittedToScreen(mainDocument);
    if (isOnePointTwo) return MakeFlowOnePointTwo(isFirstTime, needsToFinishChildName);
    return Make<FtueFlowControllerAb>(mainDocument->Root(), ftueAccountData, isFirstTime);
}

Held<FtueFlowControllerBase> FtueManager::MakeFlowOnePointTwo(bool isFirstTime, bool needsToFinishChildName) {
    const GrownupModel& grownup = Users().Grownup();
    const auto flow = Make<FtueFlowControllerOnePointTwo>(mainDocument->Root(), ftueAccountData, isFirstTime,
                                                          responsePageData);
    flow->SetTotalLessons(LessonDataManager::I()->LessonSequence()->LessonCount());
    PrepareFilm();
    // Only this flow has haptics. In the other one, nobody listens when a slide requests them.
    FtueEvents::HapticRequested.Add(*this, [this](FtueHapticType type) { PlayHaptic(type); });
    if (needsToFinishChildName)
        // The reading plan depends on the lessons per week, which the family has already chosen.
        flow->SetupForFinishingChildName(PrefsUtil::GetFtueLessonsPerWeek());
    else if (isFirstTime && RemoteConfigManager::I().IsInAbGroupB(grownup.cohortId))
        flow->ConfigureEmailOptional();
    return flow;
}

// Pauses the music while the film plays.
void FtueManager::PrepareFilm() {
    using Film = VideoPlayerEvents;
    const auto resumeMusic = [this] {
        if (UnsyncedDataPersistence::BackgroundMusicEnabled() && !backgroundMusicSource->IsPlaying())
            backgroundMusicSource->Play();
    };
    Film::PlayVideo.Add(*this, [this](int) { backgroundMusicSource->Pause(); });
    Film::PauseVideo.Add(*this, [resumeMusic](int) { resumeMusic(); });
    Film::VideoFinished.Add(*this, [resumeMusic](int) { resumeMusic(); });
    videoPlayerManager->Setup(FtueSlideVideo::ManagerId, VideoLocation::FTUE);
    Film::VideoNameKeySet(FtueSlideVideo::ManagerId, VideoNameKey::FtuePhonicsSlider);
}

void FtueManager::HandleDeviceRotated() {
    flowController->SetFullscreenRenderTextures(starCamera->GetRenderTexture(/*forceNewTexture*/ true),
                                                confettiCamera->GetRenderTexture(/*forceNewTexture*/ true));
    flowController->HandleDeviceRotated();
}

// Opens the login if a login link couldn't log anyone in, or if a teacher still has to enter a PIN.
void FtueManager::OpenLoginIfNeeded() {
    using enum LoginAccountType;
    // Other scenes leave these values for onboarding. They're cleared here, so that they're used only once.
    TemporaryData().WentToFtueFromLogout = false;
    const std::string email = std::exchange(TemporaryData().DeeplinkLoginEmail, "");
    const auto grownupError = std::exchange(TemporaryData().DeeplinkFailedGrownupLoginApiResponse, {});
    const auto teacherError = std::exchange(TemporaryData().DeeplinkFailedTeacherLoginApiResponse, {});
    const bool isTeacherEmailValid =
        std::exchange(TemporaryData().DeeplinkSuccessfullyValidatedTeacherEmail, false);
    const GrownupModel& grownup = Users().Grownup();
    LoginManager::SetIsDeeplinkLogin(!email.empty());

    if (grownupError)
        loginManager->ShowDeeplinkLoginError(email, Parent, *grownupError);
    else if (teacherError)
        loginManager->ShowDeeplinkLoginError(email, Teacher, *teacherError);
    else if (isTeacherEmailValid)
        loginManager->SkipToTeacherPinEntry(email, /*shouldLogoutOnBack*/ false);
    else if (grownup.IsSignupCompleteTeacher())
        loginManager->SkipToTeacherPinEntry(grownup.emailAddr, /*shouldLogoutOnBack*/ true);
}

static void OpenBehindGate(const char* address, GrownupGateAnalyticsDestination destination) {
    const auto open = [address] { Device::I().OpenUrl(address); };
    GrownupGateSpawner::I().SpawnGrownupGate(open, destination, /*fireCallbackEarly*/ false);
}

void FtueManager::ListenToSlides() {
    FtueEvents::LoginButtonPressed.Add(*this, [this] { loginManager->Show(); });
    FtueEvents::SendToLoginWithEmailAsTeacher.Add(
        *this, [this] { loginManager->Show(ftueAccountData.email, LoginAccountType::Teacher); });
    FtueEvents::LoginSuccessful.Add(*this, [this] { AccountLoggedInSuccessfully(); });
    FtueEvents::TestimonialFinished.Add(*this, [this] {
        if (showCommitmentPact)
            flowController->GotoCommitmentPactPage();
        else
            ExitToPlacementAssessment();
    });
    FtueEvents::CommitmentPactComplete.Add(*this, [this] { ExitToPlacementAssessment(); });
    FtueEvents::AddChildCancel.Add(*this, [this] { ExitToScene(SceneIndex::GrownupZone); });
    FtueEvents::OpenPrivacyPolicyUrl.Add(*this, [] {
        OpenBehindGate(Website::Privacy, GrownupGateAnalyticsDestination::PrivacyPolicyWebpageAccess);
    });
    FtueEvents::OpenLearnMoreAboutSchoolEditionUrl.Add(*this, [] {
        OpenBehindGate(Website::ForTeachers,
                       GrownupGateAnalyticsDestination::LearnAboutSchoolEditionWebpageAccess);
    });
    FtueEvents::ProgressStarsRequested.Add(*this, [this] { progressStarParticles->Play(); });
    FtueEvents::ConfettiRequested.Add(*this, [this] { confettiParticles->Play(); });
    FtueEvents::AudioRequested.Add(*this, [](UIAudioManagerClip clip, float volume) {
        UIAudioManager::Instance()->PlayClip(clip, volume);
    });
}

void FtueManager::PlayHaptic(FtueHapticType type) {
    switch (type) {
    case FtueHapticType::Selection:
        return HapticService::Selection();
    case FtueHapticType::Success:
        return HapticService::Success();
    case FtueHapticType::LightTap:
        return HapticService::LightTap();
    }
}

// --- Leaving onboarding ---

void FtueManager::AccountLoggedInSuccessfully() {
    PrefsUtil::RecordUserIsNotNew();
    ExitToScene(Users().IsTeacher() ? SceneIndex::TeacherAdmin : SceneIndex::LessonsMap);
}

void FtueManager::ExitToPlacementAssessment() {
    TemporaryData().WentToPlacementAssessmentFromFtue = true;
    ExitToScene(SceneIndex::PlacementAssessment);
}

void FtueManager::ExitToScene(SceneIndex scene) { LoadingScreenManager::I()->OpenScene(scene); }
