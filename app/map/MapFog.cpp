#include "app/map/MapFog.h"

#include "app/engagement/AnalyticsManager.h"
#include "app/grownups/GrownupGateSpawner.h"
#include "app/map/MapCameraManager.h"
#include "app/map/MapLandscape.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/base/WhileAlive.h"
#include "engine/draw/SpriteRenderer.h"

COMPONENT(MapFog)

void MapFog::Fields(Archive& archive) {
    EACH_FIELD(archive, cameraManager, landscape, fogOfWarPrefab, grownupGateFogOfWarSprite,
               firstLessonWithoutFogOfWar);
}

void MapFog::Started() {
    using Events = LessonsMapEvents;
    Events::RequestFogOfWarDismissal.Add(*this, [this] { RequestFogOfWarDismissal(); });
    Events::BringBackFogOfWar.Add(*this, [this] { BringBackFogOfWar(); });
    Events::ResetFogOfWarSkipFlag.Add(*this, [] { TemporaryData().SkipFogOfWar = false; });
}

void MapFog::Build(int currentLessonIndex, float stoneHeight) {
    if (fogOfWar) fogOfWar->Destroy();
    cameraManager->SetMaxY(landscape->Top()); // the limit without fog
    if (currentLessonIndex >= firstLessonWithoutFogOfWar) return;
    fogOfWar = fogOfWarPrefab->Instantiate(GetObject());
    fogOfWar->localPosition = {0, stoneHeight + FogOfWarOffset, 0};
    // Loads the fog's pictures right away, since a single turn of the mouse wheel can bring it into view.
    SpriteRenderer::Prepare(*fogOfWar);
    // Even cleared fog has to be there, since BringBackFogOfWar shows it again.
    if (TemporaryData().SkipFogOfWar) return DismissFogOfWar(/*showToaster*/ false);
    cameraManager->SetMaxY(std::min(fogOfWar->localPosition.y, landscape->Top()));
}

void MapFog::RequestFogOfWarDismissal() {
    GrownupGateSpawner::I().SpawnGrownupGateWithFogOfWarPreview(
        WhileAlive(*this, [this] { DismissFogOfWar(/*showToaster*/ true); }),
        GrownupGateAnalyticsDestination::FogOfWarDismiss,
        std::dynamic_pointer_cast<Picture>(grownupGateFogOfWarSprite.texture));
}

void MapFog::DismissFogOfWar(bool showToaster) {
    if (!fogOfWar) return;
    TemporaryData().SkipFogOfWar = true;
    fogOfWar->SetActive(false);
    cameraManager->SetMaxY(landscape->Top());
    if (showToaster) LessonMapEvents::FogOfWarDismissed(); // makes the page over the map show a message
    if (isPreviewModeActive) return; // the map has been rebuilt while its fog was cleared
    isPreviewModeActive = true;
    AnalyticsManager::I().RecordMapPreviewModeEntered();
}

void MapFog::BringBackFogOfWar() {
    if (!fogOfWar || fogOfWar->IsActiveSelf()) return;
    TemporaryData().SkipFogOfWar = false;
    fogOfWar->SetActive(true);
    cameraManager->SetMaxY(std::min(fogOfWar->localPosition.y, landscape->Top()));
    if (!isPreviewModeActive) return;
    isPreviewModeActive = false;
    AnalyticsManager::I().RecordMapPreviewModeExited();
}
