// Text for slides that depend on several answers, editable by authors.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/onboarding/SlidePicture.h"
#include "engine/assets/DataAsset.h"

struct FtueResponsePageData {
    FtueResponseSlideType slideType = FtueResponseSlideType::None;
    std::optional<SlidePictures> image;
    std::string headerLabel, descriptionLabel, tipLabel;
    FIELDS(slideType, image, headerLabel, descriptionLabel, tipLabel)
};

// A slide's reply to an answer, or to any of several answers separated by spaces. The carousels find it by
// the name in `reply`, such as "Age".
struct FtueAnswerText {
    std::string reply, answer;
    std::string header, description, tip, cardHeader, cardText, cardFooter;
    FIELDS(reply, answer, header, description, tip, cardHeader, cardText, cardFooter)
};

class FtueResponsePageDataSO : public DataAsset {
public:
    std::vector<FtueResponsePageData> responsePages; // one for each type
    std::vector<FtueAnswerText> answers;
    FIELDS(responsePages, answers)

    const FtueResponsePageData* GetResponsePageData(FtueResponseSlideType slideType) const;     // or null
    const FtueAnswerText* GetAnswerText(std::string_view reply, std::string_view answer) const; // or null
};

struct FtueTestimonial {
    std::string header, body, footer;
    FIELDS(header, body, footer)
};

// A page that tells a family how lessons help with a learning difference or, if that's No, with their reason
// for signing up.
struct FtueReviewPageData {
    LearningDifferencesQuestion learningDifference = LearningDifferencesQuestion::No;
    MotivationQuestion motivation = MotivationQuestion::PreparingForSchool;
    std::string header, body;
    std::vector<SlidePictures> reviewTextures;
    std::vector<FtueTestimonial> testimonials; // up to three, on cards after the pictures
    FIELDS(learningDifference, motivation, header, body, reviewTextures, testimonials)
};

class FtueReviewPageDataSO : public DataAsset {
public:
    std::vector<FtueReviewPageData> reviewPages;
    FIELDS(reviewPages)
};
