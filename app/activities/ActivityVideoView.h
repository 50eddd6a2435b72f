// ActivityVideoView: a film to watch together.
#pragma once

#include "app/activities/FilmPageView.h"
#include "app/curriculum/ActivityDataVideo.h"

class ActivityVideoView : public TypedActivityView<ActivityDataVideo, FilmPageView> {
public:
    using TypedActivityView::TypedActivityView;
    void AddTooltips(TooltipType type, const std::vector<std::string>& texts) override;

private:
    void OnDataUpdated() override;
    const SkipKind& Kind() const override;
    void RaiseSkipped() override;
};
