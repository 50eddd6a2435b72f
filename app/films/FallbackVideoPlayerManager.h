// FallbackVideoPlayerManager: plays films that VideoPlayerManager can't. It's disabled until the other one
// fails, then takes over as the page's player.
#pragma once

#include "app/films/VideoPlayerManager.h"

class FallbackVideoPlayerManager : public VideoPlayerManager {
    void OnVideoError(const std::string& message) override {
        ReportFinalErrorAndCleanup("The forgiving player says: " + message);
    }
};
