// The questions of onboarding that have several answers, each with a box to tick.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"
#include "app/onboarding/FtueQuestions.h"

class Toggle;

// Boxes to tick: one at least leads on, and the answers go out together.
class FtueSlideCheckboxSurvey : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;
    void HandleContinueButtonClicked() override;

    // Of the boxes, in their order. Those that have none are reported by their number.
    virtual std::vector<std::string> AnalyticValues() const = 0;
    virtual void OnSubmit(const std::vector<std::string>& selectedValues) = 0;
    virtual void OnToggleChanged(const Ref<Toggle>& /*toggle*/) {}
    void SetOthers(const Ref<Toggle>& than, bool on);

    std::vector<Ref<Toggle>> Toggles;
};

// The last box stands for all of them.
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

// The last box, "not sure", goes with none of the others.
class FtueSlideYouTeachSurvey : public FtueSlideCheckboxSurvey {
public:
    using FtueSlideCheckboxSurvey::FtueSlideCheckboxSurvey;
    void SetChildAge(const std::string& age);

protected:
    void RegisterButtonCallbacks() override;
    std::vector<std::string> AnalyticValues() const override;
    void OnSubmit(const std::vector<std::string>& selectedValues) override;
    void OnToggleChanged(const Ref<Toggle>& toggle) override;
};

// Boxes of which each tick counts at once, and none is needed.
class FtuePageChecklist : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    // Tells about each tick by the index of its box.
    std::vector<Ref<Toggle>> ListenToBoxes(std::function<void(size_t, bool)> tell);
};

// Asks which skills the child has already.
class FtuePageAptitudeTest : public FtuePageChecklist {
public:
    using FtuePageChecklist::FtuePageChecklist;

protected:
    void SetVisualElements() override;
    void HandleContinueButtonClicked() override;
};

// Why the family is here, if there may be several reasons. They stand in any order.
class FtuePageMotivationSurvey : public FtuePageChecklist {
public:
    using FtuePageChecklist::FtuePageChecklist;

protected:
    void SetVisualElements() override;
    void HandleContinueButtonClicked() override;
};
