// OlderFtueManager: the first scene for new families in the app's early years. It leads to the older map,
// which also has the pages for grown-ups.

#include "app/base/SceneIndex.h"
#include "app/onboarding/FtueManager.h"
#include "app/qvui/ThemeManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "older/onboarding/OLD_FtueFlowController.h"

class OlderFtueManager : public FtueManager {
    Held<FtueFlowControllerBase> MakeFlow(int64_t, bool isFirstTime, bool) override {
        ThemeManager::KeepFittedToScreen(mainDocument);
        return Make<OLD_FtueFlowController>(mainDocument->Root(), ftueAccountData, isFirstTime);
    }

    void ExitToScene(SceneIndex scene) override {
        if (scene == SceneIndex::GrownupZone) TemporaryData().OpenGrownupPanelOnMapLoad = true;
        const bool isMap = scene == SceneIndex::GrownupZone || scene == SceneIndex::LessonsMap;
        FtueManager::ExitToScene(isMap ? SceneIndex::OlderMap : scene);
    }
};
COMPONENT(OlderFtueManager)
