// Slides whose text and pictures come from content/Onboarding, with an entry for each answer, and slides that
// combine several answers.
#pragma once

#include "app/media/VideoPlayerView.h"
#include "app/onboarding/CarouselItemFtue.h"
#include "app/onboarding/CompletionPages.h"
#include "app/onboarding/FtuePageData.h"

class FtuePageDynamicResponse : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;
    virtual void ApplyPageData(const FtueResponsePageData& data);
};

// The last slide, about what the child will achieve. Its button sends the child's name to the server, and
// onboarding continues once that has worked.
class FtuePageCertificate : public FtuePageDynamicResponse {
public:
    using FtuePageDynamicResponse::FtuePageDynamicResponse;
    void ItemCameIntoView() override;

protected:
    void RegisterButtonCallbacks() override;
    void HandleContinueButtonClicked() override;

private:
    void SetWaiting(bool on);
};

// Fills in {{stay_engaged_methods}} with what keeps the child engaged.
class FtuePageDynamicResponseStayEngaged : public FtuePageDynamicResponse {
public:
    using FtuePageDynamicResponse::FtuePageDynamicResponse;
    void ApplyPageData(const FtueResponsePageData& data) override;

protected:
    void RegisterButtonCallbacks() override;

private:
    FtueResponsePageData pageData; // with the placeholder
    std::vector<StayEngagedQuestion> stayEngagedMethods;
};

// Explains how lessons help with a learning difference, or else with the family's reason for signing up.
class FtuePageInGoodHands : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;

private:
    void ChooseReviewPage(LearningDifferencesQuestion learningDifference);
    void SetReviewPageData(const FtueReviewPageData& data);

    MotivationQuestion selectedMotivation = MotivationQuestion::PreparingForSchool; // the last one ticked
};

// A film about the lessons, played within the slide.
class FtueSlideVideo : public CarouselItemFtue {
public:
    static constexpr int ManagerId = 4266; // identifies the film in VideoPlayerEvents

    using CarouselItemFtue::CarouselItemFtue;
    void ItemLeftView() override;

protected:
    void SetVisualElements() override;

private:
    Held<VideoPlayerView> videoPlayer;
};

// Shows bars filling while the child's profile is created, then advances by itself.
class FtueSlidePersonalizing : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;
    void ItemCameIntoView() override;
    void ItemLeftView() override;

protected:
    void SetVisualElements() override;

private:
    Task<> Run();
    Held<FtuePagePersonalizing> personalizingPage;
    TaskHandle running;
};

// Estimates when the child will be able to read most short words.
class FtueSlideReadingPlan : public UIView {
public:
    using UIView::UIView;
    void SetTotalLessons(int totalLessons);
    void SetEstimatedCompletion(LessonsPerWeekQuestion lessonsPerWeek);

protected:
    void SetVisualElements() override; // labels the months, starting with last month
    void RegisterButtonCallbacks() override;

private:
    void Describe(const ReadingPlan& plan);
};
