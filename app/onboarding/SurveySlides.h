// Onboarding questions with several answers, each with a checkbox.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/onboarding/FtueQuestions.h"

class Toggle;

// Checkboxes, at least one of them required. The answers are reported together.
class FtueSlideCheckboxSurvey : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void HandleContinueButtonClicked() override;

    // The boxes' names in reports, in order. A box without a name is reported by its number.
    virtual std::vector<std::string> AnalyticValues() const = 0;
    virtual void OnSubmit(const std::vector<std::string>& selectedValues) = 0;
    virtual void OnToggleChanged(const Ref<Toggle>& /*toggle*/) {}
    void SetAllExcept(const Ref<Toggle>& exception, bool on);

    std::vector<Ref<Toggle>> Toggles;
};

// The last box ticks or unticks all the others.
class FtueSlideHowSupportedSurvey : public FtueSlideCheckboxSurvey {
public:
    using FtueSlideCheckboxSurvey::FtueSlideCheckboxSurvey;

protected:
    void RegisterButtonCallbacks() override;
    std::vector<std::string> AnalyticValues() const override;
    void OnSubmit(const std::vector<std::string>& selectedValues) override;
    void OnToggleChanged(const Ref<Toggle>& toggle) override;
};

class FtueSlideStayEngagedSurvey : public FtueSlideCheckboxSurvey {
public:
    using FtueSlideCheckboxSurvey::FtueSlideCheckboxSurvey;

protected:
    void RegisterButtonCallbacks() override;
    std::vector<std::string> AnalyticValues() const override;
    void OnSubmit(const std::vector<std::string>& selectedValues) override;
};

// Asks how the grown-up will feel when the child can read. The last box, "not sure", can't be combined with
// the others.
class FtueSlideYouTeachSurvey : public FtueSlideCheckboxSurvey {
public:
    using FtueSlideCheckboxSurvey::FtueSlideCheckboxSurvey;
    void SetChildAge(const std::string& age); // one answer depends on it

protected:
    void RegisterButtonCallbacks() override;
    std::vector<std::string> AnalyticValues() const override;
    void OnSubmit(const std::vector<std::string>& selectedValues) override;
    void OnToggleChanged(const Ref<Toggle>& toggle) override;
};

// Optional checkboxes. Each change is reported right away.
class FtuePageChecklist : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    // Calls back with the index of a changed box and whether it's ticked.
    std::vector<Ref<Toggle>> ListenToBoxes(std::function<void(size_t, bool)> onChange);
};

// Asks which skills the child already has.
class FtuePageAptitudeTest : public FtuePageChecklist {
public:
    using FtuePageChecklist::FtuePageChecklist;

protected:
    void SetVisualElements() override;
    void HandleContinueButtonClicked() override;
};

// Asks why the family is here. Allows any number of reasons, in random order.
class FtuePageMotivationSurvey : public FtuePageChecklist {
public:
    using FtuePageChecklist::FtuePageChecklist;

protected:
    void SetVisualElements() override;
    void HandleContinueButtonClicked() override;
};
