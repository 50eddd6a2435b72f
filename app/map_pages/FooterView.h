// FooterView: the offer to skip ahead, shown at the bottom of the map to a child on her very first lesson.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/assets/Asset.h"

class Picture;

class FooterView : public UIView {
public:
    using UIView::UIView;

    // Without showFooter, the offer stays hidden even after SetFooterVisibility(true).
    void RenderContent(const std::string& childName, const Asset<Picture>& avatar, bool showFooter);
    void SetFooterVisibility(bool on) { SetShown(on); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    std::string originalPlacementAssessmentText; // with a placeholder for the child's name
};
