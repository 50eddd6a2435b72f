// IntroVideoManager: the film that welcomes a new family, over the first map that it sees. Its object is
// switched off until the film is shown, and again afterwards.
#pragma once

#include "engine/scene/Script.h"
#include "engine/ui/Document.h"
#include "engine/video/VideoPlayer.h"

class IntroVideoManager : public Script {
public:
    // Ends in LessonsMapEvents::IntroVideoComplete, also without a film.
    void ShowIntroVideo();

    void Fields(Archive& archive) override { archive("mainDocument", mainDocument); }

private:
    void Created() override;
    void Enabled() override;
    Routine PlayOnceLoaded();
    void SkipVideo();
    void Close();
    void FinishClosingVideo();

    Ref<Document> mainDocument;
    Ref<VideoPlayer> player;
    bool isClosing = false;
};
