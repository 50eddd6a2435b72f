// ActivityVideoView: a film to watch together. It is done at its end, or as soon as somebody closes it.
#pragma once

#include "app/curriculum/ActivityDataVideo.h"
#include "app/lessons/ActivityView.h"
#include "app/media/VideoPlayerView.h"

class ActivityVideoView : public TypedActivityView<ActivityDataVideo> {
public:
    using TypedActivityView::TypedActivityView;
    void TriggerEvents(double transitionSeconds) override;
    void AddTooltips(TooltipType type, const std::vector<std::string>& texts) override;

private:
    struct SkipKind;
    const SkipKind& Kind() const;
    bool IsSkipped() const;

    void OnDataUpdated() override;
    void OnSkipButtonPressed();
    void ConfirmSkip();
    void CancelSkip();
    static void ShowErrorDialog();

    Held<VideoPlayerView> videoPlayer;
    int managerId = 0;
};
