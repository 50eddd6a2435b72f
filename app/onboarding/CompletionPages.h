// The pages between the questions and the sign-up: the child's profile is made, and ready.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/UIView.h"

class FtueChildModel;

// Four bars that fill one after another.
class FtuePagePersonalizing : public UIView {
public:
    using UIView::UIView;
    Task<> RunSetupAnimation();

protected:
    void SetVisualElements() override;

private:
    Task<> Fill(int step);
    void ShowProgress(int step, float progress);
};

// Something turns on it until all is ready; then it fades.
class FtuePageSettingUp : public UIView {
public:
    explicit FtuePageSettingUp(Held<Element> topElement) : UIView(std::move(topElement), true) {}
    void Show() override;
    Task<> FadeOut();
};

// A page with a button to go on, which tells so once.
class FtueCompletionPage : public UIView {
public:
    FtueCompletionPage(Held<Element> topElement, Event<>& complete)
        : UIView(std::move(topElement), true), Complete(complete) {}

protected:
    void RegisterButtonCallbacks() override;

private:
    Event<>& Complete;
};

class FtuePageConfirm : public FtueCompletionPage {
public:
    explicit FtuePageConfirm(Held<Element> topElement);
    void SetReadinessText(ReadinessStatus status);
    void SetWaiting(bool on); // for the server, which ends with any refusal

protected:
    void RegisterButtonCallbacks() override;
};
