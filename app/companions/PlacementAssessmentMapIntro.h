// PlacementAssessmentMapIntro: opens the card that offers the placement assessment when someone on the map
// wants to skip ahead. LessonMapManager, whose page the card is on, handles its buttons.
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
    void UpdateNameAndAvatar();

    Ref<Document> mainDocument;
    Held<PlacementAssessmentGrownupPortalIntroController> card;
    Held<MapCover> cover; // held while the card is open
};
