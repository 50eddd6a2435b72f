// ActivityOnboardingTwoColumnView: a text for the grown-up, beside a picture or a film.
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
