#include "app/companions/PlacementAssessmentManager.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/lessons/LessonAssetManager.h"
#include "app/map_pages/IntroVideoManager.h"
#include "app/map_pages/LessonMapManager.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"

COMPONENT(PlacementAssessmentManager)

using Events = PlacementAssessmentEvents;

static constexpr const char* ExitEarlyModal = "exit_assessment_early"; // as reports name it

static int CurrentLessonNumber() {
    return LessonDataManager::I()->LessonSequence()->ConvertLessonIndexToReadableNumber(
        Child()->CurrentLessonIndex());
}

void PlacementAssessmentManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, audioSource, introVideoManager, slideLayout, slideSos);
}

// --- The start ---

void PlacementAssessmentManager::Created() {
    ThemeManager::Follow(mainDocument);
    if (const auto child = std::exchange(HandOver().ChildToAssess, std::nullopt)) {
        playedBefore = Users().Grownup().currentChildId;
        if (!Users().GetChildById(*child)) {
            LeaveWithoutResult(); // the child has left the family meanwhile
        } else {
            if (child != playedBefore) Users().EquipChild(*child);
            AnalyticsManager::I().PlacementAssessmentOpen(); // about the child who is asked
        }
    }
    asked = SameLesson();
    placementAssessmentController = Make<PlacementAssessmentController>(mainDocument->Root());
    BuildMainSlides();
    if (std::exchange(HandOver().WentToPlacementAssessmentFromFtue, false))
        placementAssessmentController->ShowIntroView();
}

void PlacementAssessmentManager::Enabled() {
    Events::MainSlideShown.Add(
        *this, [](int index) { AnalyticsManager::I().PlacementAssessmentActivityShown(index); });
    Events::IntroContinue.Add(*this, [this] { HandleIntroConfirmClicked(); });
    Events::IntroCancel.Add(*this, [this] { HandleIntroConfirmCancelled(); });
    Events::ShowExitEarlyWarning.Add(*this, [this] { ShowExitEarlyWarning(); });
    Events::OpenEndScreen.Add(
        *this, [this](int slideIndex, bool didAnswerYes) { OpenEndScreen(slideIndex, didAnswerYes); });
    Events::AcceptPlacement.Add(*this, [this] { UpdateChildsProgressDataAndExit(); });
    Events::RejectPlacement.Add(*this, [this] { CancelAssessmentAndExitToMap(); });
    LessonEvents::PlayOneShot.Add(*this, [this](SoundFileType sound) { PlaySoundButtonClip(sound); });
    UserManager::UserUpdated.Add(*this, [this] { UpdateContent(); });
}

void PlacementAssessmentManager::Started() {
    if (!PrefsUtil::HasSeenMapSinceFtue()) {
        introVideoManager->ShowIntroVideo();
        PrefsUtil::RecordHasSeenMapSinceFtue();
    }
    UpdateContent();
}

// The child plays on who did before, also where a link leads away.
void PlacementAssessmentManager::Destroyed() {
    asked.reset();
    if (playedBefore && Users().GetChildById(*playedBefore)) Users().EquipChild(*playedBefore);
}

void PlacementAssessmentManager::UpdateContent() {
    const auto child = Child();
    if (!child || !asked) return;
    // A sync has taken the child off the family, or brought a later lesson: the result would be wrong. After
    // a logout, onboarding follows by itself.
    if (!*asked && Users().HasServerAccount()) return LeaveWithoutResult();
    placementAssessmentController->SetChildData(child->childsName, child->GetAvatar());
    placementAssessmentController->SetQuestionTexts(Questions());
}

std::vector<PlacementAssessmentCarouselSlideData> PlacementAssessmentManager::Questions() const {
    std::vector<PlacementAssessmentCarouselSlideData> questions;
    for (auto& question : slideSos) {
        const int no = question->placementIfNo->placementLessonIndex, yes = question->LessonIfYes();
        std::vector<SoundFileType> sounds;
        if (question->assessmentType == PlacementAssessmentTextType::IndividualLetters)
            sounds = PlacementAssessmentCarouselSlideData::SoundsOf(question->assessmentText);
        questions.push_back({.SlideType = question->assessmentType,
                             .Text = question->assessmentText,
                             .SoundButtons = sounds,
                             .LessonToSkipToNo = no,
                             .DirectionNo = GetDirectionToMove(no),
                             .LessonToSkipToYes = yes,
                             .DirectionYes = yes < 0 ? Direction::StartAt : GetDirectionToMove(yes),
                             .SlideIndex = int(questions.size()),
                             .ChildName = Child()->childsName});
    }
    return questions;
}

void PlacementAssessmentManager::BuildMainSlides() {
    const auto questions = Questions();
    std::vector<SoundFileType> allSounds;
    for (auto& question : questions)
        allSounds.insert(allSounds.end(), question.SoundButtons.begin(), question.SoundButtons.end());
    LessonAssetManager::PreloadAudioAssets(allSounds);
    placementAssessmentController->BuildMainCarousel(slideLayout, questions);
}

