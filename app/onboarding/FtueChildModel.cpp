#include "app/onboarding/FtueChildModel.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/user/MemberRecords.h"
#include "engine/base/Text.h"

#include <fmt/core.h>

bool FtueChildModel::ChildHasGoodAptitudes() const {
    return std::ranges::count(aptitudes, true, &ReadinessResponse::response) > 3;
}

ReadinessStatus FtueChildModel::Readiness() const {
    const bool isSuitableAge = age != "2.5" && age != "3" && age != "3.5" && age != "8.5";
    if (ChildHasGoodAptitudes())
        return isSuitableAge ? ReadinessStatus::PerfectFit : ReadinessStatus::Default;
    return respondedToQuestions ? ReadinessStatus::Warning : ReadinessStatus::Default;
}

static std::string NameOf(const FtueTeacher& teacher) {
    return ClassCodeTeacher{
        .firstName = teacher.firstName, .lastName = teacher.lastName, .nickname = teacher.nickname}
        .Name();
}

std::string FtueChildModel::Personalize(const std::string& text) const {
    const std::string teacherName = NameOf(teacher);
    const bool isUnderThree = age == "2.5"; // the value of the answer "Under 3"
    const std::string relationship = grownupRelation == "Other" ? "grownup" : LowerAscii(grownupRelation);
    return ChildDataHelpers::InsertChildData(
        text, name, gender,
        {{"school", isUnderThree ? "pre-k" : "school"},
         {"relationship", relationship},
         {"grownupname", grownupName},
         {"teachername", teacherName.empty() ? "the teacher" : teacherName},
         // As in "Ms. Lee's class" or, without a name, "the class".
         {"teachernames", teacherName.empty() ? "the" : teacherName + "'s"}});
}

KnownFamily FtueChildModel::ToReport() const {
    return {.childsName = name,
            .childsAge = age,
            .childsGender = gender,
            .email = email,
            .grownupName = grownupName,
            .grownupAge = grownupAge,
            .grownupRelation = grownupRelation};
}

std::string FtueChildModel::ToString() const {
    std::string text = fmt::format("FtueChildModel -\nName: {}\nAvatar: {}\nAge: {}\nGender: {}\n", name,
                                   avatarIndex, age, gender);
    const auto list = [&text](const char* title, const auto& responses) {
        text += fmt::format("{} >\n", title);
        for (size_t i = 0; i < responses.size(); ++i)
            text += fmt::format("{}: {} - {}\n", i, responses[i].question,
                                responses[i].response ? "True" : "False");
    };
    list("Aptitudes", aptitudes);
    text += fmt::format("Responded to questions: {}\nEmail: {}\n", respondedToQuestions ? "True" : "False",
                        email);
    list("Motivations", motivations);
    return text + fmt::format("How did you hear response: {}\nGrownup Name: {}\nGrownup Age: {}\n"
                              "Grownup Relationship: {}\nClass Code: {}\n",
                              howDidYouHearResponse, grownupName, grownupAge, grownupRelation, classCode);
}
