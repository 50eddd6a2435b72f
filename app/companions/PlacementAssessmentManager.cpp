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
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundSource.h"

COMPONENT(PlacementAssessmentManager)

using Events = PlacementAssessmentEvents;

static constexpr const char* ExitEarlyModal = "exit_assessment_early"; // its name in reports

void PlacementAssessmentManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, audioSource, introVideoManager, slideLayout, slideSos);
}

// --- The start ---

void PlacementAssessmentManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    child = Child();
    if (!child) return OpenMap();
    placementAssessmentController = Make<PlacementAssessmentController>(mainDocument->Root());
    BuildMainSlides();
    const bool isPartOfOnboarding = std::exchange(TemporaryData().WentToPlacementAssessmentFromFtue, false);
    if (isPartOfOnboarding) placementAssessmentController->ShowIntroView();
    // A link to this assessment may have been pending during onboarding. If it weren't cleared, the map would
    // open the assessment again.
    auto& link = TemporaryData().PendingDeeplink;
    if (link && link->Destination == DeeplinkDestination::PlacementAssessment) link.reset();
    RegisterEvents();
}

void PlacementAssessmentManager::RegisterEvents() {
    Events::MainSlideShown.Add(
        *this, [](int index) { AnalyticsManager::I().PlacementAssessmentActivityShown(index); });
    Events::IntroContinue.Add(*this, [this] { HandleIntroConfirmClicked(); });
    Events::IntroCancel.Add(*this, [this] { HandleIntroConfirmCancelled(); });
    Events::ShowExitEarlyWarning.Add(*this, [this] { ShowExitEarlyWarning(); });
    Events::OpenEndScreen.Add(
        *this, [this](int slideIndex, bool didAnswerYes) { OpenEndScreen(slideIndex, didAnswerYes); });
    Events::EndScreenCloseButtonPressed.Add(*this, [this] { currentEndScreenSo = nullptr; });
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

void PlacementAssessmentManager::UpdateContent() {
    if (!child || LoadingScreenManager::I()->IsLeavingScene()) return;
    // On another device, the child may have been deleted, or moved past the lesson that the result suggests.
    const bool isOutdated = Child() != child || HasChildPassedSuggestedLesson();
    // After a logout, the app starts over by itself, so the map mustn't open.
    const bool isLoggedOut = !Users().HasServerAccount();
    if (isOutdated && !isLoggedOut) return OpenMap();
    // The child may have a new name or avatar. After a logout, updating the page does no harm.
    placementAssessmentController->SetChildData(child->childsName, child->GetAvatar());
}

// Whether the child has moved on since the result opened, and is past the lesson that the result suggests.
bool PlacementAssessmentManager::HasChildPassedSuggestedLesson() const {
    if (!currentEndScreenSo) return false;
    const int lesson = child->CurrentLessonIndex();
    return lesson != lessonIndexAtResult && lesson >= currentEndScreenSo->placementLessonIndex;
}

int PlacementAssessmentManager::CurrentLessonNumber() const {
    return LessonDataManager::LessonNumber(child->CurrentLessonIndex());
}

void PlacementAssessmentManager::BuildMainSlides() {
    std::vector<PlacementAssessmentCarouselSlideData> questions;
    std::vector<SoundFileType> allSounds;
    for (auto& question : slideSos) {
        const int lessonIfNo = question->placementIfNo->placementLessonIndex;
        const int lessonIfYes = question->LessonIfYes();
        // If a Yes has no lesson, it leads to the next question. Its direction is then never shown.
        const Direction directionIfYes =
            lessonIfYes >= 0 ? GetDirectionToMove(lessonIfYes) : Direction::StartAt;
        std::vector<SoundFileType> sounds;
        if (question->assessmentType == PlacementAssessmentTextType::IndividualLetters)
            sounds = PlacementAssessmentCarouselSlideData::SoundsOf(question->assessmentText);
        allSounds.insert(allSounds.end(), sounds.begin(), sounds.end());
        questions.push_back({.SlideType = question->assessmentType,
                             .Text = question->assessmentText,
                             .SoundButtons = sounds,
                             .LessonToSkipToNo = lessonIfNo,
                             .DirectionNo = GetDirectionToMove(lessonIfNo),
                             .LessonToSkipToYes = lessonIfYes,
                             .DirectionYes = directionIfYes,
                             .SlideIndex = int(questions.size()),
                             .ChildName = child->childsName});
    }
    LessonAssetManager::PreloadAudioAssets(allSounds);
    placementAssessmentController->BuildMainCarousel(slideLayout, questions);
}

PlacementAssessmentManager::Direction PlacementAssessmentManager::GetDirectionToMove(int destLesson) const {
    const int current = CurrentLessonNumber();
    if (destLesson == 1 && current < 2) return Direction::StartAt;
    if (destLesson < current) return Direction::GoBackTo;
    return destLesson == current ? Direction::StayAt : Direction::SkipTo;
}

// --- The questions ---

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

static const std::vector<SlideTexts>& TextsFor(PlacementAssessmentMovementDirection direction,
                                               const PlacementAssessmentEndScreenSo& result) {
    switch (direction) {
    case PlacementAssessmentMovementDirection::GoBackTo:
        return result.slideTextsBackwards;
    case PlacementAssessmentMovementDirection::StayAt:
        return result.slideTextsStay;
    default:
        return result.slideTextsForwards;
    }
}

void PlacementAssessmentManager::OpenEndScreen(int slideIndex, bool didAnswerYes) {
    auto& question = slideSos.at(size_t(slideIndex));
    currentEndScreenSo = didAnswerYes ? question->placementIfYes : question->placementIfNo;
    lessonIndexAtResult = child->CurrentLessonIndex();
    const int placedLessonNumber = currentEndScreenSo->placementLessonIndex;
    const Direction direction = GetDirectionToMove(placedLessonNumber);
    placementAssessmentController->OpenEndScreen(TextsFor(direction, *currentEndScreenSo),
                                                 CurrentLessonNumber(), placedLessonNumber, direction,
                                                 child->childsName, child->childsGender);
}

void PlacementAssessmentManager::ShowExitEarlyWarning() {
    AnalyticsManager::I().WarningModalDisplayed(ExitEarlyModal);
    placementAssessmentController->OpenDialog(
        {.Character = DialogCharacter::Dad,
         .Title = "Exit Assessment?",
         .MessageText = ChildDataHelpers::InsertChildData(TextOf(DialogText::ExitAssessment),
                                                          child->childsName, child->childsGender,
                                                          {{"num", std::to_string(CurrentLessonNumber())}}),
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
    OpenMap();
}

void PlacementAssessmentManager::UpdateChildsProgressDataAndExit() {
    // Despite its name, placementLessonIndex is a lesson's number, counted from 1.
    const int newLessonNumber = currentEndScreenSo->placementLessonIndex;
    const int newLessonIndex = newLessonNumber - 1, oldLessonIndex = child->CurrentLessonIndex();
    // Moving ahead unlocks the games of all lessons on the way. If the child moves back, there are none.
    for (int lesson = oldLessonIndex; lesson <= newLessonIndex; ++lesson)
        LessonDataManager::I()->RecordAllGameContentAsNewlyUnlocked(lesson);

    Users().PlaceChild(child->childsId, newLessonNumber).Forget();
    child->SetLastOpenedLessonIndex(newLessonIndex - 1); // as if the child had just done the lesson before
    Users().SaveUser();
    AnalyticsManager::I().PlacementAssessmentPlaced(newLessonNumber);
    PrefsUtil::ClearChildCompletedSuggestedActivities(child->childsId);

    TemporaryData().PendingSuggestedActivityIndex.reset();
    // If the child has moved ahead, the map shows the way between these two lessons.
    TemporaryData().PlacementAssessmentNewLessonIndex = newLessonIndex;
    TemporaryData().PlacementAssessmentOriginalLessonIndex = oldLessonIndex;
    TemporaryData().ReturnedFromPlacementAssessment = true;
    TemporaryData().OpenGrownupPanelOnMapLoad = false;
    OpenMap();
}

void PlacementAssessmentManager::CancelAssessmentAndExitToMap() {
    Users().SaveUser();
    TemporaryData().PlacementAssessmentNewLessonIndex = -1;
    TemporaryData().PlacementAssessmentOriginalLessonIndex = -1;
    TemporaryData().OpenGrownupPanelOnMapLoad = false;
    OpenMap();
}

void PlacementAssessmentManager::OpenMap() { LoadingScreenManager::I()->OpenMap(); }
