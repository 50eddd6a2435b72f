// FtueChildModel: all that a family has answered in one onboarding.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/user/ChildModel.h"

struct SurveyResponse { // the question by its name
    std::string question;
    bool response = false;
};

class FtueChildModel {
public:
    FtueChildModel();

    const std::string childsGuid; // by which the server knows the child again if a request is repeated
    std::string name, age, gender;
    int avatarIndex = 0;
    std::vector<ReadinessResponse> aptitudes;
    bool respondedToQuestions = false; // about the aptitudes
    std::vector<SurveyResponse> motivations;
    std::string email, howDidYouHearResponse;
    std::string learningAtSchoolSlideName, learningAtSchoolSurveyPrompt, learningAtSchoolResponse;
    std::string grownupName, grownupAge, grownupRelation;
    std::string classCode; // once the server has confirmed it
    std::string teacherFirstName, teacherLastName, teacherNickname;

    bool ChildHasGoodAptitudes() const;
    ReadinessStatus Readiness() const;
    // Fills in what a text says of the family: all that ChildDataHelpers know, {grownupname}, {relationship}
    // and {school}.
    std::string Personalize(const std::string& text) const;
    std::string ToString() const; // for logs
};
