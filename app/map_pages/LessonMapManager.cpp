#include "app/map_pages/LessonMapManager.h"

#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/shell/CameraManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/GrownupGuideUtil.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/sound/SoundClip.h"

COMPONENT(LessonMapManager)

void LessonMapManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, finishFlyToLocationClip);
}

static void OpenGrownupZone() {
    LoadingScreenManager::I()->LoadSceneWithOrientationChange(SceneIndex::GrownupZone).Forget();
}

static void OpenProfile() {
    TemporaryData().AutoOpenGrownupProfileOnLoad = true;
    OpenGrownupZone();
}

static void OpenEmailForm() {
    TemporaryData().AutoOpenAddEmailOnLoad = true;
    OpenGrownupZone();
}

// Shows the gate on the map, since the zone opens these pages without asking.
static void OpenBehindGate(void (*open)()) {
    GrownupGateSpawner::I().SpawnGrownupGate(open, GrownupGateAnalyticsDestination::GrownupPanelOpen,
                                             /*fireCallbackEarly*/ false);
}

void LessonMapManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    lessonMapController = Make<LessonMapController>(mainDocument->Root());
    rewardsOverlay =
        Make<RewardsOverlayView>(mainDocument->Root()->Q("RewardsOverlay"), /*hideOnAwake*/ true);
    rewardsOverlay->CardArrived.Add(*this, [this] { CameraManager::I()->PlayOnce(finishFlyToLocationClip); });

    LessonMapEvents::OpeningDialog.Add(
        *this, [this](DialogDataModel model) { lessonMapController->OpenDialog(model); });
    LessonMapEvents::OpeningTeacherAdmin.Add(*this, [this] { HandleOpeningTeacherAdmin(); });
    // Anyone can open the grown-up zone. The gate is inside, before the pages that need it.
    for (auto* event :
         {&LessonMapEvents::ClickedGrownupPortalButton, &LessonMapEvents::OpenGrownupPortalWithoutGate})
        event->Add(*this, &OpenGrownupZone);
    LessonMapEvents::ClickedEditEmailButton.Add(*this, [] { OpenBehindGate(&OpenProfile); });
    LessonMapEvents::ClickedAddEmailButton.Add(*this, [] { OpenBehindGate(&OpenEmailForm); });
    // The older panel for grown-ups offers the placement assessment, too, and handles its buttons itself.
    LessonMapEvents::OpeningGrownupPortal.Add(*this, [this] { grownupPortalIsOpen = true; });
    LessonMapEvents::ClosedGrownupPortal.Add(*this, [this] { grownupPortalIsOpen = false; });
    PlacementAssessmentEvents::IntroContinue.Add(*this, [this] {
        if (!grownupPortalIsOpen) HandlePlacementAssessmentConfirmClicked();
    });
    PlacementAssessmentEvents::IntroCancel.Add(*this, [this] {
        if (!grownupPortalIsOpen) HandlePlacementAssessmentCancelClicked();
    });
    for (auto* event : {&UserManager::UserUpdated, &UserManager::ChildChanged,
                        &LessonsMapEvents::PrereaderOverlayDismissed})
        event->Add(*this, [this] { UpdateContent(); });
    UpdateContent();
}

bool LessonMapManager::AsksAboutFirstLesson() {
    const auto child = Child();
    return child && child->CurrentLessonIndex() == 0 && Users().IsPlacementAssessmentAvailable();
}

void LessonMapManager::UpdateContent() {
    auto& user = Users();
    auto child = user.CurrentChild();
    if (!child) return;
    const auto account = user.IsTeacher() ? LoginAccountType::Teacher : LoginAccountType::Parent;
    const bool canSkipAhead = user.CanChildSkipAheadTopBar() && user.IsPlacementAssessmentAvailable();
    lessonMapController->UpdateContent(account, *child, canSkipAhead, AsksAboutFirstLesson(),
                                       GrownupGuideUtil::HasUnreadGrownupGuides());
}

void LessonMapManager::SetRewardsOverlayData(const std::vector<RewardsGrownupGuideCardInfo>& cards) {
    if (cards.empty()) return Log::Error("No grownup guide card data provided to RewardsOverlayManager.");
    if (cards.size() > 1) Log::Error("Multiple grownup guide card unlocks are not currently supported.");
    rewardsOverlay->SetData(cards.front());
}

void LessonMapManager::HandleOpeningTeacherAdmin() {
    if (loadingTeacherAdmin) return;
    loadingTeacherAdmin = Make<MapCover>(/*isAnimated*/ false);
    TemporaryData().NeedsPinInTeacherAdmin = true;
    LessonsMapEvents::ResetFogOfWarSkipFlag(); // cleared fog returns when the map next opens
    LoadingScreenManager::I()->OpenScene(SceneIndex::TeacherAdmin, LoadingScreenVariant::Blank);
}

void LessonMapManager::HandlePlacementAssessmentConfirmClicked() {
    AnalyticsManager::I().PlacementAssessmentOpen();
    auto open = [] {
        LessonsMapEvents::ResetFogOfWarSkipFlag();
        LoadingScreenManager::I()->OpenScene(SceneIndex::PlacementAssessment, LoadingScreenVariant::Blank);
    };
    GrownupGateSpawner::I().SpawnGrownupGate(open, GrownupGateAnalyticsDestination::PlacementAssessmentOpen,
                                             /*fireCallbackEarly*/ false);
}

void LessonMapManager::HandlePlacementAssessmentCancelClicked() {
    lessonMapController->OpenDialog(SkipAssessmentDialog([] { PlacementAssessmentEvents::IntroSkipped(); }));
}

DialogDataModel LessonMapManager::SkipAssessmentDialog(ButtonPressedHandler skip) {
    const int lesson = LessonDataManager::LessonNumber(Child()->CurrentLessonIndex());
    return {.Character = DialogCharacter::Mom,
            .Title = "Skip Assessment?",
            .MessageText = Replace(TextOf(DialogText::SkipAssessment), "{num}", std::to_string(lesson)),
            .FirstButtonText = "Skip Assessment",
            .FirstButtonPressedHandler = std::move(skip),
            .SecondButtonText = "Cancel",
            .ShouldCloseAfterResponse = true,
            .HideCloseButton = true};
}
