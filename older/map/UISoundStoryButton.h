// UISoundStoryButton: a film on its shelf: a television over the letters that it is about. A tap plays it, or
// fetches it first; of several that are wanted, the last one is fetched.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "older/widgets/UILoadingIndicator.h"

class UIVideosSelection;

class UISoundStoryButton : public Script {
public:
    // The lesson is a place in the default sequence.
    void Init(Ref<UIVideosSelection> parent, Asset<VideoDataObjectSO> film, int unlockLesson);
    void UpdateState(); // whether it is locked
    void OnButtonClicked();
    void RequestedContentFinished(); // shows on a card whose film is on its way that it has come

    // A film that has been fetched doesn't interrupt another one that was begun meanwhile.
    bool VideoShownWhileLoading = false;

    VideoNameKey VideoName() const { return film->videoNameKey; }
    Asset<Picture> Thumbnail() const { return Resources::Load<Picture>(film->thumbnail); }
    LessonLock Lock() const { return LessonDataManager::I()->GetLock(unlockLesson); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double GreySeconds = 0.4, ColorsBackSeconds = 0.3;

    void Disabled() override;
    Routine Fetch();
    void ShowDownloadingIndicator();
    void HideDownloadIndicator();

    Ref<CanvasImage> backgroundImg, backingImg, antennaImg;
    Ref<Object> lockedObj, playObj;
    Ref<CanvasText> lockedText, lettersText;
    Ref<UILoadingIndicator> downloadingIndicator;
    std::vector<Color> backingColors; // by VideoActorType

    Ref<UIVideosSelection> parentObj;
    Asset<VideoDataObjectSO> film;
    int unlockLesson = -1;
    DownloadsManager::SharedDownload videoDownload;
};
