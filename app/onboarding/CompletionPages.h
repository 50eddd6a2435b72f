// The pages between the questions and the sign-up, where the child's profile is created.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Ease.h"

// Fills an element's bar to the given fraction and shows the percentage. An empty bar loses its check mark.
void ShowFilled(const Ref<Element>& step, float fraction);

// A page that can fade out before the next one appears.
class FtueFadingPage : public UIView {
public:
    using UIView::UIView;
    void Show() override;
    virtual Task<> FadeOut();
};

// Four bars that fill one after another.
class FtuePagePersonalizing : public FtueFadingPage {
public:
    using FtueFadingPage::FtueFadingPage;
    Task<> RunSetupAnimation();

protected:
    void SetVisualElements() override;

private:
    static Task<> Fill(Ref<Element> step, Ease ease);
    std::vector<Ref<Element>> steps;
};

// Shows a spinner until the flow calls FadeOut.
class FtuePageSettingUp : public FtueFadingPage {
public:
    explicit FtuePageSettingUp(Held<Element> topElement)
        : FtueFadingPage(std::move(topElement), /*hideOnAwake*/ true) {}
    void Show() override;
    Task<> FadeOut() override;
};

// A page with a continue button that reports only the first tap.
class FtueCompletionPage : public FtueFadingPage {
public:
    FtueCompletionPage(Held<Element> topElement, Event<>& complete)
        : FtueFadingPage(std::move(topElement), /*hideOnAwake*/ true), Complete(complete) {}

protected:
    void RegisterButtonCallbacks() override;

private:
    Event<>& Complete;
};

class FtuePageConfirm : public FtueCompletionPage {
public:
    explicit FtuePageConfirm(Held<Element> topElement);
    void SetReadinessText(ReadinessStatus status);
    void SetWaiting(bool on); // on while waiting for the server; any error turns it off

protected:
    void RegisterButtonCallbacks() override;
};
