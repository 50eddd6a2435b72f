// FooterView: offers to skip ahead, below a child that stands at its very first lesson.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/assets/Asset.h"

class Picture;

class FooterView : public UIView {
public:
    using UIView::UIView;

    void RenderContent(const std::string& childName, const Asset<Picture>& avatar, bool showFooter);
    void SetFooterVisibility(bool visible) { SetShown(visible); }

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    std::string originalPlacementAssessmentText; // with a place for the child's name
};
