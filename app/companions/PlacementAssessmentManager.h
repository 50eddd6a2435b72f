// PlacementAssessmentManager: the scene in which a few questions find the lesson that fits a child. The
// family may take the result or leave it; then the map follows.
#pragma once

#include "app/companions/PlacementAssessmentController.h"
#include "app/user/SameLesson.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class IntroVideoManager;
class SoundSource;

class PlacementAssessmentManager : public Script {
public:
    using Direction = PlacementAssessmentMovementDirection;
    static Direction GetDirectionToMove(int destLesson); // from the current child's lesson

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Enabled() override;
    void Started() override;
    void Destroyed() override;

    std::vector<PlacementAssessmentCarouselSlideData> Questions() const; // as the child is now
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
    void LeaveWithoutResult();

    Ref<Document> mainDocument;
    Ref<SoundSource> audioSource;
    Ref<IntroVideoManager> introVideoManager;
    Asset<LayoutTemplate> slideLayout;
    std::vector<Asset<PlacementAssessmentSlideSo>> slideSos;

    std::optional<SameLesson> asked;         // for which a result is sought; none on the way out
    std::optional<std::string> playedBefore; // a child's id, if the grown-ups' zone has led here
    Held<PlacementAssessmentController> placementAssessmentController;
    Asset<PlacementAssessmentEndScreenSo> currentEndScreenSo; // the result that is open
};
