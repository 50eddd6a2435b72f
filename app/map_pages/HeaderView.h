// HeaderView: the bar at the top of the map, for the grown-up with the child.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

enum class LoginAccountType : int32_t;

class HeaderView : public UIView {
public:
    static constexpr double AnimationDuration = 0.3; // in seconds
    static constexpr float SlideDistance = -150;     // in points

    using UIView::UIView;

    void RenderContent(LoginAccountType accountType, const std::string& childsName,
                       bool hasUnreadGrownupGuides);
    void AnimateIn(bool shouldAnimate);
    void AnimateOut(bool shouldAnimate);
    void SetPlacementAssessmentButton(bool isShown);
    void SetPhysicalBooksButton(bool isShown);

protected:
    void RegisterButtonCallbacks() override;

private:
    void SlideTo(float height, bool shouldAnimate);

    Tween slide;
};
