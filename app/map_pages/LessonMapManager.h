// LessonMapManager: the page of bars, dialogs and messages over the map. It fills the bars from the account
// and opens what they lead to.
#pragma once

#include "app/map_pages/LessonMapController.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/RewardsOverlayView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;

class LessonMapManager : public Script {
public:
    // At the lower edge, whether lesson 1 is too easy.
    static bool AsksAboutFirstLesson();
    // Asks a family that wants to do without the placement assessment, here and on its own page.
    static DialogDataModel SkipAssessmentDialog(ButtonPressedHandler skip);

    // A guide that a lesson has unlocked, presented before all other gifts. Each step is awaited in this
    // order.
    void SetRewardsOverlayData(const std::vector<RewardsGrownupGuideCardInfo>& cards); // the first is shown
    void ShowRewardsOverlay() { rewardsOverlay->Show(); }
    Task<> PresentGrownupGuideCards() { return rewardsOverlay->AnimateCardIn(); }
    Task<> AnimateGrownupGuideCardToHeader() { return rewardsOverlay->AnimateCardToHeader(); }
    void HideRewardsOverlay() { rewardsOverlay->Hide(); }

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void UpdateContent();
    void HandleOpeningTeacherAdmin();
    void HandlePlacementAssessmentConfirmClicked();
    void HandlePlacementAssessmentCancelClicked();

    Ref<Document> mainDocument;
    Asset<SoundClip> finishFlyToLocationClip;
    Held<LessonMapController> lessonMapController;
    Held<RewardsOverlayView> rewardsOverlay;
    Held<MapCover> loadingTeacherAdmin;
    bool grownupPortalIsOpen = false;
};