PlacementAssessmentManager::Direction PlacementAssessmentManager::GetDirectionToMove(int destLesson) {
    const int current = CurrentLessonNumber();
    if (destLesson == 1 && current < 2) return Direction::StartAt;
    if (destLesson < current) return Direction::GoBackTo;
    return destLesson == current ? Direction::StayAt : Direction::SkipTo;
}

// --- The way through ---

void PlacementAssessmentManager::PlaySoundButtonClip(SoundFileType sound) {
    if (auto clip = LessonAssetManager::GetAudioClipForSoundFileType(sound)) audioSource->PlayOnce(clip);
}

void PlacementAssessmentManager::HandleIntroConfirmClicked() {
    AnalyticsManager::I().PlacementAssessmentOpen();
    placementAssessmentController->HideIntroView();
}

void PlacementAssessmentManager::HandleIntroConfirmCancelled() {
    placementAssessmentController->OpenDialog(
        LessonMapManager::SkipAssessmentDialog([this] { CancelAssessmentAndExitToMap(); }));
}

void PlacementAssessmentManager::OpenEndScreen(int slideIndex, bool didAnswerYes) {
    auto& question = slideSos.at(size_t(slideIndex));
    currentEndScreenSo = didAnswerYes ? question->placementIfYes : question->placementIfNo;
    const int placed = currentEndScreenSo->placementLessonIndex;
    const Direction direction = GetDirectionToMove(placed);
    const auto& texts = direction == Direction::GoBackTo ? currentEndScreenSo->slideTextsBackwards
                        : direction == Direction::StayAt ? currentEndScreenSo->slideTextsStay
                                                         : currentEndScreenSo->slideTextsForwards;
    placementAssessmentController->OpenEndScreen(texts, CurrentLessonNumber(), placed, direction,
                                                 Child()->childsName, Child()->childsGender);
}

void PlacementAssessmentManager::ShowExitEarlyWarning() {
    AnalyticsManager::I().WarningModalDisplayed(ExitEarlyModal);
    const std::string message =
        Replace(TextOf(DialogText::ExitAssessment), "{num}", std::to_string(CurrentLessonNumber()));
    placementAssessmentController->OpenDialog(
        {.Character = DialogCharacter::Dad,
         .Title = "Exit Assessment?",
         .MessageText =
             ChildDataHelpers::InsertChildData(message, Child()->childsName, Child()->childsGender),
         .FirstButtonText = "Exit Assessment",
         .FirstButtonType = DialogButtonType::OutlineError,
         .FirstButtonPressedHandler = [this] { HandleExitFromFirstSlide(); },
         .SecondButtonText = "Cancel",
         .SecondButtonPressedHandler =
             [] { AnalyticsManager::I().WarningModalButtonClicked("cancel", ExitEarlyModal); },
         .ShouldCloseAfterResponse = true,
         .HideCloseButton = true});
}

// --- The end ---

void PlacementAssessmentManager::HandleExitFromFirstSlide() {
    AnalyticsManager::I().WarningModalButtonClicked("continue", ExitEarlyModal);
    AnalyticsManager::I().PlacementAssessmentExit();
    LeaveWithoutResult();
}

void PlacementAssessmentManager::UpdateChildsProgressDataAndExit() {
    asked.reset();
    playedBefore.reset();
    const ChildHandle child = Child();
    const int original = child->CurrentLessonIndex(), placed = currentEndScreenSo->placementLessonIndex;
    for (int lesson = original; lesson < placed; ++lesson)
        LessonDataManager::I()->RecordAllGameContentAsNewlyUnlocked(lesson);

    Users().PlaceChild(child->childsId, placed).Forget();
    child->SetLastOpenedLessonIndex(placed - 2);
    Users().SaveUser();
    AnalyticsManager::I().PlacementAssessmentPlaced(placed);
    PrefsUtil::ClearChildCompletedSuggestedActivities(child->childsId);

    HandOver().PendingSuggestedActivityIndex.reset();
    HandOver().PlacementAssessmentNewLessonIndex = placed - 1;
    HandOver().PlacementAssessmentOriginalLessonIndex = original;
    HandOver().OpenGrownupPanelOnMapLoad = false;
    HandOver().ReturnedFromPlacementAssessment = true;
    LoadingScreenManager::I()->OpenMap();
}

void PlacementAssessmentManager::CancelAssessmentAndExitToMap() {
    Users().SaveUser();
    HandOver().PlacementAssessmentNewLessonIndex = -1;
    HandOver().PlacementAssessmentOriginalLessonIndex = -1;
    HandOver().OpenGrownupPanelOnMapLoad = false;
    LeaveWithoutResult();
}

// Who has come from the grown-ups' zone is back there.
void PlacementAssessmentManager::LeaveWithoutResult() {
    asked.reset();
    if (playedBefore)
        LoadingScreenManager::I()->LoadSceneWithOrientationChange(SceneIndex::GrownupZone).Forget();
    else
        LoadingScreenManager::I()->OpenMap();
}
