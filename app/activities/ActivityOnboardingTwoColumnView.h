// ActivityOnboardingTwoColumnView: text for the grown-up, next to a picture or film.
#pragma once

#include "app/curriculum/ActivityDataOnboardingTwoColumn.h"
#include "app/lessons/ActivityView.h"
#include "app/media/VideoPlayerView.h"

class ActivityOnboardingTwoColumnView : public TypedActivityView<ActivityDataOnboardingTwoColumn> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
    void ShowFilm();

    Held<VideoPlayerView> videoPlayer;
};
