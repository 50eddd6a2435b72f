// NeedsChild: returns to the start of the app if its scene is opened before there's a child on this device.

#include "app/shell/LoadingScreenManager.h"
#include "app/user/UserManager.h"
#include "engine/scene/Script.h"

class NeedsChild : public Script {
    void Started() override;
};
COMPONENT(NeedsChild)

void NeedsChild::Started() {
    const auto child = Users().CurrentChild();
    if (!child || child->childsName.empty())
        LoadingScreenManager::I()->OpenScene(SceneIndex::AppStart, LoadingScreenVariant::Blank);
}
