#include "app/user/ApplicationFocusListener.h"

#include "app/base/SceneIndex.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/scene/Scenes.h"

COMPONENT(ApplicationFocusListener)

void ApplicationFocusListener::Created() {
    keepAcrossScenes = true;
    Singleton::Created();
    if (IsCurrentInstance())
        MainLoop::FocusChanged.Add(*this, [](bool isGained) {
            if (isGained) Resync();
        });
}

void ApplicationFocusListener::Resync() {
    const auto scene = SceneIndex(Scenes::ActiveIndex());
    if (scene == SceneIndex::AppStart || IsOnboarding(scene)) return;
    UserManager& users = UserManager::Instance();
    if (!users.HasServerAccount()) return;
    Log::Info("Triggering data resync");
    OnAppGainedFocus();
    users.SyncUserWithServer().Forget();
}
