// Slides whose texts and pictures stand in content/Onboarding, one entry for each answer, and those that make
// something of several answers.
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

// Sends the child's name, and leads on once the server has it.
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

// Names what keeps the child engaged, as {{stay_engaged_methods}}.
class FtuePageDynamicResponseStayEngaged : public FtuePageDynamicResponse {
public:
    using FtuePageDynamicResponse::FtuePageDynamicResponse;
    void ApplyPageData(const FtueResponsePageData& data) override;

protected:
    void RegisterButtonCallbacks() override;

private:
    FtueResponsePageData pageData;
    std::vector<StayEngagedQuestion> stayEngagedMethods;
};

// Tells how lessons help: a child that learns differently, or else what the family has come for.
class FtuePageInGoodHands : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;

private:
    void ChooseReviewPage(LearningDifferencesQuestion learningDifference);
    void SetReviewPageData(const FtueReviewPageData& data);

    MotivationQuestion selectedMotivation = MotivationQuestion::PreparingForSchool; // the last one
};

// A film that shows what lessons are about, in its place on the slide.
class FtueSlideVideo : public CarouselItemFtue {
public:
    static constexpr int ManagerId = 4266; // of its player

    using CarouselItemFtue::CarouselItemFtue;
    void ItemLeftView() override;

protected:
    void SetVisualElements() override;

private:
    Held<VideoPlayerView> videoPlayer;
};

// The child's profile is made while bars fill; then the slide leads on by itself.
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

// When the child may have read all lessons.
class FtueSlideReadingPlan : public UIView {
public:
    using UIView::UIView;
    void SetTotalLessons(int totalLessons);
    void SetEstimatedCompletion(LessonsPerWeekQuestion lessonsPerWeek);

protected:
    void SetVisualElements() override; // months, from the last one on
    void RegisterButtonCallbacks() override;
};
