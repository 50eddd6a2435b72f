#include "app/shell/ApplicationFocusListener.h"

#include "app/base/SceneIndex.h"
#include "app/user/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/scene/Scenes.h"

COMPONENT(ApplicationFocusListener)

void ApplicationFocusListener::Created() {
    keepAcrossScenes = true;
    Singleton::Created();
    if (!IsCurrentInstance()) return;
    MainLoop::FocusChanged.Add(*this, [](bool isGained) {
        if (isGained) Sync();
    });
}

void ApplicationFocusListener::Sync() {
    const auto scene = SceneIndex(Scenes::ActiveIndex());
    if (scene == SceneIndex::AppStart || IsOnboarding(scene) || !Users().HasServerAccount()) return;
    Log::Info("Triggering data resync");
    OnAppGainedFocus();
    Users().SyncUserWithServer().Forget();
}
