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
    static constexpr int ManagerId = 3894; // any number that no other film has in VideoPlayerEvents

    void Enabled() override;
    Routine Play();
    void SkipVideo();
    void FinishClosingVideo(); // leaves the page, even if there was no film

    Ref<Document> mainDocument;
    Held<VideoPlayerView> film; // created again whenever the page opens
    Held<MapCover> cover;
};
