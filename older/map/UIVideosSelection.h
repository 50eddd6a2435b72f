// UIVideosSelection: shelves with the lessons' films. Grown-ups can open films that the child hasn't earned
// yet.
#pragma once

#include "older/map/UIContentShelves.h"
#include "older/map/UISoundStoryButton.h"
#include "older/map/UIVideoWatching.h"
#include "older/widgets/DownloadInfoModal.h"

class UIVideosSelection : public UIContentShelves {
public:
    // The button's film must already be on the device.
    void ShowVideo(Ref<UISoundStoryButton> button);
    bool IsShowingVideo() const { return videoWatching->GetObject()->IsActive(); }
    void SoundStoryDownloadFailed(const DownloadsManager::Download& download) {
        downloadInfoModal->OnDownloadFinished(download);
    }
    void OnBackButtonClicked() { videoWatching->Hide(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Disabled() override { videoWatching->Hide(); } // a link may open another tab while a film is playing
    void FillShelves() override;
    void RefreshLocks() override;

    Ref<UIVideoWatching> videoWatching;
    Ref<DownloadInfoModal> downloadInfoModal;
    std::vector<Ref<UISoundStoryButton>> soundStoryButtons;
};
