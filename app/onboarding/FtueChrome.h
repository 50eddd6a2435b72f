// The frame around the onboarding slides: the back button, the progress bar at the top, the backgrounds, and
// the layers for flying stars and confetti. The placement assessment also uses the dots.
#pragma once

#include "app/qvui/FadingView.h"
#include "engine/draw/Texture.h"

// Ignores a second press right after the first.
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

// Exits onboarding. No flow shows it yet.
class FtueCarouselExitButton : public FtueCarouselButton {
public:
    explicit FtueCarouselExitButton(Held<Element> button, bool hideOnAwake = false);

protected:
    void SetVisualElements() override { fadingElement = TopElement; }
};

// A background with its contents, or a cover that hides the page while it changes. The latest call wins.
class FtueBackgroundGroupView : public UIView {
public:
    using UIView::UIView;

    Task<> FadeIn(); // ends with the fade, within 500 ms
    Task<> FadeOut();
};

// Shows the stars or confetti that a camera draws into a texture.
class FtueFullscreenParticleView : public UIView {
public:
    using UIView::UIView;

    void SetRenderTexture(const std::shared_ptr<RenderTexture>& texture);
    void FadeIn();
};

class FtueProgressBar : public UIView {
public:
    using UIView::UIView;

    void SetProgress(float fraction); // shows a few stars if it increases
    Task<> Filled();                  // ends when the bar stops moving, within 500 ms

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
    void Hide() override;                    // slides off to the right but stays displayed
    Task<> HideLeft(bool resetToRightAfter); // slides off to the left, then optionally moves to the right
    void ShowInstantly();

private:
    void MoveToRight();
};

// Raises FtueEvents::SafeAreaTopChanged with the distance from the top of the screen to the safe area.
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
