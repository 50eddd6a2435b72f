// IntroVideoManager: the film that welcomes a new family, over the first map that it sees. Its object is
// switched off until the film is shown, and again afterwards.
#pragma once

#include "app/map_pages/MapCover.h"
#include "app/media/VideoPlayerView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class IntroVideoManager : public Script {
public:
    // Ends in LessonsMapEvents::IntroVideoComplete, also without a film.
    void ShowIntroVideo();

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    static constexpr int ManagerId = 3894;

    void Enabled() override;
    Routine Play();
    void SkipVideo();
    void FinishClosingVideo();

    Ref<Document> mainDocument;
    Held<VideoPlayerView> film; // made anew each time, with the page
    Held<MapCover> cover;
};
