// UILessonActivityVideo: a film to watch together, as a page of a task, on a page with more than a film, or
// over the map.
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

    // On a page that has other things to tell. Its owner hears what the task panel would hear.
    void Setup(Ref<Object> activityOwner, VideoNameKey name, bool isVideoUnlocked);
    // Plays at once. Its owner hears "ExitRequestedMsg" when somebody closes it.
    void ShowVideoOnDemand(Ref<Object> owner, VideoNameKey name, bool isVideoUnlocked);

    // The film Film.mp4 of a package Film.tar that was put on the device, as long as the page is on; or none.
    Asset<VideoClip> LoadClip();

    // For whoever fetches its film.
    void OnContentDownloadProgress(float percent);
    void OnContentDownloading();

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Disabled() override { videoBundle.reset(); }
    void LoadForPage(VideoNameKey name, bool isVideoUnlocked);
    bool Load(VideoNameKey name, bool isVideoUnlocked); // not if it isn't on the device: then it stays hidden
    void ShowIndicator();

    void OnOpened() { Tell("ActivityNeedsFullscreenMsg"); }
    void OnClosed();
    void OnWatched();
    void OnFailed();
    void LetGoOn();

    // --- The alphabet song can be skipped; the first time somebody is asked about that ---

    void OnSkipButtonClicked();
    void AskWhetherToSkip(bool wasPlaying);
    void Skip();

    Ref<CanvasFilm> film;
    Ref<UILoadingIndicator> uiLoadingIndicator;
    VideoNameKey videoName = VideoNameKey::None;
    VideoLocation location = VideoLocation::Library;
    std::optional<LessonLocation> lessonLocation; // none outside of lessons
    bool isVideoUnlocked = true;
    Ref<Object> onDemandOwner;
    std::unique_ptr<PackageFile> videoBundle;
};
