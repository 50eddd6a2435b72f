// LoadingScreenSpawner: creates the overlay that LoadingScreenManager requests for each scene change. Raising
// LoadingScreenEvents::ClosingLoadingScreen closes it.
#pragma once

#include "app/shell/UILoadingScreenManager.h"
#include "engine/base/Singletons.h"

class LoadingScreenSpawner : public Kept {
public:
    static LoadingScreenSpawner& I() { return Single<LoadingScreenSpawner>(); }

    bool IsLoadingScreenActive() const { return bool(overlay); }
    // An overlay that already covers the scene stays. One that's still opening is replaced, unless
    // dontOverwrite is true.
    void SpawnLoadingScreen(const LoadingScreenContent& content, bool dontOverwrite = false);
    // Gives up after a while, without an error.
    Task<> WaitForLoadingScreenToOpen();
    // Closes the overlay, and ends when it's gone.
    Task<> HideLoadingScreen();

protected:
    void Initialize() override;

private:
    static constexpr int OpenCheckInterval = 50, OpenCheckTimeout = 1200; // ms

    bool Spawn(); // returns whether there's a new overlay to show

    Ref<UILoadingScreenManager> overlay;
    bool isLoadingScreenOpen = false, isClosing = false;
};
