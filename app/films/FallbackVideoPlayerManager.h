// FallbackVideoPlayerManager: goes on with a film that is damaged, as well as that can be done. It is
// switched off until VideoPlayerManager fails, and stays the player of the page from then on.
#pragma once

#include "app/films/VideoPlayerManager.h"

class FallbackVideoPlayerManager : public VideoPlayerManager {
    void OnVideoError(const std::string& message) override {
        ReportFinalErrorAndCleanup("The forgiving player says: " + message);
    }
};
