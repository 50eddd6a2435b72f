// LessonMapManager: the page with bars, dialogs and messages over the map. It fills the bars with account
// data and opens the pages they lead to.
#pragma once

#include "app/map_pages/LessonMapController.h"
#include "app/map_pages/MapCover.h"
#include "app/map_pages/RewardsOverlayView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;

class LessonMapManager : public Script {
public:
    // Whether the footer asks if lesson 1 is too easy.
    static bool AsksAboutFirstLesson();
    // Asks whether a family really wants to skip the placement assessment. Also used on the assessment's
    // page.
    static DialogDataModel SkipAssessmentDialog(ButtonPressedHandler skip);

    // Presents a guide that a lesson has unlocked, before any other gifts. Call these in order.
    void SetRewardsOverlayData(const std::vector<RewardsGrownupGuideCardInfo>& cards); // uses only the first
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
