// ActivityFakeVideoView: a slide show that teaches letters or words and opens like a film.
#pragma once

#include "app/activities/FilmPageView.h"
#include "app/activities/SlideShow.h"

class ActivityFakeVideoView : public TypedActivityView<ActivityDataFakeVideo, FilmPageView> {
public:
    using TypedActivityView::TypedActivityView;

private:
    void OnDataUpdated() override;
    const char* BackgroundClass() const;
    const SkipKind& Kind() const override;
    void RaiseSkipped() override;

    Held<SlideShow> slideShow;
};
