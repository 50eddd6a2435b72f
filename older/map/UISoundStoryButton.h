// UISoundStoryButton: a film on its shelf, shown as a television above the letters it's about. A tap plays
// the film, or downloads it first. If several are tapped, only the last one is downloaded.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "older/widgets/UILoadingIndicator.h"

class UIVideosSelection;

class UISoundStoryButton : public Script {
public:
    // unlockLesson refers to the default sequence.
    void Init(Ref<UIVideosSelection> parent, Asset<VideoDataObjectSO> film, int unlockLesson);
    void UpdateState(); // updates the lock
    void OnButtonClicked();
    void RequestedContentFinished(); // shows that the film has been downloaded

    // Whether a film has been opened while this one was downloading. Then, this one won't open on its own.
    bool VideoShownWhileLoading = false;

    VideoNameKey VideoName() const { return film->videoNameKey; }
    Asset<Picture> Thumbnail() const { return Resources::Load<Picture>(film->thumbnail); }
    LessonLock Lock() const { return LessonDataManager::I()->GetLock(unlockLesson); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double GreySeconds = 0.4, ColorsBackSeconds = 0.3;

    void Disabled() override;
    Routine ShowWhenDownloaded();
    void ShowDownloadingIndicator();
    void HideDownloadIndicator();

    Ref<CanvasImage> backgroundImg, backingImg, antennaImg;
    Ref<Object> lockedObj, playObj;
    Ref<CanvasText> lockedText, lettersText;
    Ref<UILoadingIndicator> downloadingIndicator;
    std::vector<Color> backingColors; // indexed by VideoActorType

    Ref<UIVideosSelection> parentObj;
    Asset<VideoDataObjectSO> film;
    int unlockLesson = -1;
    DownloadsManager::SharedDownload videoDownload;
};
