// FtueChildModel: all of a family's onboarding answers.
#pragma once

#include "app/onboarding/FtueQuestions.h"
#include "app/qvui/events/FtueEvents.h"
#include "app/user/ChildModel.h"

struct KnownFamily;

struct SurveyResponse { // `question` is the question's name
    std::string question;
    bool response = false;
};

class FtueChildModel {
public:
    std::string name, age, gender; // the age in years, such as "3.5"
    int avatarIndex = 0;
    std::vector<ReadinessResponse> aptitudes;
    bool respondedToQuestions = false; // whether the aptitude questions were answered
    std::vector<SurveyResponse> motivations;
    std::string email, howDidYouHearResponse;
    FtueGivenAnswer<std::string> learningAtSchool;
    std::string grownupName, grownupAge, grownupRelation; // the age "25" stands for 25 to 34
    std::string classCode;                                // set once the server has confirmed it
    FtueTeacher teacher;

    bool ChildHasGoodAptitudes() const; // whether the child has at least four of the aptitudes
    ReadinessStatus Readiness() const;  // also considers the child's age
    // Fills in the placeholders that ChildTexts supports, plus {grownupname}, {relationship}, {school},
    // {teachername} and {teachernames}.
    std::string Personalize(const std::string& text) const;
    KnownFamily ToReport() const; // for analytics
    std::string ToString() const; // for logs
};
