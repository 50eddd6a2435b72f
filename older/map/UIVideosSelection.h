// UIVideosSelection: the shelves with the films of the lessons. One that the child hasn't earned yet is
// opened by a grown-up.
#pragma once

#include "older/map/UIContentShelves.h"
#include "older/map/UISoundStoryButton.h"
#include "older/map/UIVideoWatching.h"

class UIVideosSelection : public UIContentShelves {
public:
    // The button's film has to be on the device.
    void ShowVideo(Ref<UISoundStoryButton> button);
    bool IsShowingVideo() const { return videoWatching->GetObject()->IsActive(); }
    void OnBackButtonClicked() { videoWatching->Hide(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Disabled() override { videoWatching->Hide(); } // a link may open another tab during a film
    void FillShelves() override;
    void RefreshLocks() override;

    Ref<UIVideoWatching> videoWatching;
    std::vector<Ref<UISoundStoryButton>> soundStoryButtons;
};
