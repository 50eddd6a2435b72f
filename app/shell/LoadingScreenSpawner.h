// LoadingScreenSpawner: creates an overlay for each scene change, unless one already covers the scene.
#pragma once

#include "app/shell/UILoadingScreenManager.h"
#include "engine/base/Singletons.h"

class LoadingScreenSpawner : public Kept {
public:
    static LoadingScreenSpawner& I() { return Single<LoadingScreenSpawner>(); }

    bool IsLoadingScreenActive() const { return bool(overlay); }
    void SpawnLoadingScreen(const LoadingScreenContent& content, bool dontOverwrite = false);
    // Gives up after a while, without an error.
    Task<> WaitForLoadingScreenToOpen();
    // Ends when the overlay is gone.
    Task<> HideLoadingScreen();

protected:
    void Initialize() override;

private:
    static constexpr int OpenCheckInterval = 50, OpenCheckTimeout = 1200; // ms

    bool Spawn(); // true if there's a new overlay to show

    Ref<UILoadingScreenManager> overlay;
    bool isLoadingScreenOpen = false, isClosing = false;
};
