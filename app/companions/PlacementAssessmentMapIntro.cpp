#include "app/companions/PlacementAssessmentMapIntro.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "app/user/UserManager.h"
#include "engine/draw/Picture.h"

COMPONENT(PlacementAssessmentMapIntro)

void PlacementAssessmentMapIntro::Created() {
    card = Make<PlacementAssessmentGrownupPortalIntroController>(mainDocument->Root());
    LessonMapEvents::ClickedPlacementAssessmentButton.Add(*this, [this] { Open(); });
    PlacementAssessmentEvents::IntroSkipped.Add(*this, [this] {
        cover = nullptr; // brings back the map's tabs and Ruzu
        card->HidePlacementAssessmentIntroView();
    });
    // The child may be renamed on another device while the card is open.
    UserManager::UserUpdated.Add(*this, [this] { UpdateNameAndAvatar(); });
}

void PlacementAssessmentMapIntro::Open() {
    if (!Child() || MapCover::IsMapCovered()) return; // another finger has just opened something
    cover = Make<MapCover>();
    PlacementAssessmentEvents::OpeningPlacementAssessmentIntroSheet();
    UpdateNameAndAvatar();
    card->ShowPlacementAssessmentIntroView();
}

void PlacementAssessmentMapIntro::UpdateNameAndAvatar() {
    if (const auto child = Child()) card->SetChildData(child->childsName, child->GetAvatar());
}
