// FallbackVideoPlayerManager: plays what VideoPlayerManager can't. It is switched off until that one fails,
// and stays the player of the page from then on.
#pragma once

#include "app/films/VideoPlayerManager.h"

class FallbackVideoPlayerManager : public VideoPlayerManager {
    void OnVideoError(const std::string& message) override {
        ReportFinalErrorAndCleanup("The forgiving player says: " + message);
    }
};
