// PlacementAssessmentMapIntro: opens the card that offers the placement assessment, when somebody on the map
// wants to skip ahead. Where its buttons lead is up to LessonMapManager, whose page it lies on.
#pragma once

#include "app/companions/PlacementAssessmentGrownupPortalIntroController.h"
#include "app/map_pages/MapCover.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class PlacementAssessmentMapIntro : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;
    void Open();
    void FollowChild(); // another device may rename her

    Ref<Document> mainDocument;
    Held<PlacementAssessmentGrownupPortalIntroController> card;
    Held<MapCover> cover; // while the card is open
};
