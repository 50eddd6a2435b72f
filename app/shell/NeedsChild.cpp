#include "app/shell/NeedsChild.h"

#include "app/shell/LoadingScreenManager.h"
#include "app/user/UserManager.h"

COMPONENT(NeedsChild)

void NeedsChild::Started() {
    const auto child = UserManager::Instance().CurrentChild();
    if (!child || child->childsName.empty())
        LoadingScreenManager::I()->OpenScene(SceneIndex::AppStart, LoadingScreenVariant::Blank);
}
