// ActivityFakeVideoView: a slide show that teaches letters or words. It opens like a film, and who sees it
// for the first time is asked to watch it to the end.
#pragma once

#include "app/activities/SlideShow.h"
#include "app/lessons/ActivityView.h"

class ActivityFakeVideoView : public TypedActivityView<ActivityDataFakeVideo> {
public:
    using TypedActivityView::TypedActivityView;
    void TriggerEvents(double transitionSeconds) override;

private:
    struct SkipKind;

    void SetVisualElements() override;
    void OnDataUpdated() override;
    const char* BackgroundClass() const;

    const SkipKind& Kind() const;
    bool WasSkippedBefore() const; // or the lesson is repeated
    void OnSkipButtonPressed();
    void ConfirmSkip();
    void CancelSkip();

    int managerId = 0;
    Held<VideoPlayerView> videoPlayer;
    Held<SlideShow> show;
};
