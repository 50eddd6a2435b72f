// PlacementAssessmentManager: the scene in which a few questions find the lesson that fits a child. The
// family may take the result or leave it; then the map follows.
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
    int LessonNumber() const; // the child's
    Direction GetDirectionToMove(int destLesson) const;
    void BuildMainSlides();
    void UpdateContent();
    void PlaySoundButtonClip(SoundFileType sound);

    void HandleIntroConfirmClicked();
    void HandleIntroConfirmCancelled();
    void OpenEndScreen(int slideIndex, bool didAnswerYes);
    void ShowExitEarlyWarning();
    void HandleExitFromFirstSlide();

    void UpdateChildsProgressDataAndExit();
    void CancelAssessmentAndExitToMap();
    static void OpenMap();

    Ref<Document> mainDocument;
    Ref<SoundSource> audioSource;
    Ref<IntroVideoManager> introVideoManager;
    Asset<LayoutTemplate> slideLayout;
    std::vector<Asset<PlacementAssessmentSlideSo>> slideSos;

    ChildHandle child;   // about whom the questions are
    int lessonIndex = 0; // hers as the result opened
    Held<PlacementAssessmentController> placementAssessmentController;
    Asset<PlacementAssessmentEndScreenSo> currentEndScreenSo; // the result that is open
};
