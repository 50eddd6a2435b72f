// PlacementAssessmentManager: the scene where a few questions find the right lesson for a child. The family
// can accept or decline the result; either way, the map opens next. PlacementAssessmentManager makes the
// decisions, and PlacementAssessmentController shows the pages.
#pragma once

#include "app/companions/PlacementAssessmentController.h"
#include "app/user/ChildModel.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class IntroVideoManager;
class SoundSource;

class PlacementAssessmentManager : public Script {
public:
    void Fields(Archive& archive) override;

private:
    using Direction = PlacementAssessmentMovementDirection;

    void Created() override;
    void Started() override;

    void RegisterEvents();
    int CurrentLessonNumber() const; // the child's, counted from 1
    Direction GetDirectionToMove(int destLesson) const;
    void BuildMainSlides();
    void UpdateContent(); // fills in the child's data, or opens the map if the assessment is outdated
    bool HasChildPassedSuggestedLesson() const;
    void PlaySoundButtonClip(SoundFileType sound);

    void HandleIntroConfirmClicked();
    void HandleIntroConfirmCancelled();
    void OpenEndScreen(int slideIndex, bool didAnswerYes);
    void ShowExitEarlyWarning();
    void HandleExitFromFirstSlide(); // despite its name, also exits from any other question or the result

    void UpdateChildsProgressDataAndExit();
    void CancelAssessmentAndExitToMap();
    static void OpenMap();

    Ref<Document> mainDocument;
    Ref<SoundSource> audioSource;
    Ref<IntroVideoManager> introVideoManager;
    Asset<LayoutTemplate> slideLayout;
    std::vector<Asset<PlacementAssessmentSlideSo>> slideSos;

    ChildHandle child;           // the child being assessed
    int lessonIndexAtResult = 0; // the child's lesson when the result opened
    Held<PlacementAssessmentController> placementAssessmentController;
    Asset<PlacementAssessmentEndScreenSo> currentEndScreenSo; // the result that is open
};
