#include "app/shell/LoadingScreenSpawner.h"

#include "app/qvui/events/LoadingScreenEvents.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"

static constexpr const char* TemplatePath = "LoadingScreen/Loading Screen Page [QVUI]";

void LoadingScreenSpawner::Initialize() {
    LoadingScreenEvents::OpenedLoadingScreen.Add(*this, [this] { isLoadingScreenOpen = true; });
    LoadingScreenEvents::ClosingLoadingScreen.Add(*this, [this] { isClosing = true; });
}

// If an overlay already covers the scene, it stays for the next load, so that nothing shows in between.
bool LoadingScreenSpawner::Spawn() {
    const bool isSceneCovered = overlay && isLoadingScreenOpen && !isClosing;
    if (isSceneCovered) return false;
    if (overlay) overlay->GetObject()->Destroy();
    overlay = nullptr;
    auto page = Resources::Load<ObjectTemplate>(TemplatePath);
    if (!page) {
        Log::Error("The loading screen cannot be made: there is no template '{}'", TemplatePath);
        return false;
    }
    isLoadingScreenOpen = isClosing = false; // the new overlay has yet to open
    overlay = page->Instantiate()->Get<UILoadingScreenManager>();
    return true;
}

void LoadingScreenSpawner::SpawnLoadingScreen(const LoadingScreenContent& content, bool dontOverwrite) {
    if (dontOverwrite && IsLoadingScreenActive() && !isClosing) return;
    if (Spawn()) overlay->Show(content);
}

Task<> LoadingScreenSpawner::WaitForLoadingScreenToOpen() {
    int waitedMilliseconds = 0;
    while (!isLoadingScreenOpen && waitedMilliseconds < OpenCheckTimeout) {
        co_await Delay(OpenCheckInterval);
        waitedMilliseconds += OpenCheckInterval;
    }
}

Task<> LoadingScreenSpawner::HideLoadingScreen() {
    const auto leaving = overlay;
    if (!leaving) co_return;
    leaving->Hide().Forget();
    co_await Until([leaving] { return !leaving; });
}
