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
    UserManager::UserUpdated.Add(*this, [this] { FollowChild(); });
}

void PlacementAssessmentMapIntro::Open() {
    if (!Child() || MapCover::IsMapCovered()) return; // another finger got there first
    cover = Make<MapCover>();
    PlacementAssessmentEvents::OpeningPlacementAssessmentIntroSheet();
    FollowChild();
    card->ShowPlacementAssessmentIntroView();
}

void PlacementAssessmentMapIntro::FollowChild() {
    if (const auto child = Child()) card->SetChildData(child->childsName, child->GetAvatar());
}
