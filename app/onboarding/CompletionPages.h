// The pages between the questions and the sign-up: the child's profile is made, and ready.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Ease.h"

// Fills a part of the bar in an element, and says how much. A new one loses its check mark.
void ShowFilled(const Ref<Element>& step, float share);

// A page that can fade away before another one comes.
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
    static Task<> Fill(Ref<Element> step, Ease pace);
    std::vector<Ref<Element>> steps;
};

// An icon turns on this page until all is ready; then the page fades.
class FtuePageSettingUp : public FtueFadingPage {
public:
    explicit FtuePageSettingUp(Held<Element> topElement) : FtueFadingPage(std::move(topElement), true) {}
    void Show() override;
    Task<> FadeOut() override;
};

// A page with a button to go on, which tells so once.
class FtueCompletionPage : public FtueFadingPage {
public:
    FtueCompletionPage(Held<Element> topElement, Event<>& complete)
        : FtueFadingPage(std::move(topElement), true), Complete(complete) {}

protected:
    void RegisterButtonCallbacks() override;

private:
    Event<>& Complete;
};

class FtuePageConfirm : public FtueCompletionPage {
public:
    explicit FtuePageConfirm(Held<Element> topElement);
    void SetReadinessText(ReadinessStatus status);
    void SetWaiting(bool on); // while the server is asked; any refusal ends it

protected:
    void RegisterButtonCallbacks() override;
};
