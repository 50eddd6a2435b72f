// IntroVideoManager: the film that welcomes new families. Its object is inactive except while the film is
// shown.
#pragma once

#include "app/map_pages/MapCover.h"
#include "app/media/VideoPlayerView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class IntroVideoManager : public Script {
public:
    // Always ends with LessonsMapEvents::IntroVideoComplete, even without a film.
    void ShowIntroVideo();

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    static constexpr int ManagerId = 3894;

    void Enabled() override;
    Routine Play();
    void SkipVideo();
    void FinishClosingVideo();

    Ref<Document> mainDocument;
    Held<VideoPlayerView> film; // created again each time, with the page
    Held<MapCover> cover;
};
