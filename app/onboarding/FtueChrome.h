// The frame around the slides of onboarding: the way back, the bar at the top with the progress, the grounds,
// and the layers in which stars and confetti fly. The placement assessment uses the dots too.
#pragma once

#include "app/qvui/FadingView.h"
#include "engine/draw/Texture.h"

// A second press within a moment counts as the same one.
class FtueCarouselButton : public FadingView {
public:
    FtueCarouselButton(Held<Element> button, Event<>& pressed, bool hideOnAwake = false)
        : FadingView(std::move(button), hideOnAwake), Pressed(pressed) {}

protected:
    void RegisterButtonCallbacks() override;

private:
    Event<>& Pressed;
    bool isResting = false;
};

// Leads out of onboarding. Every flow keeps it hidden so far.
class FtueCarouselExitButton : public FtueCarouselButton {
public:
    explicit FtueCarouselExitButton(Held<Element> button, bool hideOnAwake = false);

protected:
    void SetVisualElements() override { ground = TopElement; }
};

// A ground with all that lies on it, or one that covers a change of the page. The last call wins.
class FtueBackgroundGroupView : public UIView {
public:
    using UIView::UIView;

    Task<> FadeIn(); // ends with the fade, after 500 ms at the latest
    Task<> FadeOut();
};

// Shows what a camera of its own sees of the world.
class FtueFullscreenParticleView : public UIView {
public:
    using UIView::UIView;

    void SetRenderTexture(const std::shared_ptr<RenderTexture>& texture);
    void FadeIn();
};

class FtueProgressBar : public UIView {
public:
    using UIView::UIView;

    void SetProgress(float fraction); // more of it is worth a few stars
    Task<> Filled();                  // once the bar has moved, after 500 ms at the latest

protected:
    void SetVisualElements() override { progress = TopElement->Q("Progress"); }

private:
    Ref<Element> progress;
    float previousProgress = 0;
};

class FtueTopBar : public UIView {
public:
    using UIView::UIView;

    void Show() override;
    void Hide() override;                    // off to the right, where it stays displayed
    Task<> HideLeft(bool resetToRightAfter); // off to the left; if asked to, it then waits on the right
    void ShowInstantly();
};

// Tells how much of the upper edge the device takes.
class FtueSafeAreaTopChecker : public UIView {
public:
    using UIView::UIView;
    void DispatchResizeEvent();

protected:
    void RegisterButtonCallbacks() override;
};

class FtueBottomDotsView : public UIView {
public:
    using UIView::UIView;

    void SetNumDots(int numDots);
    void HighlightFooterDots(int highlightedDotIndex);

protected:
    void SetVisualElements() override { dots = TopElement->QAll("CarouselDot"); }
    void RegisterButtonCallbacks() override;

private:
    std::vector<Ref<Element>> dots;
};
