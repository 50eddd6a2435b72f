// PlacementAssessmentIntroView: the card that offers the placement assessment. Its buttons raise
// PlacementAssessmentEvents::IntroContinue and IntroCancel.
#pragma once

#include "app/qvui/FadingView.h"
#include "engine/assets/Asset.h"

class Label;
class Picture;

class PlacementAssessmentIntroView : public FadingView {
public:
    using FadingView::FadingView;

    void SetChildData(const std::string& name, const Asset<Picture>& avatar);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    std::vector<std::pair<Ref<Label>, std::string>> texts; // with a placeholder for the child's name
};
