// TabsAnimationView: slides the tabs off the side of the screen and back when MapTabEvents requests it. They
// start out hidden.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class TabsAnimationView : public UIView {
public:
    using UIView::UIView;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void SlideTo(bool hidden, bool animate);
    static Task<> HideTabs(Ref<TabsAnimationView> view, bool animate, CancellationToken token);
    void FadeBackgroundIn();
    void KeepClearOfNotch();

    Ref<Element> tabs, inner;
    bool isHidden = true;
    Tween slide;
    ScheduledStep fadingIn;
};
