// UILessonActivityVideo: a film to watch together, as a whole page of a task, as part of a page, or on top of
// the map.
#pragma once

#include "engine/packages/PackageFile.h"
#include "older/activities/CanvasFilm.h"
#include "older/lessons/UILessonActivity.h"
#include "older/widgets/UILoadingIndicator.h"

class UILessonActivityVideo : public UILessonActivity {
public:
    void Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) override;
    void Activate(bool isAlreadyCompleted) override;
    void Deactivate() override;
    void Cleanup() override;
    void Pause() override;

    // For films that are part of a larger page. The owner gets the messages that would otherwise go to the
    // task panel.
    void Setup(Ref<Object> activityOwner, VideoNameKey name, bool isVideoUnlocked);
    // Starts playing immediately. The owner gets "ExitRequestedMsg" when somebody closes the film.
    void ShowVideoOnDemand(Ref<Object> owner, VideoNameKey name, bool isVideoUnlocked);

    // Film.mp4 from the package Film.tar, if that's on the device. Stays loaded as long as the page is
    // enabled.
    Asset<VideoClip> LoadClip();

    // Called by whatever downloads the film.
    void OnContentDownloadProgress(float percent);
    void OnContentDownloading();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Disabled() override { videoBundle.reset(); }
    void LoadForPage(VideoNameKey name, bool isVideoUnlocked);
    // If the film isn't on the device, hides it and returns false.
    bool Load(VideoNameKey name, bool isVideoUnlocked);
    void ShowIndicator();

    void OnOpened() { SendToPanel("ActivityNeedsFullscreenMsg"); }
    void OnClosed();
    void OnWatched();
    void OnFailed();
    void LetChildContinue();

    // --- Skipping. Only the alphabet song has a button for this ---

    void OnSkipButtonClicked();
    void AskWhetherToSkip(bool wasPlaying); // only the first time
    void Skip();

    Ref<CanvasFilm> film;
    Ref<UILoadingIndicator> uiLoadingIndicator;
    VideoNameKey videoName = VideoNameKey::None;
    VideoLocation location = VideoLocation::Library;
    std::optional<LessonLocation> lessonLocation; // empty outside lessons
    bool isVideoUnlocked = true;
    Ref<Object> onDemandOwner;
    std::unique_ptr<PackageFile> videoBundle;
};
