// OlderFtueManager: the scene in which a new family arrived in the app's first years. It leads to the older
// map, on which the pages for grown-ups lie, too.

#include "app/base/SceneIndex.h"
#include "app/onboarding/FtueManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "older/onboarding/OLD_FtueFlowController.h"

class OlderFtueManager : public FtueManager {
    Held<FtueFlowControllerBase> MakeFlow(int64_t, bool isFirstTime, bool) override {
        ThemeManager::Follow(mainDocument);
        return Make<OLD_FtueFlowController>(mainDocument->Root(), ftueAccountData, isFirstTime);
    }

    void ExitToScene(SceneIndex scene) override {
        if (scene == SceneIndex::GrownupZone) HandOver().OpenGrownupPanelOnMapLoad = true;
        const bool isMap = scene == SceneIndex::GrownupZone || scene == SceneIndex::LessonsMap;
        FtueManager::ExitToScene(isMap ? SceneIndex::OlderMap : scene);
    }
};
COMPONENT(OlderFtueManager)
