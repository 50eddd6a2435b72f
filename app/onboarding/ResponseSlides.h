// Slides that answer an answer, and those that tell about the app.
#pragma once

#include "app/onboarding/CarouselItemFtue.h"

// --- The first page, and whoever has been here before ---

class FtuePageGetStartedAb : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};

// Leads on, with or without the code of a class.
class FtuePageLearnAboutTeam : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
    void HandleContinueButtonClicked() override;
};
class FtuePageNoPrepRequiredV2 : public FtuePageLearnAboutTeam {
public:
    using FtuePageLearnAboutTeam::FtuePageLearnAboutTeam;
    void SetChildAge(const std::string& age);

protected:
    void RegisterButtonCallbacks() override;
};

// --- Answers with a text for each, from content/Onboarding/Responses.xml ---

class FtuePageAgeResponse : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};

class FtuePageLearningMethodResponse : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};

class FtuePageMainChallengeResponse : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};

// With a card that tells what a lesson is like.
class FtuePageMotivationResponse : public CarouselItemFtue {
public:
    using CarouselItemFtue::CarouselItemFtue;

protected:
    void RegisterButtonCallbacks() override;
};
