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
        cover = nullptr;
        card->HidePlacementAssessmentIntroView();
    });
    LessonMapEvents::MakingRoomForLink.Add(*this, [this] {
        if (cover) PlacementAssessmentEvents::IntroSkipped();
    });
}

void PlacementAssessmentMapIntro::Open() {
    auto child = Users().CurrentChild();
    if (!child || MapCover::IsThere()) return; // another finger was quicker
    cover = Make<MapCover>();
    PlacementAssessmentEvents::OpeningPlacementAssessmentIntroSheet();
    card->SetChildData(child->childsName, child->GetAvatar());
    card->ShowPlacementAssessmentIntroView();
}
