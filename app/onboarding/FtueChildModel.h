// FtueChildModel: all that a family has answered in one onboarding.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/user/ChildModel.h"

struct KnownFamily;

struct SurveyResponse { // the question by its name
    std::string question;
    bool response = false;
};

class FtueChildModel {
public:
    std::string name, age, gender;
    int avatarIndex = 0;
    std::vector<ReadinessResponse> aptitudes;
    bool respondedToQuestions = false; // about the aptitudes
    std::vector<SurveyResponse> motivations;
    std::string email, howDidYouHearResponse;
    FtueReply<std::string> learningAtSchool;
    std::string grownupName, grownupAge, grownupRelation;
    std::string classCode; // once the server has confirmed it
    FtueTeacher teacher;

    bool ChildHasGoodAptitudes() const;
    ReadinessStatus Readiness() const;
    // Fills in what a text says of the family: all that ChildTexts knows, {grownupname}, {relationship},
    // {school}, {teachername} and {teachernames}.
    std::string Personalize(const std::string& text) const;
    KnownFamily ToReport() const;
    std::string ToString() const; // for logs
};
